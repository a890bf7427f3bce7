/** Every text comes from the catalogue by its key, in the language that the phone app or the opener decides. */
import { Locale as ControlTexts } from 'vant/es/locale'
import { shallowRef } from 'vue'
import { texts } from './texts'
import { keepLanguage, openerLanguage } from './wire'
import type zh from '@/locales/zh-Hans'

export type Locale = 'zh-Hans' | 'en'
type Texts = typeof zh
export type TextKey = keyof Texts

/** The names in braces that a text wants filled. */
type Placeholder<Text> = Text extends `${string}{${infer Name}}${infer Rest}` ? Name | Placeholder<Rest> : never
/** Keys whose text is complete as it stands. */
export type PlainKey = { [Key in TextKey]: [Placeholder<Texts[Key]>] extends [never] ? Key : never }[TextKey]
type Values<Text> = [Placeholder<Text>] extends [never] ? [] : [values: Record<Placeholder<Text>, string | number>]

// The control kit's buttons say what all others say.
ControlTexts.add({
  'zh-CN': { cancel: '取消', confirm: '确定', delete: '删除', loading: '加载中…' },
  'en-US': { cancel: 'Cancel', confirm: 'Confirm', delete: 'Delete', loading: 'Loading…' },
})

export const locale = shallowRef<Locale>('zh-Hans')

/** The text of a key in the current language. A key that the catalogue lacks shows itself. */
export function t(key: PlainKey): string
export function t<Key extends TextKey>(key: Key, ...values: Values<Texts[Key]>): string
export function t(key: TextKey, values?: Record<string, unknown>): string {
  const text = texts[key]?.[locale.value === 'en' ? 1 : 0] ?? key
  if (!values) return text
  return text.replace(/\{(\w+)\}/g, (mark, name) => String(values[name] ?? mark))
}

/** Joins texts that make one phrase, as "请输入" and a field's name do. English wants blanks and small letters. */
export function phrase(...parts: string[]): string {
  if (locale.value === 'zh-Hans') return parts.join('')
  const small = (part: string) => (/^[A-Z][a-z]/.test(part) ? part[0]!.toLowerCase() + part.slice(1) : part)
  return parts.map((part, at) => (at ? small(part.trim()) : part.trim())).join(' ')
}

/** Which of these keys has this text, in either language: another page may have written it. */
export function keyOfText<Key extends TextKey>(text: string, keys: readonly Key[]): Key | undefined {
  return keys.find((key) => texts[key]?.includes(text))
}

/** Decides the language: what the launch values say, until the phone app answers. */
export function chooseLanguage() {
  locale.value = 'zh-Hans'
  sendMessageToApp('language', {}, (answer) => {
    speak(answer || openerLanguage())
    return 'once'
  })
  const language = openerLanguage()
  if (language) speak(language)
}

function speak(language: unknown) {
  if (language) locale.value = language === 'en' ? 'en' : 'zh-Hans'
  const isEnglish = locale.value === 'en'
  keepLanguage(isEnglish)
  ControlTexts.use(isEnglish ? 'en-US' : 'zh-CN')
  document.documentElement.lang = isEnglish ? 'en' : 'zh-CN'
}
