/*
 * Checks that people stay with their process when a style's processes are renamed, moved or
 * deleted. The first tests run the pure functions over small lists of bindings. The last two send
 * a change through `bindProcess` with `get` and `post` mocked: `get` supplies what stands on the
 * back end by now, and the arguments of `post` show what would be saved.
 */
import { expect, it, vi } from 'vitest'
import { get, post } from '@/core/http'
import { bindProcess, boundTo, labelled, processesOf, type FixedProcessBinding } from './fixed-processes'
import type { Style } from './styles'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))

const styleOf = (...names: string[]) =>
  ({ id: 7, style_no: 'A1', processs: { process: names.map((name, at) => ({ no: at + 1, name })) } }) as Style
const style = styleOf('Collar', 'Sleeves', 'Hem')

/**
 * Number 2 stands here twice, once as text. Sleeves gets the second by its name, while Cuffs names
 * no process of the style. The ids mix texts, numbers, null and empty text, in a record as well as
 * in a list.
 */
const bindings: FixedProcessBinding[] = [
  { step_no: 1, current_step: 'Neck', staff_label: 'Li', staff_id_list: [4] },
  { step_no: 2, current_step: 'Cuffs', staff_label: 'overtaken' },
  {
    step_no: '2',
    current_step: 'Sleeves',
    staff_label: 'Li, Zhao',
    position_label: '(Sewer)',
    staff_id_list: { a: '4', b: null, c: 17, d: '' },
    position_id_list: ['9', 'x7'],
  },
]

it('labels processes with who is bound to them now', () => {
  const labelledBefore = labelled(processesOf(style), [{ step_no: 3, current_step: 'Hem', staff_label: 'gone' }])
  // Labelling again must clear old labels: Hem had "gone" and ends with an empty one, since
  // nothing is bound to its name or number now. Collar takes the label of Neck through number 1,
  // as no process is called Neck any more.
  const rows = labelled(labelledBefore, bindings)
  expect(rows.map(({ staff_label }) => staff_label)).toEqual(['Li', 'Li, Zhao(Sewer)', ''])
  expect(rows[0]).toMatchObject({ name: 'Collar', style_no: 'A1' })
})

/** One worker on each of three processes. */
const oneEach = ['Neck', 'Cuffs', 'Hem'].map((current_step, at) => ({
  step_no: at + 1,
  current_step,
  staff_id_list: [at + 1],
}))

// Pockets gets nobody although Hem's binding stands under its number 3, because Hem is still in
// the style and keeps its people by name. Collar does inherit from Neck, whose name is gone.
it.each([
  ['as they were', ['Neck', 'Cuffs', 'Hem'], [[1], [2], [3]]],
  ['after one was renamed', ['Collar', 'Cuffs', 'Hem'], [[1], [2], [3]]],
  ['after the first was deleted', ['Cuffs', 'Hem', 'Pockets'], [[2], [3], []]],
  ['after a new one came first', ['Press', 'Neck', 'Cuffs', 'Hem'], [[], [1], [2], [3]]],
])('finds who is bound to the processes %s', (_, names, staff) => {
  const processes = processesOf(styleOf(...names))
  expect(processes.map((process) => boundTo(process, processes, oneEach).staff)).toEqual(staff)
})

it('prefers whom a process got last, under its number of now', () => {
  const processes = processesOf(styleOf('Neck', 'Hem'))
  // Both bindings carry the name Hem, so the number decides. Number 3 comes first in the list, and
  // taking the first match would give [3].
  const bound = [3, 2].map((step_no) => ({ step_no, current_step: 'Hem', staff_id_list: [step_no] }))
  expect(boundTo(processes[1]!, processes, bound).staff).toEqual([2])
})

it('keeps whom others have put on a process since it was loaded', async () => {
  vi.mocked(get).mockResolvedValue({ msg: '', data: bindings })
  vi.mocked(post).mockResolvedValue({ msg: '', data: undefined })
  await bindProcess(style, processesOf(style)[1]!, { staff: [4], positions: [9] }, { staff: [5], positions: [9] })
  // Staff 4 was loaded and then unchosen, 17 was added by others meanwhile, and 5 is newly chosen,
  // which leaves [17, 5]. No other process has moved, so a single step is sent.
  const step = { step_no: 2, current_step: 'Sleeves', staff_id_list: [17, 5], position_id_list: [9, 'x7'] }
  expect(post).toHaveBeenCalledWith('/garment/fixed/info/new', { style_id: 7, process: [step] })
})

it('keeps the people of all processes when one is saved after the first was deleted', async () => {
  vi.mocked(get).mockResolvedValue({ msg: '', data: oneEach })
  const moved = styleOf('Cuffs', 'Hem', 'Pockets')
  await bindProcess(moved, processesOf(moved)[1]!, { staff: [3], positions: [] }, { staff: [3, 4], positions: [] })
  const { process } = vi.mocked(post).mock.lastCall![1] as { process: Record<string, unknown>[] }
  // Saving Hem under 2 would overwrite Cuffs, so Cuffs goes along under 1. Pockets is sent with an
  // empty list, or Hem's old people would still stand under 3.
  expect(process.map(({ step_no, current_step, staff_id_list }) => [step_no, current_step, staff_id_list])).toEqual([
    [2, 'Hem', [3, 4]],
    [1, 'Cuffs', [2]],
    [3, 'Pockets', []],
  ])
})
