/**
 * The scrambled text form of request and answer bodies. The back end applies the same steps, so every one of
 * them is fixed: deflate, put the key inside, deflate again, turn the text around by the key's length.
 */
export async function encode(text: string, key: string): Promise<string> {
  const inner = await deflate(text)
  const outer = await deflate(inner.slice(0, key.length) + key + inner.slice(key.length))
  return turn(outer, Math.min(key.length, outer.length) - 2)
}

/** Moves the first `count` characters behind the others, but leaves the last two, the padding's place, at the end. */
export function turn(text: string, count: number) {
  return text.slice(count, -2) + text.slice(0, count) + text.slice(-2)
}

/** Fewer bytes than this aren't worth the time. */
const WORTH_COMPRESSING = 1000

async function deflate(text: string) {
  const bytes = new TextEncoder().encode(text)
  // Older web views can't compress by themselves. Whoever reads it takes one like the other.
  const canCompress = bytes.length > WORTH_COMPRESSING && 'CompressionStream' in globalThis
  return btoa(canCompress ? await compress(bytes) : store(bytes))
}

async function compress(bytes: Uint8Array<ArrayBuffer>) {
  const stream = new Blob([bytes]).stream().pipeThrough(new CompressionStream('deflate'))
  return characters(new Uint8Array(await new Response(stream).arrayBuffer()))
}

const LONGEST_BLOCK = 0xffff

/** The compressor's format without its work: a head, the bytes as they are in blocks, and their checksum. */
function store(bytes: Uint8Array) {
  let text = '\x78\x01'
  let at = 0
  do {
    const block = bytes.subarray(at, (at += LONGEST_BLOCK))
    const { length } = block
    const isLast = at >= bytes.length
    text += characters([+isLast, length, length >> 8, ~length, ~length >> 8]) + characters(block)
  } while (at < bytes.length)
  const sum = adler32(bytes)
  return text + characters([sum >>> 24, sum >> 16, sum >> 8, sum])
}

/** A character for each number's last byte. */
function characters(numbers: Iterable<number>) {
  let text = ''
  for (const number of numbers) text += String.fromCharCode(number & 0xff)
  return text
}

export function adler32(bytes: Uint8Array) {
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
