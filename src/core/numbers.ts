/** Typed texts as numbers. */

/**
 * What was typed into a field for whole numbers: empty without a digit, and nothing at all with a decimal point, for
 * which some keyboards have another mark.
 */
export function wholeNumber(text: string): number | '' | undefined {
  if (/[.,，。]/.test(text)) return undefined
  const digits = text.replace(/\D/g, '')
  return digits && Number(digits)
}

/** The number that a text is as a whole: "12.5", ".5" and "-3" are some, "12a", "0x10" and an empty text aren't. */
export function decimalNumber(text: string): number | undefined {
  const number = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(text.trim()) ? Number(text) : NaN
  return Number.isFinite(number) ? number : undefined
}
