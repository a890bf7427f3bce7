/*
 * Checks how reports of work are grouped and summed, how a lost answer is judged, and which
 * corrections are sent. The last two compare an earlier state with what the back end holds now,
 * since colleagues may report or correct at the same time.
 */
import { expect, it, vi } from 'vitest'
import { get, post } from '@/core/http'
import { groupByProcess, hasArrived, piecesOf, savingReports, type ProcessGroup } from './reports'
import type { TicketProcess } from './tickets'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))

it('puts the reports of each process together, by its number', () => {
  // Each id is the report's position. Text "2" and number 2 share a group, and 10 comes after 2,
  // so the order is numeric.
  const reports = ['10', 2, '1', '2', '10'].map((step_no, id) => ({ step_no: step_no as string, id }))
  expect(groupByProcess(reports).map((group) => group.map(({ id }) => id))).toEqual([[2], [1, 3], [0, 4]])
  // 2.9 counts as 2 and an empty text as 0, which makes 6 with the 4.
  expect(piecesOf([{ num: 2.9 }, { num: '' }, { num: 4 }])).toBe(6)
})

it.each<[string, Partial<TicketProcess> | undefined, boolean | undefined]>([
  ['the worker stands on it', { finish_num: 8, finish_remark: 'Li\n09:30' }, true],
  ['it stands as before', { finish_num: 3, finish_remark: 'Zhao\n08:00' }, false],
  ['a colleague has reported as much', { finish_num: 8, finish_remark: 'Zhao\n09:30' }, undefined],
  ['nobody is named', { finish_num: 8, finish_remark: null! }, undefined],
  ['the process is gone', undefined, false],
])('tells after a lost answer whether work has arrived, where %s', (_, now, arrived) => {
  const before = { no: 1, name: '1', finish_num: 3, finish_remark: 'Zhao\n08:00' }
  const record = now ? [{ ...before, ...now }] : []
  // 3 pieces before and 5 reported make 8. The count alone proves nothing, so undefined stands for
  // "can't tell" unless the worker is named.
  expect(hasArrived({ record: [before] }, { record }, [{ num: 5, index: '1' }], 'Li')).toBe(arrived)
})

it('sends a corrected process whole, but leaves what a colleague has corrected or taken back meanwhile', async () => {
  const processes = (...counts: number[][]) =>
    counts.map((nums, at) => ({ gongfei_log_list: nums.map((num, report) => ({ id: at * 10 + report, num })) }))
  const groups = processes([9], [25, 25, 25]) as ProcessGroup[]
  // Made before the edit below, which changes the same object, so the counts as first read can
  // still be told from the user's.
  const save = savingReports(7, groups)
  groups[1]!.gongfei_log_list[0]!.num = 15
  vi.mocked(get).mockResolvedValue({ msg: '', data: processes([8], [25, 20]) })
  await save([groups[1]!])
  // Report 10 carries the user's 15, report 11 the colleague's 20, and report 12 is gone. The
  // first process wasn't passed to `save`, so its 9 doesn't replace the 8.
  const list = [
    { id: 10, num: 15 },
    { id: 11, num: 20 },
  ]
  expect(post).toHaveBeenCalledWith(expect.any(String), { list })
})
