/** Records that lie on the device scrambled, always with the built-in key: they outlive a login. */
import { getStored } from '@/screen/storage'
import { AppConfig } from './config'

/** Nothing where none is stored, or nothing that can be read. */
export async function readScrambled<T>(storageKey: string): Promise<T | undefined> {
  const stored = getStored(storageKey)
  if (typeof stored !== 'string') return
  const { decode } = await import('./scrambler')
  try {
    return JSON.parse(decode(stored, AppConfig.SECRUIT_KEY) || '')
  } catch {
    return undefined
  }
}
