import { expect, it } from 'vitest'
import { decode } from './decode'
import { encode } from './encode'

const texts = ['', '{}', '{"msg":"裁床单"}', JSON.stringify(Array.from({ length: 900 }, (_, at) => Math.sin(at)))]
// The last three are as short as a key may be, a chance part of Base64, and longer than a short scrambled text.
const keys = ['-ABCD-', 'ab', 'JyJ', 'k'.repeat(300)]

it.each(keys)('gives back every text with the key %.8s, and refuses other keys', async (key) => {
  for (const text of texts) {
    const scrambled = await encode(text, key)
    expect(decode(scrambled, key)).toBe(text)
    for (const other of ['-ABCE-', '-ABCD', 'zz']) expect(decode(scrambled, other)).toBe(false)
  }
})

it('reads what the back end wrote', () => {
  expect(decode('9aosKkrXdXRydtENdXSMCHXUDrS1BQBSAAeJxLaT', '-ABCD-')).toBe('{}')
})

it.each(['', 'abc', '{"code":200}', '<html>', 'AAAA', '中文'])('refuses %j', (text) => {
  expect(decode(text, '-ABCD-')).toBe(false)
})
