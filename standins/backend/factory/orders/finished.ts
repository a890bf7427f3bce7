/** What was done between two days, and which bundles that finished. */
import type { Call } from '../../answers'
import { isOf } from '../people/people'
import { tickets } from './orders'
import { reports, type Report } from './reports'

/** Work that was sent to a workshop moves the sender's ticket as well as the workshop's own. */
export function ticketsMovedBy({ gongfei_id, step_name }: Report) {
  const sewn = tickets.find(gongfei_id)
  const sent = tickets.find(sewn?.origin_gongfei_id)
  const isMoved = sent?.record.some(({ name }) => name === step_name)
  return [sewn, isMoved ? sent : undefined].filter((ticket) => !!ticket)
}

/** Reports between two days that still count, with the tickets of a company that they move. */
export function reportsBetween({ body: { start_time, end_time }, user }: Call) {
  const [from, to] = [start_time, end_time].map((day) =>
    String(day)
      .replace(/-(\d)\b/g, '-0$1')
      .slice(0, 10),
  )
  return reports.rows.flatMap((report) => {
    const day = report.create_time.slice(0, 10)
    const ticket = ticketsMovedBy(report).find((ticket) => isOf(ticket, user.company_id))
    return ticket && report.settle_status && day >= from! && day <= to! ? [{ report, ticket }] : []
  })
}

/** A bundle counts as done on the day of its last process. */
export function finishedBetween(call: Call) {
  return reportsBetween(call).filter(({ report, ticket }) => report.step_name === ticket.record.at(-1)?.name)
}
