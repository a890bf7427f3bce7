import dayjs from 'dayjs'
import { computed, ref, watch } from 'vue'
import { act } from '@/core/action'
import { ApiFailure, isUnanswered } from '@/core/http'
import { toast } from '@/core/navigation'
import { useRecord } from '@/core/record'
import { isUnderWay, sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { onPageShow, withLoading } from '@/screen'
import { saying } from '@/services/attendance/answers'
import { getMyGroup } from '@/services/attendance/clock-group'
import { earlyClock, isAllClocked } from '@/services/attendance/clock-in'
import { clockIn, getToday, type ClockPlace, type ClockRecord } from '@/services/attendance/days'
import type * as OwnDays from '@/services/attendance/own-days'
import { signedInStaff } from '@/store/user'

/** A tap so soon after a punch was meant for the same one, and would make the next. */
const PAUSE = 3000

/** Whoever clocks so long after a lost punch means another one. */
const FORGOTTEN = 6 * 3_600_000

/** How often to look for another page's punch, and for how long at most. */
const [LOOK_EVERY, LOOK_FOR] = [2000, 10_000]

/** What only the day before can tell. Few need it, and its code comes only then: without that, nobody can tell. */
const askDayBefore = <T>(ask: (days: typeof OwnDays) => Promise<T>) =>
  import('@/services/attendance/own-days').then(ask, () => undefined)

/** The signed-in user's day: the group, the clocks so far, and the next punch. */
export function useClockDay() {
  /** How many punches were sent. */
  const punches = ref(0)
  /** The latest punch, until a reading of the day has shown it: the clocks before it, and whether it was answered. */
  let unseen: { about: number; at: number; clocks: ClockRecord[]; isAnswered: boolean } | undefined
  const expected = () => (unseen && Date.now() - unseen.at < FORGOTTEN ? unseen : undefined)
  /** The latest punch that was shown so. */
  let seen: number | undefined
  let pausedUntil = 0

  async function askForDay() {
    const [after, punch] = [punches.value, expected()]
    const [today, staff] = await Promise.all([getToday(), signedInStaff()])
    const rule = today?.rules ?? (await getMyGroup())
    const clocks = today?.records ?? []
    const hasPunch =
      punch && (punch.isAnswered || (await askDayBefore((days) => days.hasClocked(staff.id, punch.clocks, clocks))))
    return { readAt: dayjs(), after, staffId: staff.id, rule, shift: today?.records && today.banci, clocks, hasPunch }
  }
  const { record: day, load, end } = useRecord(askForDay, { everyShow: true })
  // Where the new day is slow to come, or doesn't, that of before would say that its clocks are done.
  onPageShow(() => {
    if (!day.value?.readAt.isSame(dayjs(), 'day')) day.value = undefined
  })

  function see() {
    if (!unseen || !day.value?.hasPunch) return
    if (!unseen.isAnswered) toast(t('app.has-arrived'))
    seen = unseen.about
    unseen = undefined
    pausedUntil = Date.now() + PAUSE
  }
  watch(day, see, { flush: 'sync' })

  /** The page has stayed on over midnight. Whoever works at night still has open clocks, and goes on with them. */
  function turnDay() {
    if (!day.value) return
    if (isAllClocked(day.value.clocks)) day.value = undefined
    void load()
  }

  /**
   * After a punch nobody knows which clock is next until the day has been read again, nor after a midnight since which
   * it couldn't be read.
   */
  const isCurrent = computed(
    () => day.value?.after === punches.value && !(end.value.failed && !day.value.readAt.isSame(dayjs(), 'day')),
  )

  /**
   * What to ask before a punch, at this time (HH:mm) of the company's clock. Gives nothing where it can't be asked, which
   * the user has then been told.
   */
  async function questionAt(time: string): Promise<string | undefined> {
    if (!day.value) return undefined
    const { staffId, clocks } = day.value
    const early = earlyClock(clocks, time)
    return early ? withLoading(askDayBefore((days) => days.earlyQuestion(staffId, clocks, early))) : ''
  }

  async function punch(place: ClockPlace, ask = '') {
    // While the phone looked for its place, the next day may have begun.
    if (!day.value) return
    const { staffId, rule, clocks } = day.value
    // Once a lost punch has been seen, a tap makes another.
    const about = expected()?.about ?? Date.now()
    const expect = (isAnswered: boolean) => (unseen = { about, at: Date.now(), clocks, isAnswered })
    const works = [`clock ${staffId}`]
    const send = sendingOnce(works, async (isSure) => {
      // The punch from another page, which the user was asked about, may still arrive. This one would be the next.
      if (isSure && (await arrivesLate())) return { msg: t('app.has-arrived'), data: undefined }
      unseen = undefined
      try {
        const answer = await saying(clockIn(staffId, rule!.id, place))
        expect(true)
        return answer
      } catch (failure) {
        if (isUnanswered(failure)) expect(false)
        throw failure
      } finally {
        punches.value++
      }
    })
    async function arrived() {
      if (!(await load())) throw new ApiFailure()
      return seen === about || day.value!.hasPunch
    }
    async function arrivesLate() {
      const until = Date.now() + LOOK_FOR
      while (isUnderWay(works) && Date.now() < until) {
        if (await arrived().catch(() => false)) return true
        await new Promise((done) => setTimeout(done, LOOK_EVERY))
      }
      return arrived()
    }
    /** Behind the question stands what has become of the punch from another page. */
    function beforeDoubt() {
      expect(false)
      void load()
    }
    const loading = t('attendance.punching')
    const otherwise = t('salary.Failed-to-retrieve-data')
    const isDone = await act({ send, arrived, about }, { ask, beforeDoubt, loading, otherwise })
    if (isCurrent.value) return
    await withLoading(load(), loading)
    if (isDone && end.value.failed) toast(t('attendance.punch-refresh-fail'))
  }

  return { day, load, end, turnDay, isCurrent, questionAt, punch, isPaused: () => Date.now() < pausedUntil }
}
