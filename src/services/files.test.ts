import { beforeEach, expect, it, vi } from 'vitest'
import { keepToken } from '@/core/login'
import { server } from '@/core/server'
import { globals } from '@/screen/globals'
import { chooseFile } from './files'

const { chooseFiles } = vi.hoisted(() => ({ chooseFiles: vi.fn() }))
vi.mock('@/screen/pictures', () => ({ chooseFiles }))
vi.mock('@/core/pictures', () => ({ compressImage: async () => 'data:image/jpeg;base64,AAAA' }))

const sent = vi.fn()
/** The storage's answers to the uploads, one after another, and the policies before them. */
let statuses: number[]
let policies: unknown[]

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  globals.isApp = false
  sent.mockReset()
  server.address = 'https://factory.test/fast/com'
  keepToken('mine')
  vi.stubGlobal('sendMessageToApp', () => {})
  const ask = fetch
  vi.stubGlobal('fetch', async (address: string, init: { method: string; headers: object; body: FormData }) => {
    if (address.startsWith('data:')) return ask(address)
    if (init.method === 'GET') return new Response(JSON.stringify({ code: 200, msg: '', data: policies.shift() }))
    sent(address, init)
    return new Response('', { status: statuses.shift() })
  })
  return () => vi.unstubAllGlobals()
})

const policy = (filename: string, host = 'files.test') => ({
  dir: 'up/',
  filename,
  policy: 'p',
  accessId: 'id',
  signature: 's',
  success_action_status: 200,
  host,
})

function pick(...names: string[]) {
  chooseFiles.mockResolvedValueOnce(names.map((name) => new File(['x'], name)))
  return chooseFile({ multiple: true, maxCount: 12 })
}

it('stores each picture under a name of its own, and leaves out those that fail', async () => {
  policies = [policy('a'), policy('b'), policy('c', 'http://files.test')]
  statuses = [200, 403, 200]
  expect(await pick('IMG.1.JPG', 'second.png', 'photo')).toEqual([
    { url: 'https://files.test/up/a.jpg', path: '/up/a.jpg' },
    { url: 'http://files.test/up/c.photo', path: '/up/c.photo' },
  ])
  expect(chooseFiles).toHaveBeenCalledWith({ count: 9 })

  const [address, { headers, body }] = sent.mock.calls[0]!
  expect(address).toBe('https://files.test')
  expect(headers).not.toHaveProperty('Token')
  expect([...body].map(([name, value]) => [name, value.name ?? value])).toEqual([
    ['key', 'up/a.jpg'],
    ['signature', 's'],
    ['policy', 'p'],
    ['OSSAccessKeyId', 'id'],
    ['success_action_status', '200'],
    ['file', 'a.jpg'],
  ])
})

it('fails without a policy, but keeps what was stored before', async () => {
  policies = []
  await expect(pick('a.png')).rejects.toThrow('获取 OSS 鉴权失败')
  expect(sent).not.toHaveBeenCalled()

  policies = [policy('a')]
  statuses = [200]
  expect(await pick('a.png', 'b.png')).toHaveLength(1)
})
