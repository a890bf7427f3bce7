import { shallowReactive } from 'vue'
import { tellReason } from '@/core/action'
import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { ACTIVE_STAFF, findStaff, staffNamed, type Staff, type StaffQuery } from '@/services/people/staff'

const ACTIVE: StaffQuery = { filter: ACTIVE_STAFF, op: { login_status: 'EQ' } }

/** The company's staff, page by page: the active ones, or everybody with a certain name. One request at a time. */
export function useCompanyStaff() {
  const list = shallowReactive({ rows: [] as Staff[], total: 0, loading: false, failed: false })
  let wanted = { search: '', pageSize: 0, pageNo: 1 }

  async function loadMore() {
    if (list.loading) return
    const asked = wanted
    const { search, pageNo, pageSize } = asked
    Object.assign(list, { loading: true, failed: false })
    const answer = await findStaff({ pageNo, pageSize, ...(search ? staffNamed(search) : ACTIVE) }).catch(tellReason)
    list.loading = false
    // The user has searched for something else meanwhile.
    if (asked !== wanted) return loadMore()
    if (answer) {
      Object.assign(list, { rows: [...list.rows, ...answer.rows], total: answer.total })
      asked.pageNo++
    } else {
      list.failed = true
      toast(t('salary.Failed-to-retrieve-data'))
    }
  }

  /** Starts anew from the first page. */
  function restart(pageSize: number, search = '') {
    wanted = { search, pageSize, pageNo: 1 }
    Object.assign(list, { rows: [], total: 0 })
    return loadMore()
  }

  return { list, loadMore, restart }
}
