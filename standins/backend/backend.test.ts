/*
 * Drives the backend over real HTTP and checks what a client gets back. One server carries all the
 * tests, with storage under a path of its own, while the backend is reset before each test. JSON
 * calls go through post, which builds on send; tests call send directly where the status, the raw
 * text or a scrambled body matters. Addresses under /_test steer the backend: they queue special
 * answers, return the log or loosen its checks.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { createBackend } from '.'
import { decode } from '../../src/core/decode'
import { encode } from '../../src/core/encode'
import { createStorage } from '../storage'

const BUILT_IN = '-TEST-'
const ORDERS = '/garment/product/orders/page'

const backend = createBackend({ builtInKey: BUILT_IN })
const storage = createStorage()
const server = createServer((request, response) => {
  if (!request.url!.startsWith('/storage')) return backend.handle(request, response)
  request.url = request.url!.slice('/storage'.length)
  void storage.handle(request, response)
})
let address = ''

beforeAll(async () => {
  await new Promise<void>((listening) => server.listen(0, 'localhost', listening))
  address = `http://localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => server.close())
beforeEach(() => {
  backend.reset()
  // The page's window tells of every request that was refused.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

function send(path: string, body?: string, token = 'demo-owner', language = 'en-US') {
  const headers = { Token: token, 'Accept-Language': language }
  return fetch(address + path, { method: body === undefined ? 'GET' : 'POST', headers, body })
}

/**
 * An empty token in who is sent as empty, since the defaults of send step in only for undefined.
 * An answer that isn't JSON rejects here.
 */
async function post(path: string, body: object = {}, ...who: string[]) {
  return (await send(path, JSON.stringify(body), ...who)).json()
}

it('answers scrambled bodies under the login’s own key, and the login itself under the built-in one', async () => {
  const who = { mobile: '13900000002', pwd: '123456' }
  const login = await (await send('/index/login', await encode(JSON.stringify(who), BUILT_IN), '')).text()
  const { token, key } = JSON.parse(decode(login, BUILT_IN) as string).data

  const list = await (await send(ORDERS, await encode('{"pageSize":2}', key), token)).text()
  expect(JSON.parse(decode(list, key) as string).data).toHaveLength(2)
  const order = await (await send('/garment/product/orders/get?id=1', undefined, token)).text()
  expect(JSON.parse(decode(order, key) as string).data.id).toBe(1)

  // The queued answer comes back under the built-in key although the request was scrambled with
  // the login's own, so the key of a request doesn't settle that of its answer.
  await post('/_test/next', { path: ORDERS, builtInKey: true })
  const early = await (await send(ORDERS, await encode('{}', key), token)).text()
  expect(JSON.parse(decode(early, BUILT_IN) as string).code).toBe(200)
  expect((await post('/index/logout', {}, token)).code).toBe(200)
  expect((await post(ORDERS, {}, token)).code).toBe(401)
})

it.each<[string, string, object, string, number]>([
  ['an unknown login', ORDERS, {}, 'nobody', 401],
  ['an unknown address', '/garment/nothing', {}, 'demo-owner', 404],
  ['a wrong password', '/index/login', { mobile: '13900000002', pwd: '1' }, '', 500],
  [
    'a locked order that is to be completed',
    '/garment/product/orders/changeStatus',
    change('43,47', 4),
    'demo-owner',
    500,
  ],
])('refuses %s', async (_what, path, body, token, code) => {
  // The message must be printable ASCII from start to end and not empty. The request asks for
  // en-US, so a Chinese text would fail here.
  expect(await post(path, body, token)).toMatchObject({ code, msg: expect.stringMatching(/^[ -~]+$/) })
  expect((await post(ORDERS, { filter: { id: 47 } })).data[0].orders_status).toBe(1)
})

/**
 * This has to stay a hoisted function: the table above calls it while the module loads, before
 * this line is reached.
 */
function change(id: string, status: number) {
  return { id, status, field: 'orders_status' }
}

