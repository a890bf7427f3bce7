/** What the phone app itself asks of the back end. */
import { decode } from '../../src/core/decode'
import { encode } from '../../src/core/encode'
import type { OutgoingOrder } from '../../src/services/outsourcing/outgoing-orders'
import type { Staff } from '../../src/services/people/staff'
import type { Ticket } from '../backend/factory/orders/orders'
import { settings } from './settings'

/** Everybody's in the demo factory. With a real back end there is none: people have their own. */
declare const PASSWORD: string
/** As it was typed last. */
let typed = ''

/** Always signs in the factory's owner, who may see the staff. */
const OWNER_TOKEN = 'demo-owner'

/** Both companies of the demo, each with a token that always signs in its head. */
const COMPANIES = { Factory: OWNER_TOKEN, 'Workshop that sews for it': 'demo-workshop' }

/** Scrambles bodies before a login has brought a key of its own. */
declare const BUILT_IN_KEY: string

/** Whose phone this is. */
export const session = { token: '', key: '', staffId: 0 }

export async function signIn(mobile: string, pwd = typed || PASSWORD) {
  if (!pwd) throw new Error('Whose phone is it?')
  const { token, key } = await post('/admin/user/userLogin', { mobile, pwd, code: '' }, '')
  typed = pwd
  Object.assign(session, { token, key })
  const { user } = await post('/admin/user/userInfo', {})
  session.staffId = user.id
}

export async function ownersMobile(): Promise<string> {
  const { user } = await post('/admin/user/userInfo', {}, OWNER_TOKEN)
  return user.mobile
}

/** Who works in either company. */
export function staff(): Promise<[company: string, people: Staff[]][]> {
  const query = { pageNo: 1, pageSize: 100, filter: { login_status: 1 } }
  return Promise.all(
    Object.entries(COMPANIES).map(async ([name, token]) => [name, await post('/company/staff/page', query, token)]),
  )
}

/** Those of the newest orders first, and of the own company: its labels travel to the other one with the bundles. */
export async function tickets(): Promise<Ticket[]> {
  const query = { pageNo: 1, pageSize: 50, sort: 'orders_id', order: 'desc' }
  const tokens = [session.token, ...Object.values(COMPANIES)]
  const lists: Ticket[][] = await Promise.all(
    // A real back end knows nobody of the demo factory.
    tokens.map((token) => post('/garment/product/gongfei/page', query, token).catch(() => [])),
  )
  return [...new Map(lists.flat().map((ticket) => [ticket.id, ticket])).values()]
}

/** Names the newest order of which something has come back and waits to be inspected. */
export async function orderToInspect() {
  const orders: OutgoingOrder[] = await post('/garment/outgoing/order/page', { pageNo: 1, pageSize: 50 })
  const isBack = ({ gongfeis }: OutgoingOrder) => gongfeis?.some(({ deliver_status }) => deliver_status === 2)
  const order = orders.find(isBack) ?? orders[0]
  return order ? `?id=${order.id}&cid=${order.outgoing_company_id}` : ''
}

export async function upload(file: File) {
  const form = new FormData()
  form.append('path', 'phone')
  form.append('file', file)
  const { path, url } = await readData(await send('/index', form))
  return { path, url, size: file.size }
}

/** Fetches an export. A refusal comes as an answer in JSON, everything else is the file. */
export async function download(path: string, data: object): Promise<Blob> {
  const answer = await send(path, await bodyOf(data))
  // Scrambled ones are plain text.
  if (!/json|plain/.test(answer.headers.get('Content-Type') ?? '')) return answer.blob()
  const { url } = Object(await readData(answer))
  if (!url) throw new Error('The back end gave no file')
  return (await fetch(new URL(url, settings.server))).blob()
}

async function post(path: string, body: object, token = session.token) {
  return readData(await send(path, await bodyOf(body, token), token))
}

async function bodyOf(data: object, token = session.token) {
  const text = JSON.stringify(data)
  const key = (token === session.token && session.key) || BUILT_IN_KEY
  return settings.secure ? encode(text, key) : text
}

function send(path: string, body: BodyInit, token = session.token) {
  const headers: Record<string, string> = { Token: token, Accept: 'application/json' }
  if (typeof body === 'string') headers['Content-Type'] = 'application/json'
  return fetch(settings.server + path.replace(/^\/?/, '/'), { method: 'POST', headers, body })
}

async function readData(answer: Response) {
  const text = await answer.text()
  const { code, msg, data } = JSON.parse(decode(text, session.key) || decode(text, BUILT_IN_KEY) || text)
  if (code !== 200) throw new Error(msg || `The back end answered ${code}`)
  return data
}
