import { shallowReactive } from 'vue'
import { tellReason } from '@/core/action'
import { post, type Rows } from '@/core/http'
import { toast } from '@/core/navigation'
import type { ListAddress } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { without } from '@/core/selection'
import { t } from '@/core/translation'

/** Asks for one page of what a search finds, or of everything when its text is empty. */
export type FindRows<Row> = (search: string, page: { pageNo: number; pageSize: number }) => Promise<Rows<Row>>

/** Some lists answer with their rows alone: then a full page may have a next one. */
function findAt<Row>(address: ListAddress<Row>): FindRows<Row> {
  return async (search, page) => {
    const { data } = await post<Listed<Row>>(address, { ...page, filter: {}, op: {}, search })
    const rows = rowsIn(data)
    return { rows, total: data?.total ?? (rows.length < page.pageSize ? 0 : Infinity) }
  }
}

/** The rows of a list outside of the page's own scrolling, found page by page. One request at a time. */
export function useFoundRows<Row extends object>() {
  const list = shallowReactive({ rows: [] as Row[], isMore: false, loading: false, failed: false })
  let wanted = { find: findAt<Row>(''), search: '', pageSize: 0, pageNo: 1 }

  async function loadMore() {
    if (list.loading) return
    const asked = wanted
    const { search, pageNo, pageSize } = asked
    Object.assign(list, { loading: true, failed: false })
    const answer = await asked.find(search, { pageNo, pageSize }).catch(tellReason)
    list.loading = false
    // The user has searched for something else meanwhile.
    if (asked !== wanted) return loadMore()
    if (answer) {
      // Newer records may have pushed some of the page before onto this one.
      const rows = [...list.rows, ...without(answer.rows, list.rows)]
      Object.assign(list, { rows, isMore: !!answer.rows.length && rows.length < answer.total })
      asked.pageNo++
    } else {
      list.failed = true
      toast(t('salary.Failed-to-retrieve-data'))
    }
  }

  /** Starts anew from the first page. */
  function restart(source: ListAddress<Row> | FindRows<Row>, pageSize: number, search = '') {
    const find = typeof source === 'string' ? findAt(source) : (source as FindRows<Row>)
    wanted = { find, search, pageSize, pageNo: 1 }
    Object.assign(list, { rows: [], isMore: false })
    return loadMore()
  }

  return {
    list,
    loadMore,
    restart,
    /** Whether the rows belong to this text already. */
    isFound: (search: string) => search === wanted.search && !list.failed,
  }
}
