/**
 * The texts that are here, in Chinese and English. Every file of code brings those whose keys it names: the build
 * writes a call of `addTexts` into it. So a page loads a few dozen texts, not the whole catalogue.
 */
export type TextPair = [chinese: string, english: string]

export const texts: Record<string, TextPair | undefined> = {}

export function addTexts(more: Record<string, TextPair>) {
  Object.assign(texts, more)
}
