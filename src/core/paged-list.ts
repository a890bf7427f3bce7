/** Lists that load page by page: on a restart from the first page, then further ones as the user reaches the end. */
import { computed, reactive, ref, toRefs, type ComputedRef, type ToRefs } from 'vue'
import { onPageShow, onReachBottom } from '@/screen/page'
import { tellFailure, tellReason } from './action'
import { ApiFailure, get, nothingIfRefused, nothingSent, post, reasonOf, type Answer, type Rows } from './http'
import { firstRows, type Comparison, type PageQuery } from './list-query'
import { useRecovery } from './recovery'
import { rowsIn, type Listed } from './rows-in'
import { without } from './selection'
import { t } from './translation'

/** A list's address, which knows the list's rows and the sums that come with them. */
export type ListAddress<Row, Sums = unknown> = string & { readonly of?: Rows<Row, Sums> }

export function listAt<Row, Sums = unknown>(address: string): ListAddress<Row, Sums> {
  return address
}

/** What a list answers to one question, where no page turns its pages. An answer without any rows has none. */
export async function findRows<Row>(address: ListAddress<Row>, query: object, isQuiet?: boolean): Promise<Rows<Row>> {
  const { data } = await post<Listed<Row>>(address, query, isQuiet).catch(nothingSent)
  return { rows: rowsIn(data), total: data?.total ?? 0 }
}

/**
 * All rows of a list that is asked for without a page. Where it ends before its total all the same, it is asked once more
 * for as many. Where that is refused or brings no more, the first rows have to do.
 */
export async function findAllRows<Row>(address: ListAddress<Row>, query: object, isQuiet?: boolean): Promise<Row[]> {
  const { rows, total } = await findRows(address, query, isQuiet)
  if (rows.length >= total) return rows
  const whole = { ...query, pageNo: 1, pageSize: Number(total) }
  const all = await findRows(address, whole, true).catch(nothingIfRefused)
  return all && all.rows.length > rows.length ? all.rows : rows
}

export interface PagedListOptions<Data> {
  /** Starting values of the paging state. */
  page?: Partial<PageQuery>
  /** A fixed condition, joined to the one that the user chooses. */
  filter?: Record<string, unknown>
  /** Called on each restart with the answer's data: the rows and the sums that came with them. */
  pageCall?: (data: Data) => void
  /** Ignores a restart while another one loads. */
  queryLoadingGuard?: boolean
  /** The list takes its conditions beside the page's number and size, each under its own name, and no empty ones. */
  flat?: boolean
  /** What a flat list calls the page's number and size. */
  pageNames?: [number: string, size: string]
  /** A full page of a flat list may have a next one, whatever number of rows the answer names. */
  fullHasNext?: boolean
  /** There is no next page once the list holds as many rows as the answer names. */
  endsAtTotal?: boolean
  /** An answer that is a plain list holds all rows. */
  plainIsWhole?: boolean
}

interface ListState<Row, Sums> {
  /** Until the first load has ended. */
  loading: boolean
  filter: Record<string, unknown>
  total: number | undefined
  rows: Row[]
  /** The list's address. Nothing is loaded while it is empty. */
  action: ListAddress<Row>
  /** All that came with the first rows, or with a page alone: the sums beside them. */
  mixinData: Partial<Rows<Row, Sums>>
  /** The last load failed, which isn't the same as "no more rows". */
  failed: boolean
  /** A restart is under way, where `queryLoadingGuard` keeps others off. */
  queryLoading: boolean
}

