/** The factory and a workshop that sews for it: their departments and positions, and the people in them. */
import type { Department, Position, Staff } from '../../../../src/services/people/staff'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { portrait } from '../pictures'

export const FACTORY = { id: 1, name: '杭州禾衣制衣有限公司' }
export const WORKSHOP = { id: 2, name: '萧山锦绣制衣加工厂' }

/** Whose a record is. What names no company is the factory's. */
export interface Owned {
  company_id?: number
}

export function isOf(record: Owned, company_id: number) {
  return (record.company_id ?? FACTORY.id) === company_id
}

/** Everybody's. */
export const PASSWORD = '123456'

/** A staff record as it is stored; position and department are linked to it by their ids. */
export type Person = Omit<Staff, 'pos' | 'dep_name'> & { company_id: number }

/** Who works where and as what. */
const ROSTER = lines(`
  管理部    厂长      陈国强
  管理部    生产主管  沈建华
  管理部    跟单员    徐佳怡 马晓晨
  管理部    会计      林玉琴
  裁剪车间  裁剪主管  吴志明
  裁剪车间  裁剪工    郑海涛 罗永福 何小军
  缝制一组  组长      王秀英
  缝制一组  平车工    李桂兰 张春梅 刘小芳 周丽娟 杨翠萍 赵红霞 黄美玲
  缝制一组  拷边工    孙玉珍 胡金凤
  缝制二组  组长      朱爱华
  缝制二组  平车工    高艳红 郭秋菊 梁彩云 宋雪梅 唐小燕 韩冬梅 曹文娟
  缝制二组  绷缝工    邓丽萍 许银花
  后整车间  锁钉工    冯桂芳
  后整车间  大烫工    彭建国 曾祥云
  后整车间  包装工    蒋巧珍 蔡美华 余晓玲
  质检部    质检员    叶慧敏 潘雅琴
  仓库      仓管员    董大勇 程立新
  食堂      厨师      袁师成`)

const WORKSHOP_ROSTER = lines(`
  办公室    厂长      何秀珍
  车间      组长      倪素琴
  车间      平车工    戴小妹 费玉兰 金巧英 汪丽红 鲁春花
  车间      大烫工    俞建林`)

function lines(roster: string) {
  return roster
    .trim()
    .split('\n')
    .map((line) => line.trim().split(/\s+/))
}

const RESIGNED = ['马晓晨', '何小军', '唐小燕', '余晓玲']
const MEN = [
  '陈国强',
  '沈建华',
  '吴志明',
  '郑海涛',
  '罗永福',
  '何小军',
  '彭建国',
  '曾祥云',
  '董大勇',
  '程立新',
  '袁师成',
  '俞建林',
]

/** Permission codes. Whoever isn't named here may do what every worker may. */
const POWER: Record<string, number[]> = {
  生产主管: [2, 3, 5, 27, 11, 33, 13, 32, 19, 1, 6, 9, 30, 10, 16, 21, 22, 31, 37, 23, 24, 7, 25],
  跟单员: [2, 3, 5, 11, 33, 17, 21, 30],
  会计: [4, 6, 22, 23, 24, 27],
  裁剪主管: [2, 3, 5, 19, 21, 30, 31],
  组长: [3, 5, 9, 21, 23, 30, 31],
  质检员: [10, 16, 21, 30],
  厨师: [12, 26],
}

const COMPANIES = [
  { company_id: FACTORY.id, roster: ROSTER, mobile: '139', username: 'HY' },
  { company_id: WORKSHOP.id, roster: WORKSHOP_ROSTER, mobile: '138', username: 'JX' },
]

/** The departments or the positions of both companies. */
function groups(column: number) {
  return COMPANIES.flatMap(({ company_id, roster }) =>
    [...new Set(roster.map((line) => line[column]!))].map((name) => ({ name, company_id })),
  )
}

export const departments = new Table<Department & Owned>(() => groups(0).map((group) => ({ ...group, app_power: [] })))

export const positions = new Table<Position & Owned>(() =>
  groups(1).map((group) => ({ ...group, app_power: POWER[group.name] ?? [21, 23, 30] })),
)

export const staff = new Table<Person>(() => COMPANIES.flatMap(peopleOf))

function peopleOf({ company_id, roster, mobile, username }: (typeof COMPANIES)[number]) {
  const people = roster.flatMap(([department, position, ...people]) =>
    people.map((realname) => ({ realname, department, position })),
  )
  const idIn = (groups: Table<{ id: number; name: string } & Owned>, name?: string) =>
    groups.rows.find((group) => group.name === name && isOf(group, company_id))!.id

  return people.map(({ realname, department, position }, at): NewRow<Person> => {
    const sex = MEN.includes(realname) ? 1 : 2
    return {
      company_id,
      realname,
      mobile: `${mobile}000000${String(at + 1).padStart(2, '0')}`,
      username: `${username}${String(at + 1).padStart(3, '0')}`,
      // Some never had their picture taken.
      avatar: at % 4 === 3 ? [] : [{ url: portrait(sex, at) }],
      sex,
      pos_id: idIn(positions, position),
      dep_id: idIn(departments, department),
      login_status: RESIGNED.includes(realname) ? 2 : 1,
      create_time: daysAgo(900 - at * 17.3),
    }
  })
}

export function showStaff(person: Person): Staff {
  const pos = positions.find(person.pos_id)
  return {
    ...person,
    pos: pos ? { id: pos.id, name: pos.name } : null,
    dep_name: departments.find(person.dep_id)?.name,
  }
}

export function showPosition(position: Position): Position {
  const holders = staff.rows.filter(({ pos_id, login_status }) => pos_id === position.id && login_status === 1)
  return { ...position, staff_num: holders.length }
}

/** A factory's head may do everything, the others what their position or their department may. */
export function powerOf({ pos_id, dep_id }: Person) {
  if (positions.find(pos_id)?.name === '厂长') return '*'
  const codes = [positions.find(pos_id), departments.find(dep_id)].flatMap((group) => group?.app_power ?? [])
  return [...new Set(codes)].join(',')
}

/** Whether somebody holds a permission, by its code. */
export function mayDo(person: Person, code: number) {
  const power = powerOf(person)
  return power === '*' || power.split(',').includes(String(code))
}
