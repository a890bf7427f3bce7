/*
 * Sends toasts as if inside the phone app, and reads their title and duration from the calls to a
 * stubbed `sendMessageToApp`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { globals } from './globals'
import { showToast } from './toast'

const sent = vi.fn()
let time = Date.now()
beforeEach(() => {
  // Later than the toast before, which this one would join.
  vi.useFakeTimers({ now: (time += 2000) })
  vi.stubGlobal('sendMessageToApp', sent.mockReset())
  globals.isApp = true
})
afterEach(() => {
  vi.useRealTimers()
  globals.isApp = false
})

const REPORTED = '上次的 12 件已经上报成功，请重新选择工序，再上报其余的数量'

// Beyond 9 characters, each takes 150 ms more. `REPORTED` counts as 29, with the 12 and its two
// spaces as 2 of them, which makes 2000 + 20 × 150 = 5000.
it.each([
  [['保存成功'], undefined, undefined],
  [['保存成功'], 1000, 1000],
  [['Saved. Go back, or add another one'], undefined, 2000],
  [[REPORTED], undefined, 5000],
  [[REPORTED], 6000, 6000],
  [['保存成功', '还有三张裁床单没有锁定'], undefined, 3000],
  [[REPORTED.repeat(3)], undefined, 7000],
])('lets users read %j to its end', (titles, duration, expected) => {
  for (const title of titles) showToast({ title, duration })
  const told = sent.mock.lastCall![1].duration
  // Compares whole seconds, so 2450 passes as 2000; a missing duration stays undefined.
  expect(told && Math.floor(told / 1000) * 1000).toBe(expected)
})

it('joins what another page of the phone app has just said before it closed', async () => {
  showToast({ title: '修改成功' })
  // The new copy has no toast in memory, so the first line can reach it only through the storage.
  vi.resetModules()
  const [next, { globals }] = await Promise.all([import('./toast'), import('./globals')])
  globals.isApp = true
  next.showToast({ title: '系统忙' })
  expect(sent.mock.lastCall![1].title).toBe('修改成功\n系统忙')
})
