/** Undoes `encode`. Few visits need it, so its code comes with the first text that is scrambled. */
import { strToU8, unzlibSync } from 'fflate'
import { adler32, turn } from './encode'

/** The plain text, or false when the text was not scrambled with this key. */
export function decode(text: string, key: string): string | false {
  if (text.includes('{')) return false
  try {
    const outer = turn(text, text.length - Math.min(key.length, text.length))
    const keyed = inflate(outer)
    // `encode` put the key behind the first characters. A short key can also occur earlier by chance.
    const at = Math.min(key.length, keyed.length - key.length)
    if (keyed.slice(at, at + key.length) !== key) return false
    return inflate(keyed.slice(0, at) + keyed.slice(at + key.length))
  } catch {
    return false
  }
}

function inflate(base64: string) {
  if (base64.length % 4) throw new Error('not Base64')
  const stream = strToU8(atob(base64), true)
  const bytes = unzlibSync(stream)
  // The library does not test the checksum; without the test a wrong key gives garbage instead of a refusal.
  const sum = new DataView(stream.buffer, stream.byteOffset + stream.length - 4).getUint32(0)
  if (adler32(bytes) !== sum) throw new Error('wrong checksum')
  return new TextDecoder().decode(bytes)
}
