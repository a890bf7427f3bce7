/** Reports work on a ticket once, also where the answer gets lost on its way. */
import type { Work } from '@/core/action'
import { sameId, type Id } from '@/core/ids'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { hasArrived, reportWork, type WorkReport } from '@/services/orders/reports'
import { getTicket, type Ticket } from '@/services/orders/tickets'
import { useUserStore, type UserInfo } from '@/store/user'

type User = UserInfo['user']

/** The signed-in user goes by his id, or by 0. */
const isUser = (staff_id: Id, user: User) => !Number(staff_id) || sameId(staff_id, user?.id)

/** The worker's name, as it stands on a report. Of others than the signed-in user only the number is known here. */
export const nameOfWorker = (staff_id: Id, user: User) => (isUser(staff_id, user) ? user?.realname : undefined)

/** By what all pages know that a process of a ticket is reported for somebody. */
export const reportOf = (gongfei_id: Id, no: Id, staff_id: Id, user: User) =>
  `report ${gongfei_id} ${no} for ${isUser(staff_id, user) ? 0 : staff_id}`

/**
 * Gives the work that reports on a ticket as it was `before`. Where nobody can tell whether an earlier report has
 * arrived, `load` shows what is left now; where it has, but the user has changed it since, `startAnew` drops his changes.
 */
export function useWorkReport(load: () => Promise<unknown>, startAnew: () => void) {
  const store = useUserStore()
  /** The report that was sent last, and the ticket as it was until then. */
  let sent: { report: WorkReport; before: Pick<Ticket, 'record'> } | undefined

  return (before: Pick<Ticket, 'record'>, report: WorkReport): Work => ({
    send: sendingOnce(
      report.processes.map(({ index }) => reportOf(report.gongfei_id, index, report.staff_id, store.user.user)),
      () => {
        sent = { report, before }
        return reportWork(report)
      },
    ),
    async arrived() {
      const { report: earlier, before } = sent!
      const now = await getTicket({ id: earlier.gongfei_id })
      const isArrived = hasArrived(before, now, earlier.processes, nameOfWorker(earlier.staff_id, store.user.user))
      if (isArrived === false || (isArrived && isSameWork(earlier, report))) return isArrived
      if (isArrived) startAnew()
      await load()
      return isArrived && t('scan.earlier-report', { num: earlier.processes[0]!.num })
    },
  })
}

function isSameWork(one: WorkReport, other: WorkReport) {
  const work = ({ gongfei_id, processes }: WorkReport) => JSON.stringify([gongfei_id, processes])
  return work(one) === work(other)
}
