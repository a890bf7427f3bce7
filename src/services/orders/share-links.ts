/** Links with which people outside the factory see one of its orders: until a certain day, and perhaps with a password. */
import dayjs from 'dayjs'
import { get, post } from '@/core/http'
import { listAt } from '@/core/paged-list'

export interface ShareLink {
  id: number
  code: string
  name: string
  /** Empty when whoever has the link may open it. */
  auth_password?: string
  /** What kind of record is behind it. */
  share_tag: string
  expire_time: string
  create_time: string
  /** The path of the shared page. */
  link: string
  /** The WeChat mini-program that opens the link. */
  wei_xin_user_name: string
  wei_xin_app_id: string
}

/** What the user decides about a link. */
export interface ShareForm {
  name: string
  password: string
  /** The last day on which the link opens. */
  expire_time: string
}

export const shareLinksPage = listAt<ShareLink>('/share/link/page')

const CUTTING_ORDER = '裁床单'

/** The link under which an order can still be seen, if it has one. */
export async function findShareLink(order: number) {
  const query = { shareSourceId: order, shareTag: CUTTING_ORDER }
  const { data } = await get<ShareLink | null>('/share/link/get-by-source', query)
  return data && isShareStillValid(data) ? data : undefined
}

export function isShareStillValid({ expire_time }: Partial<ShareLink>) {
  return dayjs(expire_time || null).isAfter(dayjs())
}

/** What the user finds in the form: what holds for the link or, for a new one, a week without a password. */
export function shareFormOf({
  name = '',
  auth_password,
  expire_time = dayjs().add(7, 'day').format('YYYY-MM-DD'),
}: Partial<ShareLink>): ShareForm {
  return { name, password: auth_password || '', expire_time: expire_time.slice(0, 10) }
}

/** Changes the link with this id or, without one, makes a new link for the order. */
export function saveShareLink(order: number, { expire_time, ...form }: ShareForm, id?: number) {
  return post<ShareLink>(`/share/link/${id ? 'edit' : 'create'}`, {
    ...form,
    id,
    expire_time: `${expire_time} 23:59:59`,
    share_tag: CUTTING_ORDER,
    share_source_id: order,
  })
}

export function deleteShareLink(id: number) {
  return post('/share/link/del', { ids: id })
}
