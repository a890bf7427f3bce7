/** The back end's option lists by type, such as payment types. Fetched once, then kept on the device. */
import { setStored } from '@/screen/storage'
import { AppConfig } from './config'
import { post } from './http'
import { readScrambled } from './scrambled-record'

export interface DictEntry {
  value: string | number
  label: string
}

type Options = Record<string, DictEntry[]>
let options: Options | undefined

/** The entries of a type. */
export async function dict(type: string): Promise<DictEntry[]>
/** The label of one value of a type. */
export async function dict(type: string, value: string | number): Promise<string | undefined>
export async function dict(type: string, value?: string | number) {
  options ??= (await readScrambled<Options>(AppConfig.DICT_KEY)) ?? (await load())
  const entries = options[type] ?? []
  return value === undefined ? entries : entries.find((entry) => String(entry.value) === String(value))?.label
}

async function load() {
  const { data } = await post<Options>('index/dict')
  const { encode } = await import('./scrambler')
  setStored(AppConfig.DICT_KEY, await encode(JSON.stringify(data), AppConfig.SECRUIT_KEY))
  return data
}
