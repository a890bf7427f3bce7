/**
 * People chosen on a page of its own, for the page that opened it: how that page asks, and how it gets the choice.
 * Each may live in a web view of its own, so both travel through storage.
 */
import { forgetHandOver, handOver, takeHandOver, useHandOver, type HandOver } from '@/core/hand-over'
import { navigateTo } from '@/core/navigation'
import { withQuery } from '@/screen'
import type { Approver } from '@/services/attendance/applications'

/** What the opener wants chosen, and what is chosen already. In all of these names "dep" means a position. */
export interface PersonnelItem {
  /** Comes back with the choice, so that a page with two fields knows which one it is for. */
  type?: number
  /** Off, only one staff member can be chosen. */
  multiple?: boolean
  staffOnly?: boolean
  staff_ids?: number[] | null
  staff_id?: number[] | null
  staff_names?: string[] | null
  dep_id?: number[] | null
  dep_ids?: number[] | null
  dep_names?: string[] | null
}

export type PersonnelSelection = HandOver['checkListFull']
type Records = HandOver['selectPersonnelInit']

const RESULTS = ['checkList', 'checkListName', 'checkListFull'] as const

/** Opens the personnel picker. Choices too large for an address go through storage, as `config` or as `records`. */
export function choosePersonnel(
  item: PersonnelItem,
  { config, records }: { config?: PersonnelItem; records?: Records } = {},
) {
  forgetHandOver(...RESULTS, 'selectPersonnelConfig', 'selectPersonnelInit')
  if (config) handOver('selectPersonnelConfig', { ...config })
  if (records) handOver('selectPersonnelInit', records)
  return navigateTo({ url: withQuery('/pages/attendance-worker/selectPersonnel', { item }) })
}

/** What was chosen since, once. Its reader is the opener, whenever it shows again. */
export function takePersonnel(): PersonnelSelection | undefined {
  const selection = takeHandOver('checkListFull')
  forgetHandOver(...RESULTS)
  return selection
}

/** Leaves a choice for the opener: in full, and in the short form of either positions or staff. */
export function leavePersonnel({ type, dep_id, dep_names, staff_id, staff_names }: PersonnelSelection) {
  handOver('checkList', { type, list: dep_id.length ? dep_id : staff_id })
  handOver('checkListName', { type, list: dep_id.length ? dep_names : staff_names })
  handOver('checkListFull', { type, dep_id, dep_names, staff_id, staff_names })
}

export function chooseApprovers(chosen: Approver[] = []) {
  forgetHandOver(...RESULTS)
  handOver('chosenApprovers', chosen)
  return navigateTo({ url: '/pages/attendance-worker/selectStaff' })
}

/** Those who were chosen before. The picker begins with them. */
export const useChosenApprovers = () => (useHandOver('chosenApprovers') ?? []) as Approver[]

/** The approvers chosen since, once. A list of anything else isn't theirs. */
export function takeApprovers(): Approver[] | undefined {
  const list = takeHandOver('checkList')?.list as (number | Approver)[] | undefined
  forgetHandOver(...RESULTS)
  const isApprover = (entry: number | Approver): entry is Approver => typeof entry === 'object' && !!entry?.staff_id
  return list?.every(isApprover) ? list : undefined
}

export function leaveApprovers(list: Approver[]) {
  handOver('checkList', { type: 1, list })
}

/** Reads the opener's wishes. Some openers encode them once more than their address needs. */
export function readItem(text = ''): PersonnelItem | undefined {
  for (const read of [JSON.parse, (text: string) => JSON.parse(decodeURIComponent(text))]) {
    try {
      const item = read(text)
      return typeof item === 'object' && item ? item : undefined
    } catch {
      // The other way, or none.
    }
  }
  return undefined
}

/** The records that an item names, with what is known of them. */
export function namedIn(item: PersonnelItem): Required<Records> {
  const nameAt = (names: string[] | null | undefined, at: number) => names?.[at] ?? ''
  return {
    depList: (item.dep_id ?? item.dep_ids ?? []).map((id, at) => ({ id, name: nameAt(item.dep_names, at) })),
    staffList: (item.staff_ids ?? item.staff_id ?? []).map((id, at) => ({
      id,
      realname: nameAt(item.staff_names, at),
    })),
  }
}
