/** The schedules of one group, as a page reads and changes them. */
import { computed, nextTick, ref, shallowRef } from 'vue'
import { act, tellReason } from '@/core/action'
import type { Month } from '@/core/dates'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { getGroup, staffOf, type GroupStaff } from '@/services/attendance/groups'
import { applyPaibanRows, cellReader, type KnownMonths } from '@/services/attendance/schedule-cells'
import {
  findSchedules,
  getStaffMonth,
  saveStaffPaiban,
  type DayPlan,
  type Schedule,
} from '@/services/attendance/schedules'
import { listShifts, type ListedShift } from '@/services/attendance/shifts'

/** Whose month is before the user's eyes. */
interface Shown extends Month {
  staffIds: Id[]
  /** That of one person, in whatever group it was planned. */
  isPersonal?: boolean
}

/** Without a group there is nobody, and nothing is read or stored. */
export function useGroupSchedule(ruleId: string, shown: (staff: GroupStaff[]) => Shown) {
  /** Unknown until they have loaded, as the shifts. */
  const staff = shallowRef<GroupStaff[] | undefined>(ruleId ? undefined : [])
  const shifts = shallowRef<ListedShift[]>()
  const known = shallowRef<KnownMonths>(new Map())
  const isLoading = ref(false)
  const isSaving = ref(false)
  const hasFailed = ref(false)

  /** One thing after the other: a month that was read before a day was saved would hide that day. */
  let last: Promise<unknown> = Promise.resolve()
  function inTurn(work: () => Promise<unknown>) {
    const turn = last.then(work)
    last = turn.catch(() => undefined)
    return turn
  }

  /** Gives nothing after a failure, of which the user is told. */
  async function read<T>(question: Promise<T>, failure: string): Promise<T | undefined> {
    try {
      return await question
    } catch (reason) {
      tellReason(reason)
      toast(failure)
      hasFailed.value = true
    }
  }

  async function loadGroup() {
    const group = await read(getGroup(ruleId), t('attendance.load-group-staff-fail'))
    // One that was deleted has nobody.
    if (group !== undefined) staff.value = group ? staffOf(group) : []
  }
  async function loadShifts() {
    shifts.value = await read(listShifts(), t('attendance.load-shifts-fail'))
  }

  function findShown({ staffIds, isPersonal, ...month }: Shown) {
    if (!isPersonal) return read(findSchedules(ruleId, staffIds, month), t('attendance.load-schedule-fail'))
    const schedule = getStaffMonth(staffIds[0]!, month)
    return read(
      schedule.then((found) => (found ? [found] : [])),
      t('attendance.load-personal-schedule-fail'),
    )
  }

  function lay(schedules: Schedule[], month: Month, staffIds: Id[]) {
    known.value = applyPaibanRows(known.value, schedules, month, staffIds)
  }

  let latest = 0
  /** Reads what is shown, and what is missing for it. Asked for several times in one go, it reads once. */
  async function load() {
    const number = ++latest
    await nextTick()
    await inTurn(async () => {
      if (number !== latest) return
      hasFailed.value = false
      await Promise.all([staff.value ?? loadGroup(), shifts.value ?? loadShifts()])
      const asked = shown(staff.value ?? [])
      if (number !== latest || !asked.staffIds.length) return
      isLoading.value = true
      const schedules = await findShown(asked)
      isLoading.value = false
      if (schedules && number === latest) lay(schedules, asked, asked.staffIds)
    })
  }
  void load()

  /** Stores one day, and shows the month as it then is. */
  async function plan(day: Omit<DayPlan, 'ruleId'>) {
    if (isSaving.value) return toast(t('attendance.saving-wait'))
    const save = async (isSure: boolean) => {
      const answer = await saveStaffPaiban({ ruleId, ...day }, isSure)
      lay([answer.data], answer.data, [day.staffId])
      return answer
    }
    isSaving.value = true
    await inTurn(async () => {
      const isSaved = await act(save, {
        title: t('attendance.save-in-doubt'),
        loading: t('attendance.saving'),
        otherwise: t('attendance.save-schedule-fail'),
      })
      // What is refused may rest on what others have planned meanwhile.
      if (!isSaved) void load()
    }).finally(() => (isSaving.value = false))
  }

  const cellOn = computed(() => cellReader(known.value, shifts.value ?? []))
  return { staff, shifts, cellOn, isLoading, isSaving, hasFailed, load, plan }
}
