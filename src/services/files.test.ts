/*
 * Checks both ways of uploading: `chooseFile`, which puts pictures into the storage under a policy
 * each, and `chooseAndUpload`, which gives one to the back end. The picker and the compression are
 * faked, and `fetch` is replaced by a stub that deals out `policies` and `answers` in order and
 * records the uploads in `sent`. Each test therefore fills these queues before it picks.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { keepToken } from '@/core/login'
import { server } from '@/core/server'
import { globals } from '@/screen/globals'
import { chooseAndUpload, chooseFile } from './files'

const { chooseFiles } = vi.hoisted(() => ({ chooseFiles: vi.fn() }))
vi.mock('@/screen/pictures', () => ({ chooseFiles }))
vi.mock('@/core/pictures', () => ({ compressImage: async () => 'data:image/jpeg;base64,AAAA' }))

const sent = vi.fn()
/** How the uploads are answered, one after another, and the policies before them. */
let answers: { status?: number; body?: object }[]
let policies: unknown[]

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  globals.isApp = false
  sent.mockReset()
  server.address = 'https://factory.test/fast/com'
  keepToken('mine')
  vi.stubGlobal('sendMessageToApp', () => {})
  // Taken before the stub is set, since the stub would otherwise call itself for data addresses.
  const ask = fetch
  vi.stubGlobal('fetch', async (address: string, init: { method: string; headers: object; body: FormData }) => {
    // The compressed picture is a data address that gets read through `fetch`. It is no upload and
    // must not use up an answer.
    if (address.startsWith('data:')) return ask(address)
    // Only policies are asked for with GET. Once the queue is empty, `data` drops out of the JSON,
    // which stands for a refused policy.
    if (init.method === 'GET') return new Response(JSON.stringify({ code: 200, msg: '', data: policies.shift() }))
    sent(address, init)
    // An answer without a status becomes a 200, so `{}` is a successful upload.
    const { status, body } = answers.shift()!
    return new Response(body && JSON.stringify(body), { status })
  })
  // Vitest runs a function returned from `beforeEach` after the test.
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
  // The second picture uses up policy b although it fails, so the third is stored under c. The
  // extension is what follows the last dot, in lower case, or the whole name where there is no
  // dot.
  answers = [{}, { status: 403 }, {}]
  expect(await pick('IMG.1.JPG', 'second.png', 'photo')).toEqual([
    { url: 'https://files.test/up/a.jpg', path: '/up/a.jpg' },
    { url: 'http://files.test/up/c.photo', path: '/up/c.photo' },
  ])
  // Twelve were asked for, but nine is the most at once.
  expect(chooseFiles).toHaveBeenCalledWith({ count: 9 })

  const [address, { headers, body }] = sent.mock.calls[0]!
  expect(address).toBe('https://files.test')
  expect(headers).not.toHaveProperty('Token')
  // The order matters too: OSS expects the file as the last field of the form.
  expect([...body].map(([name, value]) => [name, value.name ?? value])).toEqual([
    ['key', 'up/a.jpg'],
    ['signature', 's'],
    ['policy', 'p'],
    ['OSSAccessKeyId', 'id'],
    ['success_action_status', '200'],
    ['file', 'a.jpg'],
  ])
})

it('fails when nothing could be stored, or without a policy, but keeps what was stored before', async () => {
  policies = [policy('a')]
  answers = [{ status: 403 }]
  await expect(pick('a.png')).rejects.toThrow('403')
  sent.mockReset()

  policies = []
  await expect(pick('a.png')).rejects.toThrow('获取 OSS 鉴权失败')
  expect(sent).not.toHaveBeenCalled()

  // The second picture finds no policy, but one has arrived by then, so the call gives that one
  // instead of failing.
  policies = [policy('a')]
  answers = [{}]
  expect(await pick('a.png', 'b.png')).toHaveLength(1)
})

it('gives a single picture to the back end itself', async () => {
  const stored = { url: 'https://files.test/a', path: '/a' }
  const file = new File(['x'], 'a.png')
  // Both answers have the HTTP status 200. The second fails by the code in its body.
  answers = [{ body: { code: 200, data: stored } }, { body: { code: 500, msg: 'too large' } }]
  chooseFiles.mockResolvedValueOnce([file]).mockResolvedValueOnce([file]).mockResolvedValueOnce([])
  expect(await chooseAndUpload()).toEqual(stored)
  await expect(chooseAndUpload()).rejects.toMatchObject({ msg: 'too large' })
  // The third pick is empty, as after cancelling, and sends nothing: hence two uploads below.
  await expect(chooseAndUpload()).rejects.toBeDefined()

  expect(sent).toHaveBeenCalledTimes(2)
  const [address, { headers, body }] = sent.mock.calls[0]!
  expect(address).toBe('https://factory.test/fast/com/index')
  expect(headers).toHaveProperty('Token', 'mine')
  expect([...body.keys()]).toEqual(['path', 'file'])
})
