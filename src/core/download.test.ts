import { beforeEach, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { download } from './download'
import { toast } from './navigation'
import { chooseLanguage } from './translation'

vi.mock('./navigation', () => ({ toast: vi.fn() }))
beforeEach(() => {
  globals.hasPhone = true
  chooseLanguage()
})

it.each([
  [{ type: 0 }, '下载完成'],
  [{ type: '0' }, '下载完成'],
  [{}, '下载完成'],
  [undefined, '下载完成'],
  [{ type: 1 }, '下载失败，请重试'],
])('tells of a download with the answer %j: %s', (answer, text) => {
  const send = vi.spyOn(globalThis, 'sendMessageToApp').mockImplementation((_, __, tell) => void tell!(answer))
  download('/data/panel/exportStyle', { type: 0 })
  expect(send).toHaveBeenCalledWith(
    'appDownload',
    { url: '/data/panel/exportStyle', data: { type: 0 } },
    expect.any(Function),
  )
  expect(toast).toHaveBeenLastCalledWith(text)
})

it('counts silence as a failure where the phone app must tell', () => {
  vi.spyOn(globalThis, 'sendMessageToApp').mockImplementation((_, __, tell) => void tell!({}))
  download('/garment/meal/staff/summary/export', {}, { mustTell: true })
  expect(toast).toHaveBeenLastCalledWith('下载失败，请重试')
})

it('says in a browser that it needs the phone app', () => {
  globals.hasPhone = false
  download('/data/panel/exportStyle', {})
  expect(toast).toHaveBeenLastCalledWith('请在手机应用中打开')
})
