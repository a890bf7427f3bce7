/*
 * Checks what detailsOf makes of a log title, which may be text, JSON or a record already. The
 * type of the entry then decides whether figures, words or both are told.
 */
import { expect, it } from 'vitest'
import { LogType } from './codes'
import { detailsOf } from './operation-log'

const none = { process: '--', hasFigures: false, quantity: '--', price: '--', amount: '--' }
const title = '{"process_name":"上领","qty":20,"unit_price":0.35,"amount":7,"title":"替王小燕登记"}'
const figures = { process: '上领', hasFigures: true, quantity: '20', price: '0.35', amount: '7' }

// A quantity of 0 must stay "0", as it becomes text before the fallback to "--". A price change
// hides its figures, so its qty of 3 shows as "--". Broken JSON and lists are no records and stay
// words as they came.
it.each<[string, string, unknown, object]>([
  [
    'a finished process without a price',
    LogType.FinishedByHand,
    '{"process_name":"上领","qty":0}',
    { ...none, process: '上领', hasFigures: true, quantity: '0', words: undefined },
  ],
  ['figures with words', LogType.ReportedForOther, title, { ...figures, words: '替王小燕登记' }],
  ['figures alone', LogType.ReportCancelled, title, { ...figures, words: undefined }],
  ['a record that comes as one', LogType.ReportCancelled, JSON.parse(title), { ...figures, words: undefined }],
  [
    'a price without words',
    LogType.PriceChanged,
    '{"process_name":"上领","qty":3}',
    { ...none, process: '上领', words: '--' },
  ],
  ['markup', LogType.QuantityChanged, '<b>20</b> 件', { ...none, words: '<b>20</b> 件' }],
  ['broken JSON', LogType.ReportCancelled, '备注{"process_name":', { ...none, words: '备注{"process_name":' }],
  ['a list', 'x', '[{"qty":1}]', { ...none, words: '[{"qty":1}]' }],
  ['nothing', 'x', null, { ...none, words: '' }],
])('tells of %s', (_name, log_sub_type, log_title, told) => {
  expect(detailsOf({ log_sub_type, log_title })).toEqual(told)
})
