/** The labels of bundle tickets as pictures, for printers that take no commands. All lengths are pixels. */
import { qrCode } from '@/core/qr-code'
import type { Ticket } from '@/services/orders/tickets'
import { Bill, type DrawingItem } from './label-canvas'
import { nameOfDirection, type LabelImage, type Paper } from './print-job'
import { textsOf, type Text, type TicketPrint } from './ticket-labels'

/** The page can show how far it is after so many labels. */
const BATCH = 5

/** One canvas at a time: a phone has no room for those of a whole order. */
export async function drawTickets(tickets: Ticket[], print: TicketPrint, onProgress?: (drawn: number) => void) {
  const images: LabelImage[] = []
  for (const ticket of tickets) {
    images.push(await drawTicket(ticket, print))
    if (images.length % BATCH) continue
    onProgress?.(images.length)
    await new Promise((shown) => setTimeout(shown))
  }
  return images
}

/** The picture of one ticket. */
async function drawTicket(ticket: Ticket, print: TicketPrint): Promise<LabelImage> {
  const { isReversed, offset } = print.settings
  const [width, height] = print.paper.split('*') as [string, string]
  const drawing = await new Bill().draw(itemsOf(ticket, print), isReversed)
  return {
    src: drawing.src,
    width,
    height,
    no: ticket.bundle_num,
    dimension: ticket.dimension,
    domWidth: drawing.width,
    domHeight: drawing.height,
    gap: offset,
    direction: nameOfDirection(isReversed),
  }
}

/** White around a code, in which no text stands. */
const EDGE = 4

interface Frame {
  font: number
  /** Above each line. */
  gap: number
  /** Width of the code with its edge. */
  code?: number
  /** How far the code goes up beside the lines above. */
  up?: number
}

const frames: Record<Paper, Record<'one' | 'two' | 'others', Frame>> = {
  '40*60': {
    one: { font: 23, gap: 1, code: 120 },
    two: { font: 23, gap: 0, code: 120, up: 90 },
    others: { font: 27, gap: 0 },
  },
  '40*80': {
    one: { font: 29, gap: 1, code: 180 },
    two: { font: 32, gap: 10, code: 140, up: 90 },
    others: { font: 35, gap: 8 },
  },
  '76*130': {
    one: { font: 25, gap: 6, code: 180 },
    two: { font: 26, gap: 16, code: 140, up: 80 },
    others: { font: 35, gap: 16 },
  },
}

function itemsOf(ticket: Ticket, print: TicketPrint): DrawingItem[] {
  const { paper, style } = print
  const group = style === 'one' || style === 'two' ? style : 'others'
  const { font, gap, code = 0, up = 0 } = frames[paper][group]
  const texts = textsOf(ticket, print)

  const look = { font, color: '#000', y: gap }
  const line = (name: Text, more = {}) => ({ ...look, type: 'text' as const, text: texts[name], ...more })
  const lines = (...names: Text[]) => names.map((name) => line(name))
  const halves = (left: Text, right: Text, more = {}) => {
    return { ...look, type: 'halfText' as const, text: [texts[left], texts[right]] as [string, string], ...more }
  }
  const picture = (y: number): DrawingItem[] => {
    const size = code - 2 * EDGE
    const text = qrCode(ticket.gongfei_no, { version: 4, level: 'M', size })
    return [
      { type: 'image', text, x: 1 + EDGE, y: y + EDGE, width: size, height: size },
      { type: 'h', y: EDGE },
    ]
  }

  switch (group) {
    case 'one': {
      const isSmall = paper === '40*60'
      return [
        line('company', { y: 10 }),
        ...lines('style', 'styleNo', 'color'),
        ...(isSmall ? [] : lines('date')),
        halves('bed', 'bundle'),
        halves('size', 'units'),
        ...picture(3),
        line('ticket', { y: 3 }),
        line('remark'),
        ...(isSmall ? [] : [halves('pieces', 'bundles', { y: 0 })]),
        { type: 'h', y: 10 },
      ]
    }
    case 'two': {
      const beside = { font: 26, y: 20, x: code + 10 }
      return [
        line('company', { y: 6 }),
        ...lines('bed', 'style', 'styleNo', 'color', 'bundle'),
        line('size', beside),
        line('units', beside),
        ...picture(-up),
        ...lines('ticket', 'remark'),
        halves('pieces', 'bundles'),
        { type: 'h', y: 5 },
      ]
    }
    default:
      return [
        line('company', { y: 10 }),
        ...lines('bed', 'style', 'styleNo', 'color', 'date', 'bundle', 'size', 'units', 'ticket', 'remark'),
        halves('pieces', 'bundles'),
      ]
  }
}
