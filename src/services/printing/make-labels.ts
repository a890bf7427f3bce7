/** Draws the labels of tickets. Fetched at the first print: whoever opens the page may only want to look. */
import dayjs from 'dayjs'
import type { FullOrder } from '@/services/orders/orders'
import type { Ticket } from '@/services/orders/tickets'
import type { LabelData, LabelRow } from './label-templates'
import type { LabelImage, Paper, Printer, PrintJob } from './print-job'
import { buildTspl } from './template-labels'
import { tspl, type TicketPrint } from './ticket-labels'
import { sortByColor } from './ticket-print'

/** By their own number. Tickets without one stay as they are. */
function sortByNumber(tickets: (Ticket & { no?: number })[]): Ticket[] {
  return [...tickets].sort((one, other) => Number(one.no) - Number(other.no) || 0)
}

/** By size where the colours decide the order, else by bundle. Either is a text that may hold numbers. */
function sortImages(images: LabelImage[], isByColor: boolean): LabelImage[] {
  const textOf = ({ no, dimension }: LabelImage) => (isByColor ? dimension : String(no))
  const options = { numeric: !isByColor, sensitivity: 'base' } as const
  return [...images].sort((one, other) => textOf(one).localeCompare(textOf(other), undefined, options))
}

/** What a template can print of a ticket. What the ticket lacks, its order may have. */
function labelData(ticket: Ticket, { order, parts, remark, pieces, bundles }: TicketPrint): LabelData {
  const record: LabelData = { ...order, ...ticket }
  return {
    'print.company-name': order.company,
    'print.style-name': order.style.name ?? '',
    'print.style-no': order.style.style_no ?? '',
    'print.color': record.color,
    'print.print-date': dayjs().format('YYYY-MM-DD'),
    'print.bed-no': order.desk_no,
    'print.order-no': (ticket as Partial<FullOrder>).order_no || order.order_no,
    'print.B/No': record.bundle_num,
    'print.size': record.dimension,
    'print.units': record.num,
    'print.total-units': pieces,
    'print.total-B/No': bundles,
    'quality.gongfei': record.gongfei_no ?? '',
    'custom.Remarks': remark,
    'print.part': parts.join(''),
  }
}

/** Where labels come from besides a built-in layout, and what decides their order. */
interface LabelSource {
  printer: Printer
  template?: { rows: LabelRow[]; size: Paper }
  /** Given when the tickets of one colour are to come together: in this order. */
  colors?: string[]
  /** Pictures take their time. */
  onProgress?: (drawn: number) => void
}

/** A label for each ticket, as the printer wants it. */
export async function makeLabels(
  tickets: Ticket[],
  print: TicketPrint,
  { printer, template, colors, onProgress }: LabelSource,
): Promise<Pick<PrintJob, 'tspl' | 'imageList'> & { list: Ticket[] }> {
  if (template) {
    const direction = print.settings.isReversed ? '反向' : '正向'
    const paper = { paper: template.size, direction }
    const commands = tickets.map((ticket) => buildTspl(template.rows, labelData(ticket, print), paper))
    return { list: tickets, tspl: commands, imageList: [] }
  }
  if (printer === '佳博') {
    const list = colors ? sortByColor(tickets, colors) : sortByNumber(tickets)
    return { list, tspl: list.map((ticket) => tspl(ticket, print)), imageList: [] }
  }
  const { drawTickets } = await import('./ticket-pictures')
  const images = await drawTickets(tickets, print, onProgress)
  return { list: tickets, tspl: [], imageList: sortImages(images, !!colors) }
}
