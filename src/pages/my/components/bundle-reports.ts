/**
 * The bundles of an order, and one process that is reported on many of them at once: on each only once, also where
 * answers get lost on their way.
 */
import { ref, shallowRef, watch } from 'vue'
import { lookLate } from '@/core/action'
import { handOver } from '@/core/hand-over'
import { ApiFailure, isUnanswered } from '@/core/http'
import type { Id } from '@/core/ids'
import { useRecord } from '@/core/record'
import { among, without } from '@/core/selection'
import { isUnderWay, sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { confirm } from '@/screen'
import { getOrder } from '@/services/orders/orders'
import { hasArrived, reportedBetween, reportWork } from '@/services/orders/reports'
import { bundlesToReport, type Ticket } from '@/services/orders/tickets'
import { useUser } from '@/store/user'
import { mayLack, nameOfWorker, notingWork, reportOf } from './work-report'

/** A bundle, and what has become of the report on it. */
export interface Outcome extends Ticket {
  state: 'done' | 'refused' | 'unclear'
  /** Why it isn't done. */
  msg: string
}

/** What is known by now of earlier reports on bundles. */
interface News {
  bundles: Ticket[]
  msg: string
}

export function useBundleReports(id: Id, no: Id, staff_id: Id) {
  const { user } = useUser()
  const { record: detail, end, load } = useRecord(() => notingWork(getOrder(id)))

  /** Every bundle of the order, `num` being what is left of the process. */
  const bundles = shallowRef<Ticket[]>([])
  watch(detail, (order) => (bundles.value = bundlesToReport(order?.gongfeis ?? [], no)))

  /** As the order was loaded last. Somebody may have deleted it since. */
  const ticketsById = () => new Map(detail.value?.gongfeis.map((ticket) => [ticket.id, ticket]))
  type Tickets = ReturnType<typeof ticketsById>

  const isReporting = ref(false)
  /** Reports without an answer that weren't found, and the bundles as they were before. */
  let lost: { at: number; bundles: Ticket[]; before: Tickets; isSlow: boolean; found?: () => void } | undefined
  /** Those of them that a slow back end may still book: only the user can decide to report them again. */
  let doubted: Ticket[] = []

  /**
   * Reports all that is left of these bundles. Where there is news of earlier reports, it gives only that and sends
   * nothing, as where the user doesn't want to, or how things stand can't be read.
   */
  async function report(taken: Ticket[]): Promise<Outcome[] | News | undefined> {
    const works = taken.flatMap((bundle) => reportOf(bundle.id, no, staff_id, user.value.user))
    const isDoubtful = !lost && (isUnderWay(works) || taken.some(among(doubted)))
    if (isDoubtful && !(await confirm(t('app.send-again')))) return
    isReporting.value = true
    try {
      // What has got lost may still arrive: before anything else is sent, a tap only looks for it.
      if (lost) return await findLost(lost)
      if (isDoubtful || mayLack(detail.value!, works)) {
        const before = ticketsById()
        if (!(await load())) return
        const news = newsSince(before, taken)
        if (news) return news
      }
      return await send(taken, works)
    } finally {
      isReporting.value = false
    }
  }

  async function findLost({ at, bundles, before, isSlow, found }: NonNullable<typeof lost>): Promise<News | undefined> {
    if (!(await lookLate(at, load))) return
    lost = undefined
    const each = bundles.map((bundle) => isFound(bundle, before))
    const areFound = each.includes(false) ? false : each.every(Boolean) || undefined
    if (areFound) found?.()
    else if (isSlow) doubted = [...doubted, ...bundles.filter((_, at) => !each[at])]
    return { bundles, msg: wordsFor(areFound, isSlow) }
  }

  function newsSince(before: Tickets, taken: Ticket[]): News | undefined {
    const now = ticketsById()
    const added = ({ id }: Ticket) => reportedBetween(before.get(id), now.get(id), no)
    const bundles = taken.filter((bundle) => added(bundle) > 0)
    const num = bundles.reduce((sum, bundle) => sum + added(bundle), 0)
    return num ? { bundles, msg: t('scan.earlier-report', { num }) } : undefined
  }

  async function send(taken: Ticket[], works: string[]): Promise<Outcome[]> {
    handOver('work_reported', '1')
    const wasDoubted = taken.some(among(doubted))
    doubted = without(doubted, taken)
    let failures: (ApiFailure | undefined)[] = []
    const request = sendingOnce(works, async () => {
      failures = await Promise.all(taken.map((bundle, at) => reportOne(bundle, !at)))
      const unanswered = failures.find(isUnanswered)
      if (unanswered) throw unanswered
      return { msg: '', data: undefined }
    })
    await request(true).catch((failure) => {
      if (!isUnanswered(failure)) throw failure
    })

    const before = ticketsById()
    const isDone = among(taken.filter((_, at) => !failures[at]))
    bundles.value = bundles.value.map((bundle) => (isDone(bundle) ? { ...bundle, num: 0 } : bundle))
    const lostAt = Date.now()
    // Shows what is left of all bundles, and what has arrived without an answer.
    const isRead = failures.some(Boolean) && (await load())
    const outcomes = taken.map((bundle, at): Outcome => {
      const failure = failures[at]
      if (!failure) return { ...bundle, state: 'done', msg: '' }
      if (failure.code) return { ...bundle, state: 'refused', msg: failure.msg }
      if (!isRead) return { ...bundle, state: 'unclear', msg: t('app.no-answer') }
      const isArrived = isFound(bundle, before)
      return { ...bundle, state: isArrived ? 'done' : 'unclear', msg: wordsFor(isArrived, failure.isSlow) }
    })
    const unclear = outcomes.filter(({ state }) => state === 'unclear')
    const isSlow = wasDoubted || failures.some((failure) => failure?.isSlow)
    if (unclear.length) lost = { at: lostAt, bundles: unclear, before, isSlow, found: request.found }
    else request.found?.()
    return outcomes
  }

  /** Resolves to why it has failed. The first bundle gets a second try when it was refused. */
  async function reportOne(bundle: Ticket, isTriedAgain: boolean): Promise<ApiFailure | undefined> {
    const { id: gongfei_id, num, remark } = bundle
    try {
      await reportWork({ processes: [{ num, index: no }], remark: remark || '', staff_id, gongfei_id })
    } catch (failure) {
      if (!(failure instanceof ApiFailure)) throw failure
      if (!isTriedAgain || !failure.code) return failure
      console.log(t('selectPrick.first-request-retry'))
      return reportOne(bundle, false)
    }
  }

  function isFound({ id, num }: Ticket, before: Tickets) {
    const worker = nameOfWorker(staff_id, user.value.user)
    return hasArrived(before.get(id), ticketsById().get(id), [{ num, index: no }], worker)
  }

  return { detail, end, bundles, isReporting, report }
}

/** Where nobody can tell, or the back end is only slow, the user has to look himself. */
function wordsFor(isArrived?: boolean, isSlow?: boolean) {
  if (isArrived) return t('app.has-arrived')
  return t(isArrived === false && !isSlow ? 'app.not-sent' : 'app.may-have-arrived')
}
