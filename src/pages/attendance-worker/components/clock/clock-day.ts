import dayjs from 'dayjs'
import { computed, shallowRef, watch } from 'vue'
import { act, type ActionOptions, type Send } from '@/core/action'
import { handOver } from '@/core/hand-over'
import { ApiFailure, inDoubt, isUnanswered } from '@/core/http'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { useRecord } from '@/core/record'
import { isUnderWay, sendingOnce, worksElsewhere } from '@/core/sending-once'
import { t } from '@/core/translation'
import { onPageHide, onPageShow, usePage, withLoading } from '@/screen'
import { saying } from '@/services/attendance/answers'
import { getMyGroup } from '@/services/attendance/clock-group'
import { clockCaption, earlyClock, isAllClocked } from '@/services/attendance/clock-in'
import { clockIn, getToday, isClocked, type ClockPlace, type ClockRecord } from '@/services/attendance/days'
import type * as OwnDays from '@/services/attendance/own-days'
import { signedInStaff } from '@/store/user'

/** A tap so soon after a punch was meant for the same one, and would make the next. */
const PAUSE = 3000

/** Whoever first sees a punch so long after it has locked the phone meanwhile, and taps for the next clock. */
const NO_NEWS = 5 * 60_000

/** Whoever clocks so long after a lost punch means another one. */
const FORGOTTEN = 6 * 3_600_000

/** How often to look for another page's punch, and for how long at most. */
const [LOOK_EVERY, LOOK_FOR] = [2000, 10_000]

/** Since then, somebody may have clocked at the gate's machine. */
const MAY_BE_OLD = 60_000

const pass = (time: number) => new Promise((done) => setTimeout(done, time))

/** By what all pages know that somebody clocks. */
const workOf = (staffId: Id) => `clock ${staffId}`

/** What only the day before can tell. Few need it, and its code comes only then: without that, nobody can tell. */
const askDayBefore = <T>(ask: (days: typeof OwnDays) => Promise<T>) =>
  import('@/services/attendance/own-days').then(ask, () => undefined)

interface Punch {
  /** One that is tried again keeps its name. */
  name: number
  /** The clocks before it, and those of the night that it ends, where today's are those of the next one. */
  clocks: ClockRecord[]
  night?: ClockRecord[]
  /** What was answered or got lost, a reading of the day has still to show. */
  state: 'answered' | 'lost' | 'refused' | 'shown'
  /** When it was sent, since a locked phone hears the answer much later. Once it is shown: since when the clock rests. */
  at: number
  /** Whoever was told at once that it got lost comes back, however late, to try it again. */
  isTold: boolean
}

