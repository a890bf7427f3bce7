/**
 * Asks the back end for what the opened page shows first, while the application script and the page's own code are
 * still on their way: this runs in the document's head, behind the start-up script. The answers wait on the window.
 */
import { firstRows, type PageQuery } from './core/list-query'
import { readOpener } from './core/login'
import { keepLanguage, openerLanguage, readEarly } from './core/wire'
import { workMarks } from './core/work-marks'
import { splitAddress, withQuery, type Query } from './screen/address'
import type { PageAddress } from './screen/page-table'

const rows = (path: string, change?: Partial<PageQuery>) => readEarly('POST', path, { ...firstRows(), ...change })
const record = (path: string, { id }: Query) => id && readEarly('GET', withQuery(path, { id }))
const orders = () => rows('/garment/product/orders/page')
const user = () => readEarly('POST', '/admin/user/userInfo')

/** While another page still sends, this one has to know that the answer may lack it: then it asks by itself. */
const unlessSending = (path: string) => workMarks().length || readEarly('GET', path)

const TO_SEND = '/garment/product/orders/selectOutgoing'

/** By page, from its address. Only what changes nothing, and word for word what the page itself will ask. */
const firstReads: Partial<Record<PageAddress, (query: Query) => unknown>> = {
  '/': orders,
  '/pages/production/list': orders,
  '/pages/production/worklist': ({ id }) =>
    rows('/garment/product/gongfei/page', { pageSize: 100, filter: { orders_id: id } }),
  '/pages/production/print': (query) => record('/garment/product/orders/get', query),
  '/pages/production/workdetail': (query) => record('/garment/product/gongfei/get', query),
  '/pages/model/list': () => rows('/garment/style/info/page', { filter: { recycle_bin: 0 } }),
  '/pages/out/index': ({ tab }) =>
    tab !== '1' && readEarly('POST', '/garment/outgoing/order/page', { pageNo: 1, pageSize: 10 }),
  '/pages/out/editOutgoing': ({ id }) =>
    id && readEarly('GET', withQuery('/garment/outgoing/order/get', { id, edit: 1 })),
  '/pages/production/out/index': ({ id = '', inputValue = '' }) =>
    (id || inputValue) && readEarly('GET', withQuery(TO_SEND, { id: inputValue ? '' : id, gongfei_no: inputValue })),
  '/pages/custom/customManage': () => rows('/garment/customer/info/page'),
  '/pages/my/phoneScanning/phoneScanning': ({ no: id = '', staff_id = '0' }) => {
    unlessSending(withQuery('/garment/product/gongfei/get', { id, staff_id }))
    user()
  },
  '/pages/remuneration/salary-detail': user,
  '/pages/dashboard/index': user,
  '/pages/stock/index': () => rows('/garment/stock/info/page'),
  '/pages/attendance-worker/attendanceWorker': () => {
    unlessSending('/garment/checking/record/today')
    readEarly('GET', '/garment/checking/rules/time')
    user()
  },
}

const { path, query } = splitAddress(location.hash.slice(1))
readOpener()
// Else the page's own question would go out in another language, and be asked twice.
const language = openerLanguage()
if (language) keepLanguage(language === 'en')
firstReads[path as PageAddress]?.(query)