export interface PagedListMixin<Row, Sums = unknown> extends ToRefs<ListState<Row, Sums>> {
  page: PageQuery
  /** Loads the next page behind the others or, with its number, one page in their place: 1 starts anew. */
  getList(alone?: number): Promise<void> | undefined
  /** The same for a list that is asked for by GET. */
  getInfoList(alone?: number): Promise<void> | undefined
  searchFilter(change: {
    filter?: PageQuery['filter']
    op?: PageQuery['op']
    sort?: { order: string; sort: string }
  }): void
  /** Starts anew with one condition more, or without it when there is no value. The others stay. */
  filterBy(field: string, value?: unknown, op?: Comparison): void
  /** Starts anew with the records of these days, or with all. */
  filterByDays(days?: [first: string, last: string], field?: string): void
  /** Starts anew with free text, or without any. */
  search(text: string): void
  /** The next page, or once more the one that failed. */
  loadMore(): void
  /** All that `<list-end v-bind="end" />` shows below the rows: more to come, no more, nothing at all, a failure. */
  end: ComputedRef<ListEnd>
}

export interface ListEnd {
  page: { more: string; pageNo?: number }
  rows: unknown[]
  failed: boolean
  /** Why the back end refuses it: trying again may be of no use. */
  reason?: string
  /** Only what the user has searched or filtered for is listed. */
  narrowed?: boolean
  onMore: () => unknown
}

