/** What the boards of the dashboard have in common: the frame of all boards, and what they tell their page. */
import { nextTick } from 'vue'
import { useBoard, type BoardDays, type BoardOptions } from '@/components/wages/board'
import { daysOf, Period } from '@/core/dates'
import type { BoardPage, BoardQuery } from '@/services/wages/boards'
import type { BoardSelection } from '@/services/dashboard/boards'

export type DashboardBoardProps = BoardDays

export interface DashboardBoardEvents {
  /** A period was tapped: the page moves its days, and then the board loads. */
  'time-tab-change': [period: Period]
  /** The board has come to rest. */
  'query-end': []
}

/** What the page asks of its board. */
export interface DashboardBoard {
  reloadData: (period?: Period) => void
  getSelectedData: () => BoardSelection
}

type Emit = ((event: 'time-tab-change', period: Period) => void) & ((event: 'query-end') => void)

/** `ask` is called for each page, and for what else the board shows beside the rows. */
export function useDashboardBoard<Row, Narrowing = unknown>(
  props: DashboardBoardProps,
  emit: Emit,
  ask: (query: BoardQuery & BoardPage & Narrowing) => Promise<Row[]>,
  options: Omit<BoardOptions<Narrowing>, 'onEnd'> = {},
) {
  const board = useBoard(props, ask, { ...options, onEnd: () => emit('query-end') })
  const { period, reloadData, shownQuery } = board

  return {
    ...board,
    /** After a tap on a period, also on the one that is lit. */
    async choosePeriod() {
      emit('time-tab-change', period.value)
      await nextTick()
      reloadData()
    },
    /** For the pages behind a row: the period that it is of, by its days where they were chosen by hand. */
    periodQuery() {
      const { start_time, end_time } = shownQuery()
      const [startDate, endDate] = [start_time.slice(0, 10), end_time.slice(0, 10)]
      const type = period.value
      const isWhole = type !== Period.Custom && daysOf(type).join() === [startDate, endDate].join()
      return isWhole ? { type } : { type: Period.Custom, startDate, endDate }
    },
  }
}
