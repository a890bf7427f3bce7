import { expect, it } from 'vitest'
import { draftForAll, layDraft, totalOfItems, type WageDraft, type WageSetting } from './settings'

it.each([
  [[0.1, '0.2'], '0.3'],
  [['3000.50', 0], '3000.5'],
  [['1.005'], '1'],
  [[0.125], '0.13'],
  [[1, 0.004, 0.004], '1'],
  [[0, 0], '0.00'],
  [[3000, ''], '0.00'],
  [[3000, '-'], '0.00'],
])('adds %j up to %s', (wages, total) => {
  expect(totalOfItems(wages.map((wage) => ({ wage })))).toBe(total)
})

const setting = (basic_pay: number, ...names: string[]): WageSetting => ({
  staff_id: 1,
  piecework_wage: 7,
  basic_pay,
  remark: '新来',
  custom: names.map((name) => ({ name, wage: 300 })),
})

it.each<[string, (WageSetting | undefined)[], remark: string, basic: number, own: [string, unknown][]]>([
  ['what one person has', [setting(3000, '餐补')], '新来', 3000, [['餐补', 300]]],
  ['zeros where nothing was ever set', [undefined], '', 0, []],
  [
    'the names of all items of several people, each once',
    [setting(3000, '餐补', 'Basic pay'), undefined, setting(1, '底薪', '房补', '餐补')],
    ...(['', 0] as const),
    [
      ['餐补', ''],
      ['房补', ''],
    ],
  ],
])('begins with %s', (_what, settings, remark, basic, own) => {
  const draft = draftForAll(settings)
  const fixed = Object.entries({ basic_pay: basic, five_fund: 0, overtime_pay: 0, atten_bonus: 0 })
  expect(draft.remark).toBe(remark)
  expect(draft.items.map(({ fixed, name, wage }) => [fixed ?? name, wage])).toEqual([...fixed, ...own])
})

/** Written as "3000 餐补=300 餐补=20 / remark". */
function read(text: string): WageDraft {
  const [items = '', remark = ''] = text.split(' / ')
  const [basic = '', ...own] = items.split(' ')
  const named = own.map((item) => item.split('=') as [string, string]).map(([name, wage]) => ({ name, wage }))
  return { remark, items: [{ fixed: 'basic_pay', wage: basic }, ...named] }
}

it.each([
  ['other items than a colleague', '3000 餐补=300', '3500 餐补=300', '3000 餐补=400 / 他的', '3500 餐补=400 / 他的'],
  ['the same item as a colleague', '3000', '3500 / 我的', '3200 / 他的', '3500 / 我的'],
  ['nothing, the amount only reads otherwise', '3000', '3000.00', '3200', '3200'],
  ['an item away, beside a new one', '0 餐补=300', '0', '0 餐补=300 房补=100', '0 房补=100'],
  ['nothing of an item that a colleague took away', '0 餐补=300', '5 餐补=300', '0', '5'],
  ['the second of two items of one name', '0 餐补=1 餐补=2', '0 餐补=1 餐补=3', '0 餐补=9 餐补=2', '0 餐补=9 餐补=3'],
  ['the first of two items of one name away', '0 餐补=1 餐补=2', '0 餐补=2', '0 餐补=1 餐补=2', '0 餐补=2'],
])('changes %s', (_what, before, after, now, result) => {
  expect(layDraft(read(before), read(after), read(now))).toEqual(read(result))
})
