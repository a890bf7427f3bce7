/** Saving an attendance group that others may have changed since it was loaded, and that must not be there twice. */
import { layChanges, layList, savingChanges, savingNew } from '@/core/changes'
import { refused } from '@/core/http'
import type { Id } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { buildSubmitPayload, groupFormOf, groupMembersOf } from './group-form'
import { partsOf, readDrafts } from './group-parts'
import { GROUP_VERSION, groupsPage, normalizeSupportWays, saveGroup, type AttendanceRule } from './groups'
import { loadGroup } from './work-time'

type GroupBody = ReturnType<typeof buildSubmitPayload>

const idsOf = <Entry extends { id: number }>(list: Entry[]) => list.map(({ id }) => id)

/** A stored group as it would be sent if nobody changed it. */
function bodyOf(group: AttendanceRule): GroupBody {
  const { staff, positions } = groupMembersOf(group)
  const body = buildSubmitPayload({
    form: groupFormOf(group),
    drafts: readDrafts(partsOf(group)),
    staff_ids: idsOf(staff),
    dep_id: idsOf(positions),
  })
  return { ...body, support_checking_way: normalizeSupportWays(group.support_checking_way) }
}

/** Says so where there is no such group. */
export async function getEditedGroup(id: Id): Promise<AttendanceRule> {
  const group = await loadGroup(id)
  if (!group) throw refused(t('app.already-deleted'))
  return group
}

/** Gives the function that saves what the user has changed of a group. */
export function savingGroup(group: AttendanceRule, id: Id = group.id) {
  return savingChanges<GroupBody>({
    loaded: bodyOf(group),
    read: async () => bodyOf(await getEditedGroup(id)),
    lay: (before, after, now) =>
      layChanges(before, after, now, {
        staff_ids: layList,
        dep_id: layList,
        support_checking_way: layList,
      }),
    write: (body) => saveGroup({ ...body, id }),
  })
}

/** What tells a new group from all others. */
const markOf = ({ rule_name, rule_type, effective_time, expiry_time, staff_ids }: GroupBody) =>
  JSON.stringify([rule_name.trim(), rule_type, effective_time, expiry_time, staff_ids.map(String).sort()])

export const groupAddition = savingNew<GroupBody>({
  write: saveGroup,
  async find(sent) {
    const { rows } = await findRows(groupsPage, { pageNo: 1, pageSize: 999, search: '', version: GROUP_VERSION })
    const added = rows.find((group) => markOf(bodyOf(group)) === markOf(sent))
    return added && savingGroup(added)
  },
})
