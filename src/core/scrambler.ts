/**
 * The scrambled text form of request and answer bodies. The back end applies the same steps, so every one of
 * them is fixed: deflate, put the key inside, deflate again, turn the text around by the key's length.
 */
import { strFromU8, strToU8, unzlibSync, zlibSync } from 'fflate'

export function encode(text: string, key: string): string {
  const inner = deflate(text)
  const outer = deflate(inner.slice(0, key.length) + key + inner.slice(key.length))
  return turn(outer, Math.min(key.length, outer.length) - 2)
}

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

/** Moves the first `count` characters behind the others, but leaves the last two, the padding's place, at the end. */
function turn(text: string, count: number) {
  return text.slice(count, -2) + text.slice(0, count) + text.slice(-2)
}

function deflate(text: string) {
  return btoa(strFromU8(zlibSync(strToU8(text)), true))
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

function adler32(bytes: Uint8Array) {
  let a = 1
  let b = 0
  for (let i = 0; i < bytes.length;) {
    // 3,800 sums stay below 2^32 before they must be reduced.
    for (const end = Math.min(i + 3800, bytes.length); i < end; i++) b += a += bytes[i]!
    a %= 65521
    b %= 65521
  }
  return b * 65536 + a
}
