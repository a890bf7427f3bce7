/** For what depends on the time of day, also on a page that stays open for hours. */
import dayjs from 'dayjs'
import { onBeforeUnmount, shallowRef } from 'vue'
import { onPageShow } from '@/screen/page'

const MINUTE = 60_000

/** The time now, renewed with each minute that begins, and when the page shows again: clocks stand still behind it. */
export function useMinute() {
  const now = shallowRef(dayjs())
  let timer = 0

  function renew() {
    clearTimeout(timer)
    now.value = dayjs()
    timer = window.setTimeout(renew, MINUTE - (Date.now() % MINUTE))
  }
  onPageShow(renew)
  onBeforeUnmount(() => clearTimeout(timer))
  return now
}
