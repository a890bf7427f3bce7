/*
 * Checks how label templates are read, listed, saved and deleted, and what is kept of a row after
 * editing. A stubbed fetch answers each request with whatever the test last put into `answer` and
 * hands the parsed body to `sent`. So a test sets `answer` first, calls, and then looks at the
 * result or at `sent`. The tests of samples and kept rows send nothing.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import {
  delTemplate,
  getTemplate,
  listByPaper,
  pageTemplates,
  rowToKeep,
  sampleData,
  savingTemplate,
  type LabelRow,
} from './label-templates'

/**
 * Spread over a successful envelope, so a test picks where the payload sits. It isn't reset
 * between tests.
 */
let answer: object
const sent = vi.fn()

beforeEach(async () => {
  await chooseLanguage()
  vi.stubGlobal('fetch', async (_: string, { body }: { body?: string }) => {
    sent(body && JSON.parse(body))
    // A new Response for each request, as a body can be read only once.
    return new Response(JSON.stringify({ code: 200, msg: '', ...answer }))
  })
  // Vitest runs the returned function after each test.
  return () => vi.unstubAllGlobals()
})

const rows = [{ type: 'time' }]
const nothing = { paper: '40*60', fields: [], rows: [] }

// Covers content as a JSON text and as an object, "x" turned into "*", and the inner paper used
// where the outer one is empty. Broken JSON and "null" are still non-empty texts, so they pass the
// check for a missing template and give no rows.
it.each([
  [
    { paper: '40x80', content: JSON.stringify({ fields: ['print.color', { key: 'print.size', label: '码' }], rows }) },
    {
      paper: '40*80',
      fields: [
        { key: 'print.color', label: 'print.color' },
        { key: 'print.size', label: '码' },
      ],
      rows,
    },
  ],
  [
    { paper: '', content: { paper: '76*130', rows } },
    { paper: '76*130', fields: [], rows },
  ],
  [{ content: '{"rows":[' }, nothing],
  [{ content: 'null' }, nothing],
])('reads the template %j', async (stored, template) => {
  for (const shape of [{ result: stored }, { data: stored }]) {
    answer = shape
    expect(await getTemplate(7)).toMatchObject(template)
  }
})

it('says that there is no template, also to whoever saves one that is gone', async () => {
  answer = { data: { id: 7, name: 'a', paper: '40*60', content: { rows } } }
  const template = await getTemplate(7)
  // With `data` null, getTemplate falls back to the envelope itself, which has neither content nor
  // rows. Saving meets the same refusal because it reads through getTemplate.
  answer = { data: null }
  for (const work of [getTemplate(7), savingTemplate(template)({ ...template, name: 'b' })]) {
    await expect(work).rejects.toMatchObject({ msg: '模板数据为空' })
  }
})

it('finds the list in every answer, and each template once', async () => {
  // Entries that are null or lack an id drop out, and "1" counts as a repeat of 1.
  const list = [{ id: 1 }, null, { id: '1' }, { name: 'none' }, { id: 2 }]
  for (const data of [list, { data: list }, { result: list }, { records: list }]) {
    answer = { data }
    expect((await listByPaper('40*60')).map(({ id }) => id)).toEqual([1, 2])
  }
  answer = { data: null }
  expect(await listByPaper('40*60')).toEqual([])

  for (const shape of [
    { data: list.slice(0, 1), totalCount: 8 },
    { data: { result: { total: 8, records: [{ id: 1 }] } } },
  ]) {
    answer = shape
    expect(await pageTemplates()).toMatchObject({ total: 8, rows: [{ id: 1 }] })
  }
})

it('saves a new name over rows that others have changed meanwhile', async () => {
  answer = { data: { id: 7, name: 'a', paper: '40*60', content: { rows } } }
  const template = await getTemplate(7)
  const save = savingTemplate({ ...template, rows: [{ type: 'fixed-text', content: 'old' }] })
  // Equals what draftOf makes of the loaded rows, `noValHide` included, so only the name counts as
  // changed and the stored time row survives.
  await save({ name: 'b', paper: '40*60', rows: [{ type: 'fixed-text', content: 'old', noValHide: false }] })
  const { name, content } = sent.mock.lastCall![0]
  expect([name, JSON.parse(content).rows]).toEqual(['b', [{ type: 'time', content: '', noValHide: false }]])
})

it.each([
  [[7, 9], '7,9'],
  [7, '7'],
])('deletes %j', async (ids, text) => {
  await delTemplate(ids)
  expect(sent).toHaveBeenLastCalledWith({ ids: text })
})

it('has a sample for each field that a template offers or prints', () => {
  const rows: LabelRow[] = [
    { type: 'text-double', label: 'print.color', label2: 'print.size' },
    { type: 'qrcode-text1', label: 'quality.gongfei', label1: 'print.B/No' },
    { type: 'time', label: 'print.time' },
    { type: 'text-single', label: '客户', field: 'customer' },
  ]
  // Offered fields come before printed ones and the first label stands: 花色, not 颜色. The time row
  // adds nothing, since print.time isn't taken for a field.
  expect(sampleData({ fields: [{ key: 'print.color', label: '花色' }], rows })).toEqual({
    'print.color': '花色示例',
    'print.size': '尺码示例',
    'quality.gongfei': '工菲示例',
    'print.B/No': '扎号示例',
    customer: '客户示例',
  })
})

it.each<[string, LabelRow, object]>([
  [
    'a field turned into the time',
    { type: 'time', label: 'print.color', content: '白', maxLen: '' },
    { type: 'time', content: '' },
  ],
  ['a time with a name of its own', { type: 'time', label: '裁剪于' }, { type: 'time', label: '裁剪于', content: '' }],
  [
    'a text of its own turned into the time',
    { type: 'time', was: 'text-single', label: '客户', content: '恒锦' },
    { type: 'time', content: '' },
  ],
  [
    'a text turned into a code',
    { type: 'qrcode', label: 'quality.gongfei', label1: 'print.size', label2: 'print.color', qrCell: '5' },
    { type: 'qrcode', label: 'quality.gongfei', qrCell: 5, content: '' },
  ],
  [
    'a field turned into a text',
    { type: 'fixed-text', label: 'print.color', content: '轻放', maxLen: '12' },
    { type: 'fixed-text', content: '轻放', maxLen: 12 },
  ],
  [
    'a text of its own beside a field',
    { type: 'text-double', label: '客户', content: '恒锦', label2: 'print.size', content2: 'M' },
    { type: 'text-double', label: '客户', content: '恒锦', label2: 'print.size' },
  ],
  [
    'a field beside a text of its own',
    { type: 'text-double', label: 'print.size', content: 'M', label2: '客户', content2: '恒锦' },
    { type: 'text-double', label: 'print.size', content: '', label2: '客户', content2: '恒锦' },
  ],
  [
    'a kind of tomorrow',
    { type: 'picture', src: 'x' } as object as LabelRow,
    { type: 'picture', src: 'x', content: '' },
  ],
])('keeps of %s what its editor shows', (_, row, kept) => {
  // Compared as JSON would carry it, without names whose value is undefined, such as an unset
  // `fontSize`.
  expect(JSON.parse(JSON.stringify(rowToKeep(row)))).toEqual({ noValHide: false, ...kept })
})
