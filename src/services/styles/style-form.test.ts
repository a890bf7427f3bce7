/*
 * Checks the way of a style into the form and back. `draftOf` turns a saved style into fields,
 * `styleOf` turns these into what is saved, and `layStyle` joins the user's changes with those
 * made elsewhere. Most cases start from one complete record and replace a few of its fields.
 */
import { expect, it } from 'vitest'
import { draftOf, layStyle, styleOf, typedNames } from './style-form'
import type { Style } from './styles'

/**
 * Holds just the fields that `styleOf` returns, so a round trip can be compared with it directly.
 * `loaded` adds `id` and `create_time`, which don't come back.
 */
const SAVED = {
  name: '圆领T恤',
  style_no: 'A100',
  style_img: [{ url: 'tee.png' }],
  colors: ['红', '蓝'],
  colors_img: [
    { color: '红', img: 'red.png' },
    { color: '蓝', img: '' },
  ],
  dimensions: ['S', 'M'],
  dimension_size: [{ pos: '胸围', size: 'S', dimension: '92' }],
  category_id: 4,
  dep_id: 3,
  customer_name: '云织',
  remark: '双针',
  processs_id: 7,
  processs: { id: 7, work: 1, process: [{ no: 1, name: '合肩', price: '0.3' }] },
}
const loaded = (change: object = {}) => ({ id: 12, create_time: '', ...SAVED, ...change }) as Style

// The optional third entry names the fields that come back different from `SAVED`. Without it, the
// result must equal `SAVED`, even where the loaded style lacked something: an empty `category_id`
// is taken from the record's id 4.
it.each<[string, object, object?]>([
  ['as it came', {}],
  ['with an empty chart for none', { dimension_size: null }, { dimension_size: [] }],
  ['with the category that only came as a record', { category_id: '', category: { id: 4, name: '上装' } }],
  ['with its department, known by its id alone', { dep: null }],
  ['without a department', { dep_id: undefined }, { dep_id: 0 }],
  ['with a place for the picture of every colour', { colors_img: [SAVED.colors_img[0]] }],
  ['with a picture that is only an address', { style_img: ['tee.png'] }],
])('gives a loaded style back %s', (_, change, changed = {}) => {
  expect(styleOf(draftOf('12', loaded(change), false))).toEqual({ ...SAVED, ...changed })
})

it('keeps a colleague’s picture and measure beside the user’s own', () => {
  const style = (red: string, blue: string, ...chest: string[]) =>
    styleOf(
      draftOf(
        '12',
        loaded({
          colors_img: [
            { color: '红', img: red },
            { color: '蓝', img: blue },
          ],
          dimension_size: chest.map((dimension, at) => ({ pos: '胸围', size: SAVED.dimensions[at], dimension })),
        }),
        false,
      ),
    )
  // The arguments are the style as loaded, as the user left it and as it stands now. The user
  // changed the red picture and S from 92 to 93; the blue picture and the 96 for M came from
  // elsewhere.
  const merged = layStyle(style('', '', '92'), style('mine.png', '', '93'), style('', 'other.png', '92', '96'))
  expect(merged).toEqual(style('mine.png', 'other.png', '93', '96'))
})

it('hands over no saved style with a copy, and with others what the back end says of their processes', () => {
  const flags = { can_delete_process: false, can_add_process: null, only_delete_last_process: true }
  const fields = (isCopy: boolean) => draftOf('12', loaded(flags), isCopy).fields
  expect(fields(true)).toMatchObject({ number: 'A100-1', style_id: '' })
  expect(fields(true)).not.toHaveProperty('can_delete_process')
  // Only `false` forbids, so the `null` of `can_add_process` becomes `true`.
  expect(fields(false)).toMatchObject({ number: 'A100', style_id: '12', ...flags, can_add_process: true })
})

it('has no process table in words when a style has no process', () => {
  // A count of 0 is kept as it is and gives an empty text, not "0" in words.
  expect(draftOf('12', loaded({ processs: { id: 7, work: 0, process: [] } }), false).fields.work).toBe('')
})

// Only the ASCII comma separates names. Blank pieces are dropped after trimming, so a trailing
// comma adds nothing.
it.each([
  ['red,,blue, ', ['red', 'blue']],
  ['黑、白拼接,红，蓝', ['黑、白拼接', '红，蓝']],
  [' ', []],
])('reads the typed names in "%s"', (text, names) => {
  expect(typedNames(text).map(({ name }) => name)).toEqual(names)
})
