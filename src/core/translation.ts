/** Every text comes from the catalogue by its key, in the language that the phone app or the opener decides. */
import { Locale as ControlTexts } from 'vant/es/locale'
import { shallowRef } from 'vue'
import { setStored } from '@/screen/storage'
import type zh from '@/locales/zh-Hans'

export type Locale = 'zh-Hans' | 'en'
type Texts = typeof zh
export type TextKey = keyof Texts

/** The names in braces that a text wants filled. */
type Placeholder<Text> = Text extends `${string}{${infer Name}}${infer Rest}` ? Name | Placeholder<Rest> : never
/** Keys whose text is complete as it stands. */
export type PlainKey = { [Key in TextKey]: [Placeholder<Texts[Key]>] extends [never] ? Key : never }[TextKey]
type Values<Text> = [Placeholder<Text>] extends [never] ? [] : [values: Record<Placeholder<Text>, string | number>]

const catalogues = {
  'zh-Hans': () => import('@/locales/zh-Hans'),
  en: () => import('@/locales/en'),
}

// The control kit's buttons say what all others say.
ControlTexts.add({ 'zh-CN': { confirm: '确定' } })

export const locale = shallowRef<Locale>('zh-Hans')
const texts = shallowRef<Record<string, string>>({})

/** The text of a key in the current language. A key that the catalogue lacks shows itself. */
export function t<Key extends TextKey>(key: Key, ...[values]: Values<Texts[Key]>): string {
  const text = texts.value[key] ?? key
  if (!values) return text
  return text.replace(/\{(\w+)\}/g, (mark, name) => String((values as Record<string, unknown>)[name] ?? mark))
}

/** Joins texts that make one phrase, as "请输入" and a field's name do. English wants blanks and small letters. */
export function phrase(...parts: string[]): string {
  if (locale.value === 'zh-Hans') return parts.join('')
  const small = (part: string) => (/^[A-Z][a-z]/.test(part) ? part[0]!.toLowerCase() + part.slice(1) : part)
  return parts.map((part, at) => (at ? small(part.trim()) : part.trim())).join(' ')
}

/** Which of these keys has this text, also where another page wrote it in the other language. */
export async function keyOfText<Key extends TextKey>(text: string, keys: readonly Key[]): Promise<Key | undefined> {
  const find = (texts: Record<string, string>) => keys.find((key) => texts[key] === text)
  const other = locale.value === 'en' ? 'zh-Hans' : 'en'
  return find(texts.value) ?? find((await catalogues[other]()).default)
}

/** Decides the language and resolves when its texts are there. The phone app may still change it later. */
export function chooseLanguage(): Promise<void> {
  let chosen: Locale = 'zh-Hans'
  let isLate = false

  function decide(language: unknown) {
    if (language) chosen = language === 'en' ? 'en' : 'zh-Hans'
    setStored('CURRENT_LANG', chosen === 'en' ? 'en-US' : 'zh-CN')
  }

  async function load(): Promise<void> {
    const wanted = chosen
    const [catalogue, controls] = await Promise.all([
      catalogues[wanted](),
      // The control kit's own few texts are Chinese unless told otherwise.
      wanted === locale.value ? undefined : import('./control-texts'),
    ])
    // The phone app has answered meanwhile: nothing is shown before the texts in its language are there.
    if (wanted !== chosen) return load()
    controls?.Locale.use(wanted, wanted === 'en' ? controls.english : controls.chinese)
    locale.value = wanted
    texts.value = catalogue.default
    document.documentElement.lang = wanted === 'en' ? 'en' : 'zh-CN'
  }

  sendMessageToApp('language', {}, (answer) => {
    decide(answer || getCookie('lang'))
    if (isLate) void load()
    return 'once'
  })
  const launchLanguage = getCookie('lang')
  if (launchLanguage) decide(launchLanguage)
  isLate = true
  return load()
}