export function usePagedList<Row, Sums>(
  address: ListAddress<Row, Sums>,
  options: PagedListOptions<Rows<Row, Sums>> = {},
): PagedListMixin<Row, Sums> {
  const page = reactive<PageQuery>({
    ...firstRows(),
    more: 'loadmore',
    ...options.page,
  })
  const state = reactive({
    loading: true,
    filter: options.filter ?? {},
    total: 0,
    rows: [],
    action: address,
    mixinData: {},
    failed: false,
    queryLoading: false,
  }) as ListState<Row, Sums>
  const reason = ref('')
  let latest = 0
  /** What the rows that stand there were asked by, and how many were asked for. */
  let shown = { question: '', size: 0 }
  /** Asks once more for what was asked for last. */
  let again: () => unknown
  const recovered = useRecovery(
    () => state.failed && page.more !== 'loading',
    () => again(),
  )

  function load(ask: (query: object) => Promise<Answer<any>>, alone?: number) {
    // Further pages only follow a first one.
    if (!state.action || (!alone && (!latest || page.more !== 'loadmore'))) return
    if (options.queryLoadingGuard && alone) {
      if (state.queryLoading) return
      state.queryLoading = true
    }
    page.more = 'loading'
    const before = page.pageNo
    page.pageNo = alone ?? before + 1
    again = () => {
      if (!alone) Object.assign(page, { pageNo: before, more: 'loadmore' })
      return load(ask, alone)
    }
    return run(ask, alone, ++latest)
  }

  async function run(ask: (query: object) => Promise<Answer<any>>, alone: number | undefined, number: number) {
    const isOvertaken = () => number !== latest
    const isAlone = !!alone
    const isRestart = alone === 1
    const query = { ...page, filter: { ...state.filter, ...page.filter } }
    const question = JSON.stringify([state.action, { ...query, pageNo: 0, pageSize: 0, more: '' }])
    const isSame = question === shown.question
    // Whoever comes back to a long list finds all of it, and his place in it.
    if (isRestart && isSame && state.rows.length) query.pageSize = Math.max(page.pageSize, shown.size)
    const pages = query.pageSize / page.pageSize
    try {
      const answer = await ask(options.flat ? flatQuery(query, options.pageNames) : query)
      // The answer to an earlier question.
      if (isOvertaken()) return
      const data = answer.data ?? {}
      const rows = rowsIn<Row & object>(data)
      // With further pages the sums may be missing, or 0.
      if (isAlone) state.mixinData = data
      // Newer records may have pushed some of the page before onto this one.
      state.rows = isAlone ? rows : [...state.rows, ...without(rows, state.rows as object[])]
      if (state.failed) recovered()
      state.failed = false
      // Less may have come than was asked for: the next page then follows the last full one. Without a total, only an
      // answer that ends within a page is surely the last.
      const isLast = data.total === undefined ? rows.length % page.pageSize > 0 : rows.length >= data.total
      if (pages > 1) page.pageNo = isLast ? pages : Math.floor(rows.length / page.pageSize) || 1
      shown = { question, size: page.pageSize * (isAlone && !isRestart ? 1 : page.pageNo) }
      if (isAlone) options.pageCall?.(data)
      state.total = data.total
      const isFull = rows.length >= page.pageSize * (isRestart ? page.pageNo : 1)
      page.more = hasNext(data, rows.length, isFull) ? 'loadmore' : 'nomore'
    } catch (error) {
      if (isOvertaken()) return
      page.more = 'nomore'
      state.failed = true
      reason.value = reasonOf(error)
      if (isAlone && !isSame) {
        Object.assign(state, { rows: [], total: undefined, mixinData: {} })
        shown = { question, size: 0 }
      }
      // The rows that are still there hide the sign of the failure below them.
      if (isAlone && state.rows.length && error instanceof ApiFailure) {
        tellFailure(error, t('salary.Failed-to-retrieve-data'))
      } else tellReason(error)
      if (error instanceof Error) console.error(error)
    } finally {
      if (!isOvertaken()) setTimeout(() => (state.loading = false), 100)
      if (isAlone) state.queryLoading = false
    }
  }

  /** Whether another page follows the answer that has just been taken. */
  function hasNext(data: { total?: number }, count: number, isFull: boolean) {
    if (options.plainIsWhole && Array.isArray(data)) return false
    const endsAtTotal = options.endsAtTotal || (options.flat && !options.fullHasNext)
    if (endsAtTotal && data.total !== undefined) return count > 0 && state.rows.length < data.total
    return isFull || data.total! >= page.pageNo * page.pageSize
  }

  const getList = (alone?: number) => load((query) => post(state.action, query), alone)
  const getInfoList = (alone?: number) => load((query) => get(state.action, query), alone)

  function next(alone?: number) {
    if (page.type === 'post') void getList(alone)
    if (page.type === 'get') void getInfoList(alone)
  }
  onReachBottom(() => page.more === 'loadmore' && next())
  // What has failed may succeed now, after a new login for instance, unless the page itself has begun anew.
  onPageShow(() => queueMicrotask(() => state.failed && loadMore()))

  function filterBy(field: string, value?: unknown, op?: Comparison) {
    const { [field]: _value, ...filter } = page.filter
    const { [field]: _op, ...ops } = page.op
    const isAsked = value !== undefined
    page.filter = isAsked ? { ...filter, [field]: value } : filter
    page.op = isAsked && op ? { ...ops, [field]: op } : ops
    next(1)
  }

  function loadMore() {
    if (page.more === 'loading') return
    if (state.failed) void again()
    else next()
  }

  return {
    ...toRefs(state),
    page,
    getList,
    getInfoList,
    searchFilter({ filter, op, sort }) {
      if (filter) page.filter = filter
      if (op) page.op = op
      if (sort) Object.assign(page, sort)
      next(1)
    },
    filterBy,
    filterByDays: (days, field = 'create_time') => filterBy(field, days, 'DATE_RANGE'),
    search(text) {
      // A cleared search isn't sent at all.
      page.search = text || undefined
      next(1)
    },
    loadMore,
    end: computed(() => ({
      page,
      rows: state.rows,
      failed: state.failed,
      reason: reason.value,
      narrowed: !!page.search || Object.values(page.filter).some(isGiven),
      onMore: loadMore,
    })),
  }
}

const isGiven = (value: unknown) => value !== undefined && value !== null && value !== ''

function flatQuery({ pageNo, pageSize, filter }: PageQuery, [number, size] = ['pageNo', 'pageSize']) {
  const asked = Object.entries(filter).filter(([, value]) => isGiven(value))
  return { [number]: pageNo, [size]: pageSize, ...Object.fromEntries(asked) }
}
