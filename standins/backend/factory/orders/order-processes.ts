/** The processes of a style as its cutting orders and their tickets have them: by value, so that each can change. */
import type { ProcessRow } from '../../../../src/services/styles/styles'
import type { TicketProcess } from '../../../../src/services/orders/tickets'

const isBySize = ({ type }: ProcessRow) => Number(type) === 1

/** Orders tell by `many` whether a process is priced by size. */
export function processesForOrder(rows: ProcessRow[]): ProcessRow[] {
  return rows.map((row) => ({ ...row, many: isBySize(row) }))
}

/** A ticket's processes, each at the price for its size, with the work that was reported so far. */
export function processesForTicket(rows: ProcessRow[], size: string, before: TicketProcess[] = []): TicketProcess[] {
  return rows.map((row) => {
    const { finish_num = 0, finish_remark = '' } = before.find(({ name }) => name === row.name) ?? {}
    return { ...row, price: priceFor(row, size), finish_num, finish_remark }
  })
}

function priceFor(row: ProcessRow, size: string) {
  const own = isBySize(row) && row.size_price?.find(({ sizes }) => sizes.includes(size))
  return (own && own.price) || row.price
}
