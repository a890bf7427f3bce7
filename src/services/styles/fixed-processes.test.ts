import { expect, it, vi } from 'vitest'
import { get, post } from '@/core/http'
import {
  bindProcess,
  boundTo,
  labelled,
  processesOf,
  type FixedProcess,
  type FixedProcessBinding,
} from './fixed-processes'
import type { Style } from './styles'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))

const processes = processesOf({
  style_no: 'A1',
  processs: {
    process: [
      { no: 1, name: 'Collar' },
      { no: 2, name: 'Sleeves' },
      { no: 3, name: 'Hem' },
    ],
  },
} as Style)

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

it('labels processes by their number, whatever they are called by now', () => {
  const rows = labelled(labelled(processes, [{ step_no: 3, current_step: 'Hem', staff_label: 'gone' }]), bindings)
  expect(rows.map(({ staff_label }) => staff_label)).toEqual(['Li', 'Li, Zhao(Sewer)', ''])
  expect(rows[0]).toMatchObject({ name: 'Collar', style_no: 'A1' })
})

it.each<[string, object]>([
  ['Sleeves', { staff: [4, 17], positions: [9, 'x7'] }],
  // It was bound under another name.
  ['Collar', { staff: [], positions: [] }],
])('finds who is bound to %s', (name, bound) => {
  expect(boundTo({ name } as FixedProcess, bindings)).toEqual(bound)
})

it('keeps whom others have put on a process since it was loaded', async () => {
  vi.mocked(get).mockResolvedValue({ msg: '', data: bindings })
  vi.mocked(post).mockResolvedValue({ msg: '', data: undefined })
  await bindProcess(7, processes[1]!, { staff: [4], positions: [9] }, { staff: [5], positions: [9] })
  const step = { step_no: 2, current_step: 'Sleeves', staff_id_list: [17, 5], position_id_list: [9, 'x7'] }
  expect(post).toHaveBeenCalledWith('/garment/fixed/info/new', { style_id: 7, process: [step] })
})
