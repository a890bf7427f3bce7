/** Links that lead people outside to an order. */
import { randomUUID } from 'node:crypto'
import dayjs from 'dayjs'
import type { ShareLink } from '../../../../src/services/orders/share-links'
import { Table } from '../../table'
import { daysAgo } from '../dates'

interface StoredLink extends ShareLink {
  /** The order behind it. */
  share_source_id: number
}

/** Some orders were shared, the first of them so long ago that its link has expired. */
export const shareLinks = new Table<StoredLink>(() =>
  [41, 42, 43, 44].map((order, at) => ({
    ...newAddress(),
    name: `第${order}床 生产进度`,
    auth_password: at % 2 ? '8866' : '',
    expire_time: dayjs()
      .add(7 * at - 3, 'day')
      .format('YYYY-MM-DD 23:59:59'),
    create_time: daysAgo(30 - 7 * at),
    share_tag: '裁床单',
    share_source_id: order,
  })),
)

/** A code that nobody can guess, and where it leads. */
export function newAddress() {
  const code = randomUUID().slice(0, 8)
  return {
    code,
    link: `pages/share/order?code=${code}`,
    wei_xin_user_name: 'gh_000000000000',
    wei_xin_app_id: 'wx0000000000000000',
  }
}
