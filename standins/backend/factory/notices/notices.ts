/** What people of a company are told: by the back end of their work, and by each other. */
import type { ImageList } from '../../../../src/services/files'
import type { NoticeMessage } from '../../../../src/services/notices/notices'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { FACTORY, headOf, isOf, positions, WORKSHOP, type Owned, type Person } from '../people/people'
import { garment } from '../pictures'
import { operationLog, pastEvents, type Event } from './events'

export interface StoredNotice extends Owned, Omit<NoticeMessage, 'un_read'> {
  /** Who has published it; nobody has where the back end tells of something. */
  create_by?: number
  /** For these people alone; for its publisher when there are none. */
  staff_see?: number[] | null
  /** For whoever holds this position. */
  pos_see?: number | null
  read_by?: number[]
}

/** The category of what people publish. */
export const PUBLISHED = '公司通知'

interface Sample {
  ago: number
  title: string
  content: string
  /** Only for this position. */
  position?: string
  img?: ImageList
  isRead?: boolean
}

const SAMPLES: Sample[] = [
  { ago: 41.2, title: '厂牌', content: '请大家上班佩戴厂牌。', isRead: true },
  { ago: 36.5, title: '食堂', content: '食堂周末加餐，想吃的在订餐里提前一天登记。', isRead: true },
  {
    ago: 30.7,
    title: '工资',
    content: '上月工资已经核对完毕，本周五发放。有疑问的请在周四下班前找会计林玉琴。',
    isRead: true,
  },
  {
    ago: 24.4,
    title: '消防演习',
    content:
      '周三下午三点消防演习，约二十分钟。\n听到警铃后：\n1. 关掉机器和熨斗电源；\n2. 从最近的楼梯下楼，不要坐货梯；\n3. 在大门口的空地按组集合，由组长点名。\n演习时间照常计工。',
    isRead: true,
  },
  { ago: 18.1, title: '机针', content: '断针要找齐再换新针', position: '平车工', isRead: true },
  {
    ago: 13.6,
    title: '新款样衣',
    content: '新款连帽卫衣的样衣放在样衣室，做前请先看领口和袖口。',
    img: [{ url: garment('hoodie', '6f7f9c') }],
  },
  { ago: 9.3, title: '停电', content: '供电局检修，本周日停电一天，全厂休息。', isRead: true },
  { ago: 6.2, title: '裁片', content: '裁片捆扎时请把工菲夹在最上面一片', position: '裁剪工' },
  {
    ago: 4.4,
    title: '体检',
    content: '年度体检安排在下周一到周三上午，请空腹，带身份证。各组分批去，名单贴在车间门口。',
  },
  { ago: 2.5, title: '对账', content: '月底前请核对外发单价', position: '会计' },
  {
    ago: 1.3,
    title: '赶货',
    content: '客户提前三天要货，今明两天晚上加班到九点，食堂有夜宵。愿意加班的请在组长处登记，加班费按规定计算。',
  },
  { ago: 0.2, title: '放假', content: '元旦放假一天，1月2日正常上班。' },
]

export const notices = new Table<StoredNotice>(() => {
  const head = headOf(FACTORY.id)!.id
  const published = SAMPLES.map(({ ago, title, content, position, img, isRead }): NewRow<StoredNotice> => ({
    ...{ company_id: FACTORY.id, name: PUBLISHED, title, content, msg_img: img ?? [], create_by: head },
    pos_see: positions.rows.find((row) => row.name === position && isOf(row, FACTORY.id))?.id,
    ...{ read_by: isRead ? [head] : [], create_time: daysAgo(ago) },
  }))
  const told = pastEvents().flatMap(({ message }, at): NewRow<StoredNotice>[] =>
    message ? [{ ...message, read_by: at % 5 < 3 ? [head] : [] }] : [],
  )
  const welcome = { name: PUBLISHED, title: '欢迎', content: '欢迎使用。', create_time: daysAgo(60) }
  return [{ ...welcome, company_id: WORKSHOP.id }, ...published, ...told].sort((one, other) =>
    one.create_time < other.create_time ? -1 : 1,
  )
})

export function isFor({ staff_see, pos_see, create_by }: StoredNotice, { id, pos_id }: Person) {
  if (staff_see) return staff_see.length ? staff_see.includes(id) : create_by === id
  return !pos_see || pos_see === pos_id
}

/** Writes down what has happened, and tells those whom it concerns. */
export function tell({ entry, message }: Event) {
  operationLog.add(entry)
  if (message) notices.add(message)
}
