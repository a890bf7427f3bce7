/**
 * An attendance group while its page is open: a form, its members, and the parts that have pages of their own. These lie
 * in storage, and are read back whenever the page shows.
 */
import { nextTick, ref, watch } from 'vue'
import { choosePersonnel, takePersonnel } from '@/components/people/personnel'
import { act } from '@/core/action'
import { readHandOver } from '@/core/hand-over'
import { ApiFailure } from '@/core/http'
import { route, toast } from '@/core/navigation'
import { useRecord } from '@/core/record'
import { t } from '@/core/translation'
import { confirm, onPageShow, onPageUnload, usePage } from '@/screen'
import { buildSubmitPayload, emptyGroupForm, groupFormOf, groupMembersOf } from '@/services/attendance/group-form'
import { clearDraftStorage, partsOf, readDrafts } from '@/services/attendance/group-parts'
import { getEditedGroup, groupAddition, savingGroup } from '@/services/attendance/group-saving'
import { getNewGroup, type AttendanceRule } from '@/services/attendance/groups'
import { useOwnParts } from './own-parts'

/** By this number the picker's choice is known to be for this page. */
const OURS = 1

async function getProposal(): Promise<Partial<AttendanceRule>> {
  const standard = { sync_holiday: 1 }
  try {
    return (await getNewGroup()) ?? standard
  } catch (failure) {
    if (!(failure instanceof ApiFailure)) throw failure
    toast(t('attendance.load-default-rule-fail'))
    return standard
  }
}

/** Without an id, the group is a new one. */
export function useGroupEditor(id?: string) {
  const page = usePage()
  const form = ref(emptyGroupForm())
  const members = ref(groupMembersOf({}))
  const drafts = ref(readDrafts({}))
  let saveChanges: ReturnType<typeof savingGroup> | undefined

  clearDraftStorage()
  const changeParts = useOwnParts(String(Math.random()))
  const {
    record: group,
    load,
    end,
  } = useRecord(() => (id ? getEditedGroup(id) : getProposal()), {
    failed: () => t('attendance.load-group-detail-fail'),
  })
  watch(group, fill, { flush: 'sync' })

  function fill(group?: Partial<AttendanceRule>) {
    // By now the parts in storage may be those of another group.
    if (!group || page.isClosed) return
    form.value = groupFormOf(group)
    members.value = groupMembersOf(group)
    changeParts(partsOf(group))
    drafts.value = readDrafts()
    if (id) saveChanges = savingGroup(group as AttendanceRule, id)
  }

  /** The group is saved, or its page was left. Should that show all the same, it begins anew. */
  let isOver = false
  function finish() {
    clearDraftStorage()
    isOver = true
  }
  onPageUnload(finish)

  onPageShow(() => {
    if (isOver) {
      isOver = false
      group.value = undefined
      return void load()
    }
    if (!group.value) return
    drafts.value = readDrafts()
    if (readHandOver('checkListFull')?.type !== OURS) return
    const { dep_id = [], dep_names = [], staff_id = [], staff_names = [] } = takePersonnel()!
    members.value = {
      positions: dep_id.map((id, at) => ({ id, name: dep_names[at] ?? '' })),
      staff: staff_id.map((id, at) => ({ id, realname: staff_names[at] ?? '' })),
    }
  })

  function chooseStaff() {
    const { staff, positions } = members.value
    // A choice among staff only would take the positions out.
    const item = { type: OURS, multiple: true, staffOnly: !positions.length }
    const config = {
      ...item,
      dep_id: positions.map(({ id }) => id),
      dep_names: positions.map(({ name }) => name),
      staff_ids: staff.map(({ id }) => id),
      staff_names: staff.map(({ realname }) => realname),
    }
    void choosePersonnel(item, { config, records: { depList: positions, staffList: staff } })
  }

  async function save() {
    const { staff, positions } = members.value
    const body = buildSubmitPayload({
      form: form.value,
      drafts: drafts.value,
      staff_ids: staff.map(({ id }) => id),
      dep_id: positions.map(({ id }) => id),
    })
    const needsSchedules = !id && form.value.type === 'shift'
    const isSaved = await act(
      saveChanges ? () => saveChanges!(body) : groupAddition(body),
      // The question for schedules says it.
      needsSchedules ? { done: '' } : { back: { delay: 1500 } },
    )
    if (isSaved && !page.isClosed) {
      finish()
      if (needsSchedules) await offerSchedules()
    }
    return isSaved
  }

  async function offerSchedules() {
    const isWanted = await confirm(t('attendance.scheduled-group-created'), { title: t('salary.prompt') })
    if (page.isClosed) return
    if (!isWanted) return route({ url: '/pages/attendance-worker/attendance-rules/index', type: 'redirect' })
    const title = t('attendance.schedule-management')
    sendMessageToApp('setNavbar', { title, path: '' })
    await nextTick()
    await route({ url: '/pages/attendance-worker/ShiftManagement/scheduleindex', type: 'redirect' }, { hideNav: 1 })
    document.title = title
  }

  return { form, members, drafts, group, end, chooseStaff, save }
}
