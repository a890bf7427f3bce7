/** Fixed processes: who always works on a process of a style, and is paid for it. */
import { layList, savingChanges } from '@/core/changes'
import { ApiClient, get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { ProcessRow, Style } from './styles'

/** One member of staff on one process. */
export interface FixedProcessRecord {
  id: number
  staff_id: number
  staff?: { realname: string } | null
  /** Missing when it was deleted. */
  style?: { id: number; name: string } | null
  current_step: string
}

/** Everybody on one process. */
export interface FixedProcessBinding {
  step_no: number | string
  current_step: string
  staff_label?: string | null
  position_label?: string | null
  staff_id_list?: Listed<Id | null>
  position_id_list?: Listed<Id | null>
}

/** Lists come as such, or as records whose values are the entries. */
type Listed<T> = T[] | Record<string, T>

/** The people and positions on one process. */
export interface Bound {
  staff: Id[]
  positions: Id[]
}

/** A process of a style, as the pages of this area list it. */
export interface FixedProcess extends ProcessRow {
  style_no: string
  /** Who is bound to it. */
  staff_label?: string
  /** The back end's own mark on a process. */
  ic?: unknown
}

export const fixedProcessesPage = listAt<FixedProcessRecord>('/garment/fixed/info/page')

export function deleteFixedProcess(id: number) {
  return ApiClient.delete('/garment/fixed/info/del', { ids: String(id) })
}

/** Moves a record to another process of its style. */
export function editFixedProcess(change: Record<'id' | 'step_no' | 'current_step' | 'style_id' | 'staff_id', Id>) {
  return post('/garment/fixed/info/edit', change)
}

export async function findBindings(style_id: Id): Promise<FixedProcessBinding[]> {
  const { data } = await get<Listed<FixedProcessBinding>>('/garment/fixed/info/list-by-style', { style_id })
  return valuesOf(data)
}

/** Changes who works on a process. Whom others have put there since it was `loaded` stays. */
export function bindProcess(style: Style, process: FixedProcess, loaded: Bound, chosen: Bound) {
  const processes = processesOf(style)
  let bindings: FixedProcessBinding[] = []
  const save = savingChanges<Bound>({
    loaded,
    async read() {
      bindings = await findBindings(style.id)
      return boundTo(process, processes, bindings)
    },
    lay: (before, after, now) => ({
      staff: layList(before.staff, after.staff, now.staff),
      positions: layList(before.positions, after.positions, now.positions),
    }),
    write(merged) {
      // What is saved takes the place of whoever stands under its number. Those whose own number has moved go along.
      const moved = processes.filter((row) => row.no !== process.no && hasMoved(row, processes, bindings))
      const steps = [stepOf(process, merged), ...moved.map((row) => stepOf(row, boundTo(row, processes, bindings)))]
      return post('/garment/fixed/info/new', { style_id: style.id, process: steps })
    },
  })
  return save(chosen)
}

function stepOf({ no, name, ic }: FixedProcess, { staff, positions }: Bound) {
  return { step_no: no, current_step: name, ic, staff_id_list: staff, position_id_list: positions }
}

export function processesOf({ processs, style_no }: Style): FixedProcess[] {
  return (processs?.process ?? []).map((row) => ({ ...row, style_no }))
}

/** What stands under the number of a process. The latest binding holds. */
function numbered({ no }: ProcessRow, bindings: FixedProcessBinding[]) {
  return bindings.filter(({ step_no }) => parseInt(String(step_no)) === Number(no)).pop()
}

/**
 * Processes are bound by name and number, and both may have changed since. Who is bound to the name stays with it when
 * numbers move; who is bound to the number alone stays when the process was renamed.
 */
function bindingOf(process: ProcessRow, processes: ProcessRow[], bindings: FixedProcessBinding[]) {
  const named = bindings.filter(({ current_step }) => current_step === process.name)
  if (named.length) return numbered(process, named) ?? named[0]
  return numbered(
    process,
    bindings.filter(({ current_step }) => !processes.some(({ name }) => name === current_step)),
  )
}

/** Whether another process's people stand under the number of this one. */
function hasMoved(process: ProcessRow, processes: ProcessRow[], bindings: FixedProcessBinding[]) {
  return bindingOf(process, processes, bindings) !== numbered(process, bindings)
}

/** The processes, each with the names of those who are bound to it. */
export function labelled(processes: FixedProcess[], bindings: FixedProcessBinding[]): FixedProcess[] {
  return processes.map((row) => {
    const { staff_label, position_label } = bindingOf(row, processes, bindings) ?? {}
    return { ...row, staff_label: (staff_label ?? '') + (position_label ?? '') }
  })
}

/** Who is bound to one of the processes. */
export function boundTo(process: ProcessRow, processes: ProcessRow[], bindings: FixedProcessBinding[]): Bound {
  const binding = bindingOf(process, processes, bindings)
  return { staff: mapIdList(binding?.staff_id_list), positions: mapIdList(binding?.position_id_list) }
}

/** The ids of a list, as numbers where they are numbers. */
function mapIdList(list?: Listed<Id | null>): Id[] {
  return valuesOf(list)
    .filter((id): id is Id => id !== null && id !== undefined && id !== '')
    .map((id) => (isNaN(Number(id)) ? id : Number(id)))
}

function valuesOf<T>(list?: Listed<T> | null): T[] {
  return Object.values(list ?? {})
}
