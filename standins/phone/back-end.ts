/** What the phone app itself asks of the back end, in plain JSON. */
import type { Staff } from '../../src/services/people/staff'
import type { Ticket } from '../backend/factory/orders/orders'
import { settings } from './settings'

/** Everybody in the demo factory has the same. */
const PASSWORD = '123456'

/** Always the factory's owner, who may see the staff. */
const OWNER_TOKEN = 'demo-owner'

/** Whose phone this is. */
export const session = { token: '', key: '', staffId: 0 }

export async function signIn(mobile: string, pwd = PASSWORD) {
  const { token, key, user } = await post('/index/login', { mobile, pwd })
  Object.assign(session, { token, key, staffId: user.user.id })
}

export async function ownersMobile(): Promise<string> {
  const { user } = await post('/admin/user/userInfo', {}, OWNER_TOKEN)
  return user.mobile
}

export function staff(): Promise<Staff[]> {
  return post('/company/staff/page', { pageNo: 1, pageSize: 100, filter: { login_status: 1 } }, OWNER_TOKEN)
}

/** Those of the newest orders first. */
export function tickets(): Promise<Ticket[]> {
  return post('/garment/product/gongfei/page', { pageNo: 1, pageSize: 50, sort: 'orders_id', order: 'desc' })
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
  const answer = await send(path, JSON.stringify(data))
  if (!answer.headers.get('Content-Type')?.includes('json')) return answer.blob()
  const { url } = Object(await readData(answer))
  if (!url) throw new Error('The back end gave no file')
  return (await fetch(new URL(url, settings.server))).blob()
}

async function post(path: string, body: object, token?: string) {
  return readData(await send(path, JSON.stringify(body), token))
}

function send(path: string, body: BodyInit, token = session.token) {
  const headers: Record<string, string> = { Token: token, Accept: 'application/json' }
  if (typeof body === 'string') headers['Content-Type'] = 'application/json'
  return fetch(settings.server + path.replace(/^\/?/, '/'), { method: 'POST', headers, body })
}

async function readData(answer: Response) {
  const { code, msg, data } = await answer.json()
  if (code !== 200) throw new Error(msg || `The back end answered ${code}`)
  return data
}
