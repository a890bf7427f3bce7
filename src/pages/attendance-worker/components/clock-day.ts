import { computed, ref } from 'vue'
import { act } from '@/core/action'
import { ApiFailure } from '@/core/http'
import { toast } from '@/core/navigation'
import { useRecord } from '@/core/record'
import { t } from '@/core/translation'
import { withLoading } from '@/screen'
import { saying } from '@/services/attendance/answers'
import { clockIn, getToday, isClocked, type ClockPlace } from '@/services/attendance/days'
import { getMyGroup } from '@/services/attendance/groups'
import { signedInStaff } from '@/store/user'

/** The signed-in user's day: the group, the clocks so far, and the next punch. */
export function useClockDay() {
  const punches = ref(0)

  async function askForDay() {
    const after = punches.value
    const [today, staff] = await Promise.all([getToday(), signedInStaff()])
    const rule = today?.rules ?? (await getMyGroup())
    return { after, staffId: staff.id, rule, shift: today?.records && today.banci, clocks: today?.records ?? [] }
  }
  const { record: day, load, end } = useRecord(askForDay, { everyShow: true })

  /** After a punch nobody knows which clock is next until the day has been read again. */
  const isCurrent = computed(() => day.value?.after === punches.value)
  const clocked = () => day.value!.clocks.filter(isClocked).length

  async function punch(place: ClockPlace) {
    const { staffId, rule } = day.value!
    const before = clocked()
    async function send() {
      try {
        return await saying(clockIn(staffId, rule!.id, place))
      } finally {
        punches.value++
      }
    }
    async function arrived() {
      if (!(await load())) throw new ApiFailure()
      return clocked() > before
    }
    const loading = t('attendance.punching')
    const isDone = await act(send, { loading, arrived, otherwise: t('salary.Failed-to-retrieve-data') })
    if (isCurrent.value) return
    await withLoading(load(), loading)
    if (isDone && end.value.failed) toast(t('attendance.punch-refresh-fail'))
  }

  return { day, load, end, isCurrent, punch }
}
