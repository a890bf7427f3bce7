/** Overtime wages: what an hour of overtime brings, for each type of job and the people who do it. */
import type { Work } from '@/core/action'
import { layChanges, layList, savingChanges, savingNew } from '@/core/changes'
import { ApiClient, get, post, refused } from '@/core/http'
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

interface GroupDraft {
  name: string
  hourly: string
  staff: { id: number; realname: string }[]
}

const PATH = '/garment/wage/group'

export const overtimeGroupsPage = listAt<OvertimeWageGroup>(`${PATH}/page`)

export async function getOvertimeGroup(id: Id): Promise<GroupDraft> {
  const { data } = await get<GroupWithStaff | null>(`${PATH}/get`, { id })
  if (!data) throw refused(t('app.already-deleted'))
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

async function write(draft: GroupDraft, id?: Id) {
  try {
    if (id) return await ApiClient.put(`${PATH}/edit`, { ...bodyOf(draft), id: Number(id) })
    return await post(`${PATH}/create`, bodyOf(draft))
  } catch (failure) {
    console.log('提交接口异常：', failure)
    throw failure
  }
}

/** Gives the function that saves what the user has changed of a group. */
export const savingOvertimeGroup = (loaded: GroupDraft, id: Id) =>
  savingChanges({
    loaded,
    read: () => getOvertimeGroup(id),
    lay: (before, after, now) =>
      layChanges(before, after, now, { staff: (...lists) => layList(...lists, (person) => person.id) }),
    write: (merged) => write(merged, id),
  })

const allGroups = async () => (await findRows(overtimeGroupsPage, { ...firstRows(), pageSize: 999 })).rows

export const overtimeGroupAddition = savingNew<GroupDraft>({
  write,
  async find(sent) {
    const textOf = ({ group_name, overtime_hourly, staff_ids }: Partial<OvertimeWageGroup>) =>
      JSON.stringify([group_name, Number(overtime_hourly), staff_ids])
    const added = (await allGroups()).find((group) => textOf(group) === textOf(bodyOf(sent)))
    return added && ((draft) => write(draft, added.id))
  },
})

export const overtimeGroupRemoval = (id: Id): Work => ({
  send: () => ApiClient.delete(withQuery(`${PATH}/delete`, { ids: id })),
  arrived: async () => !(await allGroups()).some((group) => sameId(group.id, id)),
  about: id,
})