it('moves orders into the bin, back, and out of it for good', async () => {
  const total = async (deleted?: boolean) => (await post(ORDERS, { deleted })).totalCount
  const all = await total()
  await post('/garment/product/orders/del', { ids: '1,2' })
  expect([await total(), await total(true)]).toEqual([all - 2, 2])
  await post('/garment/product/orders/recover', { ids: [1] })
  // Order 2 is already in the bin, so deleting it again removes it for good. With order 1
  // recovered, the list is one short of all and the bin is empty.
  await post('/garment/product/orders/del', { ids: 2 })
  expect([await total(), await total(true)]).toEqual([all - 1, 0])
})

it('plays the answers that a test asks for, and tells what it was asked', async () => {
  // Queued answers are used up in the order they were asked for: this one serves two requests,
  // then come the 502 and the broken connection, and the fifth request is answered as usual. The
  // path also matches without its leading slash.
  await post('/_test/next', { path: ORDERS.slice(1), code: 1001, msg: 'Taken', times: 2 })
  await post('/_test/next', { path: ORDERS, status: 502, body: '<html>' })
  await post('/_test/next', { path: ORDERS, broken: true })
  expect(await post(ORDERS, { search: 'x' })).toMatchObject({ code: 1001, msg: 'Taken' })
  expect((await post(ORDERS)).code).toBe(1001)
  const gateway = await send(ORDERS, '{}')
  expect([gateway.status, await gateway.text()]).toEqual([502, '<html>'])
  await expect(post(ORDERS)).rejects.toThrow()
  expect((await post(ORDERS)).code).toBe(200)

  const log = await (await send('/_test/log')).json()
  expect(log[0]).toMatchObject({ path: ORDERS, body: { search: 'x' }, headers: { token: 'demo-owner' } })
})

it('stores one upload under a policy, and nothing without one', async () => {
  const { data: policy } = await (await send('/upload/policy')).json()
  const upload = (key: string, isFileLast = true) => {
    const form = new FormData()
    const fields = { key, signature: policy.signature, policy: policy.policy, OSSAccessKeyId: policy.accessId }
    if (!isFileLast) form.append('file', new Blob(['dots']), 'a.jpg')
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    if (isFileLast) form.append('file', new Blob(['dots']), 'a.jpg')
    return fetch(policy.host, { method: 'POST', body: form })
  }
  const key = `${policy.dir}${policy.filename}.jpg`
  expect((await upload('other.jpg')).status).toBe(403)
  expect((await upload(key, false)).status).toBe(403)
  expect((await upload(key)).status).toBe(200)
  // A policy is good for one stored file. The two refusals before the success did not use it up.
  expect((await upload(key)).status).toBe(403)
  expect(await (await fetch(`${policy.host}/${key}`)).text()).toBe('dots')
})

it('loses a request before the work or its answer after it, and takes what makes no sense when told to', async () => {
  const ticket = (await post('/garment/product/gongfei/page', { filter: { orders_id: 47 } })).data[0]
  const path = '/garment/product/gongfei/log/create'
  const report = (num: number) =>
    post(path, { gongfei_id: ticket.id, staff_id: 0, processes: [{ index: 1, num }], remark: '' }).catch(() => 'lost')
  const booked = async () =>
    (await (await send(`/garment/product/gongfei/get?id=${ticket.id}`)).json()).data.record[0].finish_num

  await post('/_test/next', { path, where: { gongfei_id: ticket.id }, broken: true })
  // This one matches only ticket 0, which report doesn't send, so it stays in the queue and the
  // reports below don't meet it.
  await post('/_test/next', { path, where: { gongfei_id: 0 }, lost: true })
  expect([await report(2), await booked()]).toEqual(['lost', 0])
  // A broken request is dropped before the work, so 0 pieces were booked. With lost the work is
  // done and only the answer goes missing, so the 2 pieces count.
  await post('/_test/next', { path, lost: true })
  expect([await report(2), await booked()]).toEqual(['lost', 2])

  expect((await report(1000)).code).toBe(500)
  await post('/_test/take-everything')
  // The 2 pieces behind the lost answer are still booked, and 1000 more make 1002.
  expect([(await report(1000)).code, await booked()]).toEqual([200, 1002])
})
