/** The frame of the boards over the work of some days: a period, rows page by page, and an end. */
import { computed, nextTick, onBeforeUnmount, onMounted, reactive, ref, shallowRef } from 'vue'
import { tellFailure, tellReason } from '@/core/action'
import { Period, spansTooManyMonths, wholeDays, type Days } from '@/core/dates'
import { reasonOf } from '@/core/http'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import type { ListEnd } from '@/core/paged-list'
import { useRecovery } from '@/core/recovery'
import { t } from '@/core/translation'
import { onPageShow, onReachBottom } from '@/screen'
import type { BoardPage, BoardQuery } from '@/services/wages/boards'

/** The page owns the days. */
export interface BoardDays {
  startDate: string
  endDate: string
  companyId: Id
}

/** For what one person has earned. */
export interface BoardProps extends BoardDays {
  staffId: Id
  /** The page's days are all there is: no periods to choose from, and no limit. */
  fixedDays?: boolean
}

/** Own days have no tab: the page chooses them. */
const PERIODS = [Period.Today, Period.Yesterday, Period.ThisMonth, Period.LastMonth]

/** What the back end calls days that are no period. */
const NO_PERIOD = -1

export interface BoardOptions<Narrowing> {
  pageSize?: number
  /** What the rows are narrowed by, beside their days. All pages keep to what it was when the board began anew. */
  narrowing?: () => Narrowing
  /** Called when the first page has come or failed, and when the page's days are refused. */
  onEnd?: () => void
}

/** `ask` is called for each page, and for what else the board shows beside the rows. */
export function useBoard<Row, Narrowing = unknown>(
  props: BoardDays & Partial<BoardProps>,
  ask: (query: BoardQuery & BoardPage & Narrowing) => Promise<Row[]>,
  { pageSize = 20, narrowing, onEnd }: BoardOptions<Narrowing> = {},
) {
  const period = ref(Period.Today)
  const rows = shallowRef<Row[]>([])
  const page = reactive({ more: 'loading', pageNo: 1 })
  const failed = ref(false)
  const reason = ref('')
  let query: BoardQuery | undefined
  let narrowed: Narrowing | undefined
  let latest = 0

  const question = () => ({ ...query!, ...(narrowed as Narrowing) })

  /** Asks once more for what was asked for last. */
  let again: () => unknown = () => {}
  const recovered = useRecovery(
    () => failed.value,
    () => again(),
  )

  /** The next page behind the others or, anew, all up to this one in their place. Resolves true when they have come. */
  async function load(pageNo: number, isAnew = false): Promise<boolean> {
    const number = ++latest
    const asked = isAnew ? { pageNo: 1, pageSize: pageNo * pageSize } : { pageNo, pageSize }
    const hadFailed = failed.value
    Object.assign(page, { more: 'loading', pageNo })
    failed.value = false
    again = () => load(pageNo, isAnew)
    try {
      let found = await ask({ ...question(), ...asked })
      // Some back ends give only so many rows at once: what is short of those that stand there comes page by page.
      if (isAnew && found.length < rows.value.length) {
        let at = Math.floor(found.length / pageSize)
        found = found.slice(0, at * pageSize)
        while (number === latest && at < pageNo && found.length === at * pageSize) {
          found.push(...(await ask({ ...question(), pageNo: ++at, pageSize })))
        }
      }
      // The answer to an earlier question.
      if (number !== latest) return false
      rows.value = isAnew ? found : [...rows.value, ...found]
      page.more = found.length < asked.pageSize ? 'nomore' : 'loadmore'
      if (hadFailed) recovered()
      return true
    } catch (failure) {
      if (number !== latest) return false
      page.more = 'nomore'
      failed.value = true
      reason.value = reasonOf(failure)
      tellFailure(failure)
      toast(t('salary.Failed-to-retrieve-data'))
      return false
    } finally {
      if (pageNo === 1 && number === latest) onEnd?.()
    }
  }

  /** The next page, or once more the one that has failed. */
  function loadMore() {
    if (failed.value) again()
    else if (page.more === 'loadmore') void load(page.pageNo + 1)
  }
  onReachBottom(() => page.more === 'loadmore' && loadMore())
  // What has failed may succeed now, after a new login for instance.
  onPageShow(() => failed.value && loadMore())
  // What still comes is for nobody.
  onBeforeUnmount(() => latest++)

  /** Begins anew with the page's days. All further pages keep to them. */
  function reloadData(type: Period = period.value) {
    const { startDate, endDate, companyId: company_id, staffId: staff_id, fixedDays } = props
    if (!fixedDays && spansTooManyMonths(startDate, endDate)) {
      toast(t('date.toast'), 3000)
      return onEnd?.()
    }
    period.value = type
    rows.value = []
    const [start_time, end_time] = wholeDays(startDate, endDate)
    query = {
      type: fixedDays ? NO_PERIOD : type,
      company_id,
      staff_id,
      start_time,
      end_time,
    }
    narrowed = narrowing?.()
    void load(1)
  }
  // The page may ask for other days as soon as the board is there: then only these are loaded.
  onMounted(() => nextTick(() => query || reloadData()))

  return {
    period,
    rows,
    reloadData,
    /** Reads all rows that stand there once more. Resolves false when they may be old: of a failure the user is told. */
    refresh: () => load(page.pageNo, true),
    /** What the rows were asked with. After a refusal the page shows other days. */
    shownQuery: () => query!,
    /** The same with what narrows them. */
    question,
    /** For `<period-tabs v-model="period" v-bind="tabs">`. */
    tabs: computed(() => ({ periods: PERIODS, days: [props.startDate, props.endDate] as Days, hideDays: true })),
    /** When a period's tab was tapped, or has other days by now: the page moves its days, and the board loads. */
    async followPeriod() {
      await nextTick()
      const { type, start_time, end_time } = query ?? {}
      const isShown = start_time?.startsWith(props.startDate) && end_time?.startsWith(props.endDate)
      if (type !== period.value || !isShown) reloadData()
    },
    /** For `<list-end v-bind="end">`. What came all at once needs no word that there is no more. */
    end: computed((): ListEnd & { empty: string; last: string; hint?: string } => ({
      page: { ...page },
      rows: rows.value,
      failed: failed.value,
      reason: reason.value,
      onMore: loadMore,
      empty: t('salary.No-data-available'),
      last: page.pageNo > 1 ? t('salary.There-is-no-more') : '',
      hint: props.fixedDays ? undefined : t('app.nothing-then'),
    })),
  }
}

/**
 * The figures above the rows, which a board asks for with each page. After a failure those of an earlier page still
 * hold, and those of an earlier period don't: then there are none.
 */
export function useTotals<Totals extends object>(
  ask: (query: BoardQuery & BoardPage) => Promise<Totals>,
  failed: () => string,
) {
  const totals = shallowRef<Partial<Totals> | undefined>({})
  let latest = 0

  async function loadTotals(query: BoardQuery & BoardPage) {
    const number = ++latest
    const [answer] = await Promise.allSettled([ask(query)])
    // The answer to an earlier question.
    if (number !== latest) return
    if (answer.status === 'fulfilled') totals.value = answer.value
    else {
      if (query.pageNo === 1) totals.value = undefined
      tellReason(answer.reason)
      toast(failed())
    }
  }
  // What still comes is for nobody.
  onBeforeUnmount(() => latest++)
  return { totals, loadTotals }
}

/** All process names of a record, as one text. */
export const namesOf = (names?: string | string[]) => String(names ?? '')
