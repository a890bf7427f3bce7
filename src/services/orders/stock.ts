/** The stock of finished garments, by style, colour and size, and what goes into it and out of it. */
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { Style } from '@/services/styles/styles'
import type { Ticket } from './tickets'

export interface StockedStyle extends Pick<
  Style,
  'id' | 'name' | 'style_no' | 'style_img' | 'colors' | 'dimensions' | 'create_time'
> {
  /** Pieces in stock. */
  stock: number
}

/** What the list of styles comes to. */
export interface StockSums {
  /** Pieces produced. */
  product_num: number
  /** Pieces in stock of the styles that were asked for. */
  stock_num: number
  /** Pieces in stock of all styles. */
  stock_total: number
}

export interface StyleTickets extends Pick<Style, 'name' | 'style_no' | 'style_img'> {
  gongfeis: Pick<Ticket, 'color' | 'dimension' | 'num' | 'finish_num'>[]
}

export type Direction = 'in' | 'out'

export interface StockMovement {
  /** As typed: the back end judges it. */
  num: string
  style_id: number
  color: string
  dimension: string
}

/** A movement as the back end keeps it. */
export interface StockRecord {
  id: number
  style: { name: string } | null
  style_id: number
  num: number
  /** Who booked it. */
  staff: { realname: string } | null
  create_time: string
}

export const stockPage = listAt<StockedStyle, StockSums>('/garment/stock/info/page')
export const recordsPage = (direction: Direction) => listAt<StockRecord>(`/garment/stock/${direction}stock/page`)

export async function moveStock(direction: Direction, movement: StockMovement) {
  const { data } = await post<string>(`/garment/stock/info/${direction}`, movement)
  return { msg: data, data }
}

export async function getStyleTickets(id: Id) {
  return (await get<StyleTickets>('/garment/stock/info/get', { id })).data
}

/** The pieces that were cut or finished, and how many these are in all. */
export function countPieces(tickets: StyleTickets['gongfeis'], field: 'num' | 'finish_num') {
  const pieces = tickets.map((ticket) => ({ ...ticket, num: Number(ticket[field]) || 0 }))
  return { pieces, total: pieces.reduce((sum, { num }) => sum + num, 0) }
}
