/** Ordering meals for oneself: the lists of one or more days, and what can be done with their meals. */
import { computed, watch } from 'vue'
import { act, firstTap, useOneRun, type ActionOptions } from '@/core/action'
import type { Answer } from '@/core/http'
import { sameId } from '@/core/ids'
import { ownMark } from '@/core/login'
import { useMinute } from '@/core/minute'
import { useRecord } from '@/core/record'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import { usePage, withLoading } from '@/screen'
import { dateOf, isPast } from '@/services/meals/deadlines'
import { cancelOrder, mealsOf, orderEveryDay, orderMeal, type MealOfDay } from '@/services/meals/meals'

export type Day = 'today' | 'tomorrow'

export function useMealOrdering(days: Day[], query?: object) {
  /** What has been done since the page was opened. A list that was asked for before doesn't know of it. */
  let done = 0

  const lists = days.map((day) => {
    const ask = async () => {
      const asked = { date: dateOf(day), done }
      return { ...asked, meals: await mealsOf(day, query) }
    }
    return { day, ...useRecord(ask, { everyShow: true }) }
  })
  const load = () => Promise.all(lists.map((list) => list.load()))
  const page = usePage()
  /** Until then nothing else can be ordered, and the mark shows that. */
  const reread = () => withLoading(load(), '', page)
  const isCurrent = (day: Day) => {
    const list = lists.find((list) => list.day === day)?.record.value
    return list?.date === dateOf(day) && list.done === done
  }

  const now = useMinute()
  watch(
    () => dateOf('today', now.value),
    () => load(),
  )

  interface Change extends ActionOptions {
    work: 'order' | 'cancel' | 'every day'
    send: (date: string) => Promise<Answer<unknown>>
    /** Whether the list shows it, once it has arrived. */
    isDone: (meal: MealOfDay) => boolean
  }

  const { run: change } = useOneRun(async (day: Day, meal: MealOfDay, { work, send, isDone, ...options }: Change) => {
    // Since midnight these are the meals of another day; and what a list doesn't know of yet would be done twice.
    if (!isCurrent(day)) return void (await reread())
    const date = dateOf(day)
    const arrived = async () => (await mealsOf(day, query)).some((other) => sameId(other.id, meal.id) && isDone(other))
    // This list may have been read while the order of another page was still on its way.
    const order = sendingOnce([`order meal ${meal.id} on ${date} for ${ownMark()}`], async () =>
      (await arrived()) ? { msg: t('app.has-arrived'), data: undefined } : send(date),
    )
    const isSent = await act(
      { send: work === 'order' ? order : () => send(date), about: `${work} ${meal.id} ${date}`, arrived },
      options,
    )
    if (isSent) {
      done++
      await reread()
    }
  })
  // Where a meal was ordered, the button to cancel it has come up under the finger. The box for every day is beside it.
  const run = firstTap(change, (day, meal, { work }) => `${day} ${meal.id} ${work === 'every day'}`)

  return {
    /** What each day's block shows: its meals, or the state of its list. */
    lists: computed(() => lists.map(({ day, record, end }) => ({ day, meals: record.value?.meals, end: end.value }))),

    order: (day: Day, meal: MealOfDay) =>
      run(day, meal, {
        work: 'order',
        send: (date) => orderMeal(meal.id, day === 'today' ? undefined : date),
        isDone: ({ is_yu }) => isOn(is_yu),
      }),

    /** Whoever cancels after the meal was served is asked first. */
    cancel: (day: Day, meal: MealOfDay) =>
      run(day, meal, {
        work: 'cancel',
        ask: day === 'today' && isPast(meal.mealtime) ? t('orderfood.over-mealtime-tip') : undefined,
        title: t('common.modal-title-1'),
        success: t('orderfood.cancel-success'),
        send: () => cancelOrder(meal.yu_id!),
        isDone: ({ is_yu, yu_id }) => !isOn(is_yu) || !sameId(yu_id, meal.yu_id),
      }),

    orderEveryDay: (day: Day, meal: MealOfDay, checked: boolean) =>
      run(day, meal, {
        work: 'every day',
        send: () => orderEveryDay(meal.id, checked),
        isDone: ({ is_continuous }) => isOn(is_continuous) === checked,
      }),
  }
}
