/** Reports work on a ticket once, also where the answer gets lost on its way. */
import type { Work } from '@/core/action'
import { sameId, type Id } from '@/core/ids'
import { t } from '@/core/translation'
import { hasArrived, reportWork, type WorkReport } from '@/services/orders/reports'
import { getTicket, type Ticket } from '@/services/orders/tickets'
import { useUserStore, type UserInfo } from '@/store/user'

/** The worker's name, as it stands on a report. Of others than the signed-in user only the number is known here. */
export function nameOfWorker(staff_id: Id, user: UserInfo['user']) {
  return !Number(staff_id) || sameId(staff_id, user?.id) ? user?.realname : undefined
}

/**
 * Gives the work that reports on a ticket as it was `before`. `startAnew` is called when an earlier report turns out to
 * have arrived after the user has changed it.
 */
export function useWorkReport(startAnew: () => void) {
  const store = useUserStore()
  /** The report that was sent last, and the ticket as it was until then. */
  let sent: { report: WorkReport; before: Pick<Ticket, 'record'> } | undefined

  return (before: Pick<Ticket, 'record'>, report: WorkReport): Work => ({
    send() {
      sent = { report, before }
      return reportWork(report)
    },
    async arrived() {
      const { report: earlier, before } = sent!
      const now = await getTicket({ id: earlier.gongfei_id })
      const isArrived = hasArrived(before, now, earlier.processes, nameOfWorker(earlier.staff_id, store.user.user))
      if (!isArrived || isSameWork(earlier, report)) return isArrived
      startAnew()
      return t('scan.earlier-report', { num: earlier.processes[0]!.num })
    },
  })
}

function isSameWork(one: WorkReport, other: WorkReport) {
  const work = ({ gongfei_id, processes }: WorkReport) => JSON.stringify([gongfei_id, processes])
  return work(one) === work(other)
}
