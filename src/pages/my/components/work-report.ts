/** Reports work on a ticket once, also where the answer gets lost on its way. */
import type { Work } from '@/core/action'
import { refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { sendingOnce, worksElsewhere } from '@/core/sending-once'
import { t } from '@/core/translation'
import { hasArrived, reportedBetween, reportWork, type WorkReport } from '@/services/orders/reports'
import { getTicket, type Ticket } from '@/services/orders/tickets'
import { useUserStore, type UserInfo } from '@/store/user'

type User = UserInfo['user']

/** The signed-in user goes by his id, or by 0. */
const isUser = (staff_id: Id, user: User) => !Number(staff_id) || sameId(staff_id, user?.id)

/** The worker's name, as it stands on a report. Of others than the signed-in user only the number is known here. */
export const nameOfWorker = (staff_id: Id, user: User) => (isUser(staff_id, user) ? user?.realname : undefined)

/**
 * By what all pages know that a process of a ticket is reported for somebody. For the signed-in user that is both his id
 * and 0, since another page may have been given either, and not know yet who he is.
 */
export function reportOf(gongfei_id: Id, no: Id, staff_id: Id, user: User) {
  const workers = isUser(staff_id, user) ? [0, user?.id ?? 0] : [staff_id]
  return workers.map((worker) => `report ${gongfei_id} ${no} for ${worker}`)
}

/** By ticket, or by order, what other pages were doing when it was asked for. */
const underWay = new WeakMap<object, string[]>()

/** Notes what other pages are doing while a ticket, or an order with its tickets, is read: that may not be in it yet. */
export async function notingWork<Tickets extends object | null | undefined>(reading: Promise<Tickets>) {
  const works = worksElsewhere()
  const tickets = await reading
  if (tickets) underWay.set(tickets, works)
  return tickets
}

/** Whether any of these works may have been done since, without a trace in what was read. */
export const mayLack = (tickets: object, works: string[]) => underWay.get(tickets)?.some((work) => works.includes(work))

/**
 * Gives the work that reports on a ticket as it was `before`. Where nobody can tell whether an earlier report has
 * arrived, `load` shows what is left now. Where one has that the user doesn't know of, or has changed since, `startAnew`
 * drops his choice.
 */
export function useWorkReport(load: () => Promise<unknown>, startAnew: () => void) {
  const store = useUserStore()
  /** The report that was sent last, the ticket as it was until then, and whether the latest look found nothing. */
  let sent: { report: WorkReport; before: Pick<Ticket, 'record'>; wasMissing?: boolean } | undefined

  return (before: Pick<Ticket, 'record'>, report: WorkReport): Work => {
    const { gongfei_id, staff_id, processes } = report
    const works = processes.flatMap(({ index }) => reportOf(gongfei_id, index, staff_id, store.user.user))

    async function look(isSure: boolean) {
      sent = undefined
      if (!isSure && !mayLack(before, works)) return
      const now = await getTicket({ id: gongfei_id, staff_id })
      const num = Math.max(...processes.map(({ index }) => reportedBetween(before, now, index)))
      if (num <= 0) return
      // Nobody can tell whose work it was: another tap alone must not report the same again.
      await load()
      startAnew()
      throw refused(t('scan.earlier-report', { num }))
    }

    return {
      about: 'report',
      send: sendingOnce(
        works,
        () => {
          sent = { report, before }
          return reportWork(report)
        },
        look,
      ),
      async arrived() {
        // Nothing was sent if the look before it got no answer.
        if (!sent) return false
        const reported = sent
        const { report: earlier, before, wasMissing } = reported
        const now = await getTicket({ id: earlier.gongfei_id })
        const isArrived = hasArrived(before, now, earlier.processes, nameOfWorker(earlier.staff_id, store.user.user))
        reported.wasMissing = isArrived === false
        if (isArrived === false || (isArrived && isSameWork(earlier, report))) return isArrived
        await load()
        // Where nobody can tell whose work it is, the user knows of it only if an earlier look has shown it.
        if (!isArrived && !wasMissing) return undefined
        startAnew()
        return t('scan.earlier-report', { num: earlier.processes[0]!.num })
      },
    }
  }
}

function isSameWork(one: WorkReport, other: WorkReport) {
  const work = ({ gongfei_id, processes }: WorkReport) => JSON.stringify([gongfei_id, processes])
  return work(one) === work(other)
}
