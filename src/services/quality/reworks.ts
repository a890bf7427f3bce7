/**
 * Faulty pieces that an inspector has found on one process of a bundle: to be sewn anew by whoever sewed them, or lost.
 */
import type { Work } from '@/core/action'
import { get, post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { ImageList } from '@/services/files'
import { ReworkStatus } from './codes'

/** What the inspector decides. */
export interface ReworkDraft {
  gongfei_id: Id
  /** The process number. */
  step_no: Id
  /** A text where it was typed. */
  rework_num: number | string
  /** Whose work it is; missing where nobody has reported the process. */
  staff_id?: Id
  /** What to mend, or why the pieces are lost. */
  remark: string
  images: ImageList
  status: ReworkStatus.ToRework | ReworkStatus.Scrapped
}

export interface Rework extends Omit<ReworkDraft, 'status'> {
  id: number
  status: ReworkStatus
  status_text: string
  /** The inspector. */
  quality_id: Id
  create_time: string
  desk_no: string
  bundle_num: number | string
  color: string
  dimension: string
  /** Pieces that the worker has reported. */
  num: number
  price: number | string
  /** The name of the process. */
  current_step: string
  /** These are null when their record was deleted. */
  gongfei: { gongfei_no: string } | null
  style: { name: string; style_no: string } | null
  dep: { name: string } | null
  company: { name: string } | null
  staff: { realname: string } | null
  quality: { realname: string } | null
}

export interface ReworkOrderSummary {
  style: Rework['style']
  desk_no: string
  /** Pieces that were cut. */
  total_num: number
  rework_num: number
}

export interface ReworkStaffSummary {
  staff: Rework['staff']
  rework_num: number
}

const PATH = '/garment/qc/rework'

export const reworksPage = listAt<Rework>(`${PATH}/page`)
export const orderSummaryPage = listAt<ReworkOrderSummary>(`${PATH}/orderSummary`)
export const staffSummaryPage = listAt<ReworkStaffSummary>(`${PATH}/staffSummary`)

/** Nothing where the record was deleted. */
export async function getRework(id: Id) {
  return (await get<Rework | null>(`${PATH}/get`, { id })).data ?? undefined
}

/** What can happen to a record, and by what one sees afterwards that it has. */
const MOVES = {
  cancel: [ReworkStatus.Cancelled],
  /** The worker has sewn the pieces anew. */
  confirm: [ReworkStatus.ToConfirm, ReworkStatus.Reworked],
  /** The inspector finds them good. */
  finish: [ReworkStatus.Reworked],
}
export type ReworkMove = keyof typeof MOVES

export const reworkMove = (id: Id, move: ReworkMove): Work => ({
  send: () => post(`${PATH}/${move}`, { id }),
  about: `${move} ${id}`,
  arrived: async () => MOVES[move].includes(String((await getRework(id))?.status) as ReworkStatus),
})

/** What a record waits for from this very person. */
export function moveOf(
  { status, staff_id, quality_id }: Pick<Rework, 'status' | 'staff_id' | 'quality_id'>,
  user?: Id,
) {
  if (String(status) === ReworkStatus.ToRework && sameId(staff_id, user)) return 'confirm'
  if (String(status) === ReworkStatus.ToConfirm && sameId(quality_id, user)) return 'finish'
}

/** Whether the pieces are neither lost nor was the record cancelled. */
export function isLive({ status }: Pick<Rework, 'status'>) {
  return Number(status) < Number(ReworkStatus.Scrapped)
}

/** The share of a lay's pieces that had to be reworked. */
export function reworkRate({ total_num, rework_num }: Pick<ReworkOrderSummary, 'total_num' | 'rework_num'>) {
  return Number(total_num) ? `${((100 / total_num) * rework_num).toFixed(2)}%` : '--'
}

/** Records the faulty pieces that an inspector has found. */
export const createRework = (draft: ReworkDraft) => post<{ id?: Id } | null>(`${PATH}/create`, draft)
