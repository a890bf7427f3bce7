/** Lists that load page by page: on a restart from the first page, then further ones as the user reaches the end. */
import { reactive, toRefs, type ToRefs } from 'vue'
import { onReachBottom } from '@/screen/page'
import { get, post, type Answer } from './http'

/** The paging state, which is also the body of every request. */
export interface PageQuery {
  pageNo: number
  pageSize: number
  more: 'loadmore' | 'loading' | 'nomore'
  /** Field name to wanted value; a linked record's field is written `style__name`. */
  filter: Record<string, unknown>
  /** Field name to comparison: "EQ", "LIKE", "IN", "DATE_RANGE", "JSON_NUM_EQ" or "SYMMETRY". */
  op: Record<string, string>
  search?: string
  /** How to ask; anything else switches the automatic next page off. */
  type: 'post' | 'get' | 'none'
  /** Sort directions and fields, paired by position. */
  order?: string
  sort?: string
  [more: string]: unknown
}

export interface PagedListOptions<Data> {
  /** The list's address. Nothing is loaded while it is empty. */
  action?: string
  /** Starting values of the paging state. */
  page?: Partial<PageQuery>
  /** A fixed condition, joined to the one that the user chooses. */
  filter?: Record<string, unknown>
  /** Called on each restart with the answer's data: the rows and the sums that came with them. */
  pageCall?: (data: Data) => void
  /** Ignores a restart while another one loads. */
  queryLoadingGuard?: boolean
}

interface ListState<Row> {
  loading: boolean
  filter: Record<string, unknown>
  total: number | undefined
  rows: Row[]
  action: string
  mixinData: Record<string, any>
  /** The last load failed, which isn't the same as "no more rows". */
  failed: boolean
  queryLoading: boolean
}

export interface PagedListMixin<Row> extends ToRefs<ListState<Row>> {
  page: PageQuery
  /** Loads the next page behind the others or, with its number, one page in their place: 1 starts anew. */
  getList(alone?: number): Promise<void> | undefined
  getInfoList(alone?: number): Promise<void> | undefined
  searchFilter(change: {
    filter?: PageQuery['filter']
    op?: PageQuery['op']
    sort?: { order: string; sort: string }
  }): void
  /** Starts anew with free text, or without any. */
  search(text: string): void
  /** The next page, or once more the one that failed. */
  loadMore(): void
}

export function usePagedList<Row = any, Data = any>(options: PagedListOptions<Data> = {}): PagedListMixin<Row> {
  const page = reactive<PageQuery>({
    pageNo: 1,
    pageSize: 10,
    more: 'loadmore',
    filter: {},
    op: {},
    search: '',
    type: 'post',
    ...options.page,
  })
  const state = reactive({
    loading: true,
    filter: options.filter ?? {},
    total: 0,
    rows: [],
    action: options.action ?? '',
    mixinData: {},
    failed: false,
    queryLoading: false,
  }) as ListState<Row>
  let latest = 0

  function load(ask: (query: object) => Promise<Answer<any>>, alone?: number) {
    if (!state.action || (!alone && page.more !== 'loadmore')) return
    if (options.queryLoadingGuard && alone) {
      if (state.queryLoading) return
      state.queryLoading = true
    }
    page.more = 'loading'
    page.pageNo = alone ?? page.pageNo + 1
    return run(ask, !!alone, ++latest)
  }

  async function run(ask: (query: object) => Promise<Answer<any>>, isAlone: boolean, number: number) {
    const isOvertaken = () => number !== latest
    try {
      const { data } = await ask({ ...page, filter: { ...state.filter, ...page.filter } })
      // The answer to an earlier question.
      if (isOvertaken()) return
      const rows: Row[] = Array.isArray(data) ? data : (data?.rows ?? data?.records ?? [])
      state.mixinData = data ?? {}
      state.rows = isAlone ? rows : [...state.rows, ...rows]
      state.failed = false
      if (isAlone) options.pageCall?.(data)
      state.total = data.total
      const isMore = data.total >= page.pageNo * page.pageSize || rows.length >= page.pageSize
      page.more = isMore ? 'loadmore' : 'nomore'
    } catch (error) {
      if (isOvertaken()) return
      page.more = 'nomore'
      state.failed = true
      if (error instanceof Error) console.error(error)
    } finally {
      if (!isOvertaken()) setTimeout(() => (state.loading = false), 100)
      if (isAlone) state.queryLoading = false
    }
  }

  const getList = (alone?: number) => load((query) => post(state.action, query), alone)
  const getInfoList = (alone?: number) => load((query) => get(state.action, query), alone)

  function next(alone?: number) {
    if (page.type === 'post') void getList(alone)
    if (page.type === 'get') void getInfoList(alone)
  }
  onReachBottom(() => next())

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
    search(text) {
      page.search = text || undefined
      next(1)
    },
    loadMore() {
      if (state.failed) {
        page.pageNo--
        page.more = 'loadmore'
      }
      next(page.pageNo ? undefined : 1)
    },
  }
}
