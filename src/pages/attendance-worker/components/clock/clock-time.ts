import dayjs, { type Dayjs } from 'dayjs'
import { computed, ref, shallowRef } from 'vue'
import { useRecovery } from '@/core/recovery'
import { onPageHide, onPageShow, onPageUnload } from '@/screen'
import { getCompanyClock } from '@/services/attendance/days'

/** Phones further off than this are told. */
const HOUR = 3_600_000

/** The company's time, which counts, whatever the phone says. It runs while the page shows. */
export function useCompanyTime() {
  const ahead = ref(0)
  const isKnown = ref(false)
  const timeZone = ref('')
  /** The phone's own time, from the company's first answer on. */
  const now = shallowRef<Dayjs>()
  const tick = () => (now.value = dayjs())
  let ticking = 0
  let latest = 0

  function stop() {
    latest++
    clearInterval(ticking)
  }

  async function start() {
    stop()
    const number = latest
    // Not the time at which the page was left.
    if (now.value) tick()
    const [answer] = await Promise.allSettled([getCompanyClock()])
    if (number !== latest) return
    if (answer.status === 'fulfilled') {
      timeZone.value = answer.value.timeZone
      isKnown.value = answer.value.ahead !== undefined
      ahead.value = answer.value.ahead ?? ahead.value
    } else {
      isKnown.value = false
      ahead.value = 0
    }
    tick()
    ticking = window.setInterval(tick, 1000)
  }
  onPageShow(start)
  useRecovery(() => !isKnown.value, start)
  onPageHide(stop)
  onPageUnload(stop)

  const companyTime = (format: string) => computed(() => now.value?.add(ahead.value, 'ms').format(format) ?? '')
  return {
    now: computed(() => now.value ?? dayjs()),
    /** HH:mm */
    time: companyTime('HH:mm'),
    date: companyTime('YYYY-MM-DD'),
    timeZone,
    isFarOff: computed(() => isKnown.value && Math.abs(ahead.value) >= HOUR),
  }
}
