/** Overtime wages: what an hour of overtime brings, for each type of job and the people who do it. */
import { ApiClient, ApiFailure, get, post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { firstRows } from '@/core/list-query'
import { decimalNumber } from '@/core/numbers'
import { findRows, listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { withQuery } from '@/screen/address'
import type { Amount } from './earnings'

export interface OvertimeWageGroup {
  id: number
  group_name?: string
  overtime_hourly?: Amount
  staff_ids?: number[] | null
}

interface NamedStaff {
  id: Id
  realname?: string
  name?: string
}

/** The names of the staff come in one of three forms, or not at all. */
interface GroupWithStaff extends OvertimeWageGroup {
  company_staffs?: NamedStaff[] | null
  staffs?: NamedStaff[] | null
  staff_names?: string[] | null
}

export interface GroupDraft {
  name: string
  hourly: string
  staff: { id: number; realname: string }[]
}

const PATH = '/garment/wage/group'

export const overtimeGroupsPage = listAt<OvertimeWageGroup>(`${PATH}/page`)

export async function getOvertimeGroup(id: Id): Promise<GroupDraft> {
  const { data } = await get<GroupWithStaff | null>(`${PATH}/get`, { id })
  if (!data) throw new ApiFailure({ code: 1000, msg: t('app.already-deleted') })
  return draftOf(data)
}

export function draftOf(group: Partial<GroupWithStaff>): GroupDraft {
  const { group_name, overtime_hourly, staff_ids, company_staffs, staffs, staff_names } = group
  const people = company_staffs?.length ? company_staffs : staffs
  const nameOf = (id: number, at: number) => {
    if (!people?.length) return staff_names?.[at]
    const person = people.find((person) => String(person.id) === String(id))
    return person?.realname || person?.name
  }
  return {
    name: group_name ?? '',
    hourly: String(overtime_hourly ?? ''),
    staff: (staff_ids ?? []).map((id, at) => ({ id, realname: nameOf(id, at) ?? '' })),
  }
}

const bodyOf = ({ name, hourly, staff }: GroupDraft) => ({
  group_name: name,
  overtime_hourly: decimalNumber(hourly),
  staff_ids: staff.map(({ id }) => id),
})

export function saveOvertimeGroup(draft: GroupDraft, id?: Id) {
  if (id) return ApiClient.put(`${PATH}/edit`, { ...bodyOf(draft), id: Number(id) })
  return post(`${PATH}/create`, bodyOf(draft))
}

export const deleteOvertimeGroup = (id: Id) => ApiClient.delete(withQuery(`${PATH}/delete`, { ids: id }))

const allGroups = async () => (await findRows(overtimeGroupsPage, { ...firstRows(), pageSize: 999 })).rows

export const isGroupDeleted = async (id: Id) => !(await allGroups()).some((group) => sameId(group.id, id))

/** Whether a new group has arrived as it was `sent`. What the user has changed since then is saved with that. */
export async function isGroupAdded(sent: GroupDraft, draft: GroupDraft): Promise<boolean> {
  const textOf = ({ group_name, overtime_hourly, staff_ids }: Partial<OvertimeWageGroup>) =>
    JSON.stringify([group_name, Number(overtime_hourly), staff_ids])
  const [before, wanted] = [textOf(bodyOf(sent)), textOf(bodyOf(draft))]
  // Those changes may have arrived at an earlier look.
  const added = (await allGroups()).find((group) => [before, wanted].includes(textOf(group)))
  if (added && textOf(added) !== wanted) await saveOvertimeGroup(draft, added.id)
  return !!added
}
