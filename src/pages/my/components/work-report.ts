/** Reports work on a ticket once, also where the answer gets lost on its way. */
import { act } from '@/core/action'
import { sameId } from '@/core/ids'
import { getTicket, hasArrived, reportWork, type Ticket, type WorkReport } from '@/services/orders/tickets'
import { useUserStore } from '@/store/user'

export function useWorkReport() {
  const store = useUserStore()
  /** The report that was sent last, and the ticket as it was until then. */
  let sent: { report: WorkReport; before: Pick<Ticket, 'record'> } | undefined

  return (before: Pick<Ticket, 'record'>, report: WorkReport, back: { delay: number; pages?: number }) =>
    act(
      () => {
        sent = { report, before }
        return reportWork(report)
      },
      {
        back,
        arrived: async () => {
          const { report, before } = sent!
          const now = await getTicket({ id: report.gongfei_id })
          return hasArrived(before, now, report.processes, nameOf(report.staff_id))
        },
      },
    )

  /** Of others than the signed-in user only the number is known here. */
  function nameOf(staff_id: WorkReport['staff_id']) {
    const { user } = store.user
    return !Number(staff_id) || sameId(staff_id, user?.id) ? user?.realname : undefined
  }
}
