/** What inspectors have found on the demo factory's bundles, in every state. */
import type { ImageList } from '../../../../src/services/files'
import { ReworkStatus } from '../../../../src/services/quality/codes'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { tickets } from '../orders/orders'
import { liveReports } from '../orders/reports'
import { FACTORY, staff, type Owned } from '../people/people'
import { garment } from '../pictures'

/** A record as it is stored: ticket, process and people are linked to it by their ids. */
export interface StoredRework extends Owned {
  id: number
  gongfei_id: number
  step_no: number
  rework_num: number
  staff_id: number | null
  quality_id: number
  remark: string
  images: ImageList
  status: ReworkStatus
  create_time: string
}

const { ToRework, ToConfirm, Reworked, Scrapped, Cancelled } = ReworkStatus

/** How it stands, how many days ago it was found, on how many pieces, and what to mend. The oldest comes first. */
const SAMPLES: [ReworkStatus, number, number, string][] = [
  [Reworked, 24.2, 2, '领口不对称，拆开重上'],
  [Scrapped, 21.5, 1, '裁片有破洞，无法修补'],
  [Reworked, 18.4, 4, '下摆宽窄不一'],
  [Cancelled, 15.1, 3, '线头没有剪干净'],
  [Reworked, 12.7, 1, ''],
  [Reworked, 9.3, 5, '袖口起皱，重新压线'],
  [Scrapped, 6.6, 2, '熨烫烫黄'],
  [ToConfirm, 4.5, 3, '侧缝跳针'],
  [Cancelled, 3.8, 1, ''],
  [ToConfirm, 2.6, 2, '左右口袋高低相差超过半公分，请拆下右边口袋，按纸样重新定位，缝好后两边一起压烫再交回来'],
  [ToRework, 1.7, 1, '纽扣松动'],
  [ToConfirm, 1.2, 6, '肩缝漏缝'],
  [ToRework, 0.8, 3, '断线，重新车一遍'],
  [ToRework, 0.4, 2, '跳针'],
]

/** The boss looks for himself now and then. */
const INSPECTORS = ['叶慧敏', '陈国强', '潘雅琴']

export const reworks = new Table<StoredRework>(() => {
  const inspectors = INSPECTORS.map((name) => staff.rows.find(({ realname }) => realname === name)!.id)
  const sewn = tickets.rows.filter(({ num, record }) =>
    record.slice(0, 3).every(({ finish_num }) => finish_num === num),
  )
  return SAMPLES.map(([status, ago, rework_num, remark], at): NewRow<StoredRework> => {
    const ticket = sewn[Math.floor(((at + 0.5) / SAMPLES.length) * sewn.length)]!
    const process = ticket.record[at % 3]!
    return {
      company_id: FACTORY.id,
      gongfei_id: ticket.id,
      step_no: Number(process.no),
      ...{ rework_num, remark, status },
      staff_id: liveReports(ticket, process)[0]!.staff_id,
      quality_id: inspectors[at % inspectors.length]!,
      images: at % 4 === 1 ? [{ url: garment('shirt', 'd98f5c') }] : [],
      create_time: daysAgo(ago),
    }
  })
})