/** The signed-in user's day: the group, the clocks so far, and the next punch. */
export function useClockDay() {
  const page = usePage()
  const latest = shallowRef<Punch>()
  let tappedAt = 0
  /** The latest punch, as long as the day has still to show it. */
  function unseen() {
    const punch = latest.value
    const isUnseen = punch?.state === 'answered' || punch?.state === 'lost'
    return isUnseen && Date.now() - punch.at < FORGOTTEN ? punch : undefined
  }

  async function askForDay() {
    const [after, punch, elsewhere] = [latest.value, unseen(), worksElsewhere(page)]
    const [today, staff] = await Promise.all([getToday(), signedInStaff()])
    const clocks = today?.records ?? []
    // Whoever opens the page so early may be ending a night, and locks the phone right after the tap: that stops the page.
    const isEarly = !clocks.some(isClocked) && earlyClock(clocks, dayjs().format('HH:mm'))
    const yesterday = isEarly ? askDayBefore((days) => days.yesterdaysClocks(staff.id)) : undefined
    const rule = today?.rules ?? (await getMyGroup())
    const isThere = ({ clocks: before, night }: Punch) =>
      askDayBefore((days) => days.hasClocked(staff.id, before, clocks, night))
    const hasPunch = punch?.state === 'lost' ? await isThere(punch) : !!punch
    /** Another page was sending a punch, which these clocks may not show yet. */
    const mayLack = elsewhere.includes(workOf(staff.id))
    const shift = today?.records && today.banci
    return { readAt: dayjs(), after, staffId: staff.id, rule, shift, clocks, yesterday, hasPunch, mayLack }
  }
  const { record: day, load, end } = useRecord(askForDay, { everyShow: true })
  // Where the new day is slow to come, or doesn't, that of before would say that its clocks are done.
  onPageShow(() => {
    if (!day.value?.readAt.isSame(dayjs(), 'day')) day.value = undefined
  })

  function see() {
    const punch = unseen()
    if (!punch || !day.value?.hasPunch) return
    if (punch.state === 'lost') toast(t('app.has-arrived'))
    const isNews = punch.isTold || Date.now() - Math.max(punch.at, tappedAt) < NO_NEWS
    // It stays the same punch, after which the day has just been read.
    Object.assign(punch, { state: 'shown', at: isNews ? Date.now() : 0 })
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
    () =>
      !!day.value &&
      day.value.after === latest.value &&
      !(end.value.failed && !day.value.readAt.isSame(dayjs(), 'day')),
  )

  /** Waits for a day that is loading, so many ms at most. Not by the clock: it runs on in a locked phone. */
  async function untilRead(time: number) {
    for (let left = time; end.value.page.more === 'loading' && left > 0; left -= 100) await pass(100)
  }

  let hide = () => {}
  onPageHide(() => hide())

  /**
   * Reads the day anew for a tap, where somebody may have clocked elsewhere since: the tap would make the next clock.
   * Gives false where that has to be known, and isn't. Whoever taps and pockets the phone relies on it, and a locked one
   * stops the page: from then on only what has to be known is waited for.
   */
  async function catchUp(hasMachine: boolean): Promise<boolean> {
    const before = day.value!
    const isOld = hasMachine && Math.abs(dayjs().diff(before.readAt)) > MAY_BE_OLD
    // Whoever has ended the night at the gate since would begin the next one without a question.
    if (isOld) before.yesterday = undefined
    if ((isOld || before.mayLack) && end.value.page.more !== 'loading') void load()
    if (before.mayLack) await untilRead(Infinity)
    else if (hasMachine) await Promise.race([untilRead(LOOK_FOR), new Promise<void>((done) => (hide = done))])
    return !before.mayLack || day.value !== before
  }

  /** What to `ask` before a punch, at this time (HH:mm) of the company's clock, and the `night` that it ends. */
  async function questionAt(time: string): Promise<{ ask?: string; night?: ClockRecord[] }> {
    if (!day.value) return {}
    const today = day.value
    const early = earlyClock(today.clocks, time)
    if (!early) return {}
    const question = await withLoading(askDayBefore((days) => days.earlyQuestion(today, early, time)))
    // Without that code, the question only says which clock it is.
    return question ?? { ask: clockCaption(today.clocks, time) }
  }

  async function punch(place: ClockPlace, options: ActionOptions = {}, night?: ClockRecord[]) {
    // While the phone looked for its place, the next day may have begun.
    if (!day.value) return
    const { staffId, rule, clocks, mayLack } = day.value
    // Once a lost punch has been shown, a tap makes another.
    const name = unseen()?.name ?? Date.now()
    let sentAt = (tappedAt = Date.now())
    function become(state: Punch['state']) {
      const isTold = state === 'lost' && Date.now() - sentAt < NO_NEWS
      latest.value = { name, clocks, night, state, at: sentAt, isTold }
    }
    const works = [workOf(staffId)]
    const request = async () => {
      sentAt = Date.now()
      try {
        const answer = await saying(clockIn(staffId, rule!.id, place))
        become('answered')
        handOver('last_punch', { staff_id: staffId, at: sentAt })
        return answer
      } catch (failure) {
        become(isUnanswered(failure) ? 'lost' : 'refused')
        throw failure
      }
    }
    const sendOnce = sendingOnce(works, request, undefined, page)
    // It looks before it is marked as under way: whoever closes the page meanwhile has sent nothing.
    const send: Send = async (isSure) => {
      if (!isSure && (mayLack || isUnderWay(works, page))) throw inDoubt(t('app.send-again'))
      // The punch from another page, which the user was asked about, may still arrive. This one would be the next.
      if ((isSure || unseen()) && (await arrivesLate())) return { msg: t('app.has-arrived'), data: undefined }
      return sendOnce(isSure)
    }
    send.found = () => sendOnce.found?.()
    async function arrived() {
      if (!(await load())) throw new ApiFailure()
      const isShown = latest.value?.state === 'shown' && latest.value.name === name
      return isShown || day.value!.hasPunch
    }
    async function arrivesLate() {
      const until = Date.now() + LOOK_FOR
      while (isUnderWay(works, page) && Date.now() < until) {
        if (await arrived().catch(() => false)) return true
        await pass(LOOK_EVERY)
      }
      return arrived()
    }
    /** Behind the question stands what has become of the punch from another page. */
    function beforeDoubt() {
      become('lost')
      void load()
    }
    const loading = t('attendance.punching')
    const otherwise = t('salary.Failed-to-retrieve-data')
    const isDone = await act({ send, arrived, about: name }, { ...options, beforeDoubt, loading, otherwise })
    if (isCurrent.value) return
    await withLoading(load(), loading)
    if (isDone && end.value.failed) toast(t('attendance.punch-refresh-fail'))
  }

  // The phone's clock may have been put back.
  const isPaused = () => latest.value?.state === 'shown' && Math.abs(Date.now() - latest.value.at) < PAUSE
  return { day, load, end, turnDay, isCurrent, catchUp, questionAt, punch, isPaused }
}
