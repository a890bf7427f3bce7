/** What the back end tells people of their work, and what the company tells them. */
import type { Work } from '@/core/action'
import { everyRow } from '@/core/every-row'
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { firstRows } from '@/core/list-query'
import { findRows, listAt } from '@/core/paged-list'
import { isOn } from '@/core/values'
import type { ImageList } from '@/services/files'

export interface NoticeCategory {
  /** Its key, which is the `name` of its messages. */
  title: string
  /** What people read. */
  title_label: string
  /** How many of its messages the user hasn't read. */
  num?: number | string | null
  image?: ImageList | null
  /** Date and time. */
  create_time?: string | null
}

/** Of a bundle whose number of pieces was changed. */
interface QuantityChange {
  desk_no: string
  gongfei_no: string
  operator: string
  original_quantity: number
  quantity: number
  style_name: string
  process_name: string
  date: string
}

/** Of a work report that was taken back. */
interface CancelledReport {
  desk_no: string
  quantity: number
  process_no: string
  operator: string
  style_name: string
  process_name: string
  staff_name: string
  date: string
}

export interface NoticeMessage {
  id: number
  /** The key of its category. */
  name: string
  title?: string
  content: string | null
  msg_img?: ImageList | null
  un_read: unknown
  /** Only in the categories of events. */
  data?: Partial<QuantityChange & CancelledReport> | null
  create_time: string
}

const PATH = '/garment/msg/info'

export const noticesPage = listAt<NoticeMessage>(`${PATH}/page`)

export async function getNoticeCategories() {
  return (await post<NoticeCategory[] | null>(`${PATH}/center`)).data ?? []
}

export const isUnread = ({ un_read }: Pick<NoticeMessage, 'un_read'>) => isOn(un_read)

/** The latest of all categories, for whoever publishes one: he may do so without seeing any. */
export async function latestNotices(): Promise<NoticeMessage[]> {
  return (await findRows(noticesPage, { ...firstRows(), pageSize: 999 }, true)).rows
}

const marking = (path: string, category: string, ids: Id[]): Work => ({
  send: () => post(`${PATH}/${path}`, ids),
  async arrived() {
    const unread = (await everyRow(noticesPage, { filter: { name: category } })).filter(isUnread)
    return !unread.some(({ id }) => ids.some((marked) => sameId(marked, id)))
  },
  about: ids.join(),
})

/** Marks one message of a category as read, or several. */
export const reading = (category: string, id: Id) => marking('markedRead', category, [id])
export const readingAll = (category: string, ids: Id[]) => marking('markedAllRead', category, ids)
