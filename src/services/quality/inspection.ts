/** What an inspector sees of a bundle's processes, and what goes on to the form for the faults of one of them. */
import type { Id } from '@/core/ids'
import { shortName, type ScannedTicket, type TicketProcess } from '@/services/orders/tickets'

export interface QcProcessRow extends TicketProcess {
  /** Whether the process is complete for the whole bundle. More may be reported, where its quantity was corrected. */
  whether: boolean
  /** Pieces in the bundle. */
  maxNum: number
  gongfei_id: Id
}

const LONGEST_NAME = 8

export function processesToInspect({ id, num, record }: Pick<ScannedTicket, 'id' | 'num' | 'record'>): QcProcessRow[] {
  return (record ?? []).map((process) => ({
    ...process,
    whether: Number(process.finish_num) >= Number(num),
    finish_remark: process.finish_remark?.split('\n')[0],
    maxNum: num,
    name: shortName(process.name, LONGEST_NAME),
    gongfei_id: id,
  }))
}
