/** The factory and a workshop that sews for it: their departments and positions, and the people in them. */
import type { Department, LoginStatus, Position, Staff } from '../../../../src/services/people/staff'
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

/** Everybody's who was there when the factory opened. */
export const PASSWORD = '123456'

/** A staff record as it is stored; position and department are linked to it by their ids. */
export type Person = Omit<Staff, 'pos' | 'dep_name' | 'role'> & { company_id: number }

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

/** Departments that the factory has opened later. */
const LATER_ROSTER = lines(`
  样衣室    样衣师    顾明华
  样衣室    样衣工    孔令芬 段秀梅
  印绣车间  绣花工    方丽华 石美珍 熊冬梅
  印绣车间  印花工    白永强 邱国平
  后勤部    机修工    侯建军
  后勤部    司机      江志刚
  后勤部    保洁员    陶桂英 阎素兰`)

/** Whoever has asked the factory to join: some still wait, others were refused, and one has no position yet. */
const APPLICANTS: [realname: string, sex: number, login_status: LoginStatus][] = [
  ['施小兵', 1, 1],
  ['贺兰花', 2, 4],
  ['龚大力', 1, 4],
  ['龙小燕', 2, 3],
  ['万家宝', 1, 3],
  ['阿依古丽·买买提江·阿卜杜热合曼', 2, 3],
  ['钱雨桐', 2, 3],
  // He came by a messenger that told no more of him.
  ['', 0, 3],
  ['付强', 1, 3],
  ['汤秋月', 2, 3],
]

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

const RESIGNED = ['马晓晨', '何小军', '唐小燕', '余晓玲', '邱国平', '阎素兰']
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
  '顾明华',
  '白永强',
  '邱国平',
  '侯建军',
  '江志刚',
]

/** What each position may do, by the numbers of `Power`. Whoever isn't named here may do what every worker may. */
const POWER: Record<string, number[]> = {
  生产主管: [2, 3, 5, 27, 11, 33, 13, 32, 19, 1, 6, 9, 30, 10, 16, 21, 22, 31, 37, 23, 24, 7, 25],
  跟单员: [2, 3, 5, 11, 33, 17, 21, 30],
  会计: [4, 6, 22, 23, 24, 27],
  裁剪主管: [2, 3, 5, 19, 21, 30, 31],
  组长: [3, 5, 9, 21, 23, 30, 31],
  质检员: [10, 16, 21, 30],
  厨师: [12, 26],
}

/** In the order in which records are numbered. Somebody joined every so many days, the first one `since` days ago. */
const ROSTERS = [
  { company_id: FACTORY.id, roster: ROSTER, mobile: '139', username: 'HY', since: 900, every: 17.3 },
  { company_id: WORKSHOP.id, roster: WORKSHOP_ROSTER, mobile: '138', username: 'JX', since: 900, every: 17.3 },
  { company_id: FACTORY.id, roster: LATER_ROSTER, mobile: '137', username: 'HYB', since: 150, every: 11.7 },
]

/** The departments or the positions of both companies. */
function groups(column: number) {
  return ROSTERS.flatMap(({ company_id, roster }) =>
    [...new Set(roster.map((line) => line[column]!))].map((name) => ({ name, company_id })),
  )
}

export const departments = new Table<Department & Owned>(() => groups(0).map((group) => ({ ...group, app_power: [] })))

export const positions = new Table<Position & Owned>(() =>
  groups(1).map((group) => ({ ...group, app_power: POWER[group.name] ?? [21, 23, 30] })),
)

export const staff = new Table<Person>(() => [...ROSTERS.flatMap(peopleOf), ...APPLICANTS.map(applicant)])

function peopleOf({ company_id, roster, mobile, username, since, every }: (typeof ROSTERS)[number]) {
  const people = roster.flatMap(([department, position, ...people]) =>
    people.map((realname) => ({ realname, department, position })),
  )
  const idIn = (groups: Table<{ id: number; name: string } & Owned>, name?: string) =>
    groups.rows.find((group) => group.name === name && isOf(group, company_id))!.id

  return people.map(({ realname, department, position }, at): NewRow<Person> => {
    const sex = MEN.includes(realname) ? 1 : 2
    // Some never had their picture taken.
    const pictures = at % 4 === 3 ? [] : [{ url: portrait(sex, at) }]
    return {
      company_id,
      realname,
      mobile: `${mobile}000000${String(at + 1).padStart(2, '0')}`,
      username: `${username}${String(at + 1).padStart(3, '0')}`,
      avatar: pictures,
      pic: pictures,
      sex,
      pos_id: idIn(positions, position),
      dep_id: idIn(departments, department),
      login_status: RESIGNED.includes(realname) ? 2 : 1,
      create_time: daysAgo(since - at * every),
    }
  })
}

function applicant([realname, sex, login_status]: (typeof APPLICANTS)[number], at: number): NewRow<Person> {
  return {
    ...{ company_id: FACTORY.id, realname, sex, login_status },
    mobile: `136000000${String(at + 1).padStart(2, '0')}`,
    avatar: at % 3 ? [{ url: portrait(sex, at) }] : null,
    create_time: daysAgo((APPLICANTS.length - at) * 0.8),
  }
}

/** The passwords of those who were added later. */
export const passwords = new Table<{ id: number; staff_id: number; pwd: string }>(() => [])

export function isPasswordOf({ id }: Person, pwd: unknown) {
  return pwd === (passwords.rows.find(({ staff_id }) => staff_id === id)?.pwd ?? PASSWORD)
}

export function showStaff(person: Person): Staff {
  const pos = positions.find(person.pos_id)
  return {
    ...person,
    account: person.account ?? person.mobile,
    pos: pos ? { id: pos.id, name: pos.name } : null,
    role: pos ? [{ name: pos.name }] : [],
    dep_name: departments.find(person.dep_id)?.name,
  }
}

/** Who works here now in a department, or as something. */
export function membersOf(field: 'dep_id' | 'pos_id', id: number) {
  return staff.rows.filter((person) => person[field] === id && person.login_status === 1)
}

export function showPosition(position: Position): Position {
  return { ...position, staff_num: membersOf('pos_id', position.id).length }
}

export function showDepartment(department: Department): Department {
  return { ...department, label: department.name, num: membersOf('dep_id', department.id).length }
}

/** Whoever has founded a company. */
export function headOf(company_id?: number) {
  return staff.rows.find((person) => person.company_id === company_id)
}

/** A company's head may do everything, the others what their position or their department may. */
export function powerOf(person: Person) {
  if (person === headOf(person.company_id)) return '*'
  const groups = [positions.find(person.pos_id), departments.find(person.dep_id)]
  return [...new Set(groups.flatMap((group) => group?.app_power ?? []))].join(',')
}

/** Whether somebody holds a permission, by its code. */
export function mayDo(person: Person, code: number) {
  const power = powerOf(person)
  return power === '*' || power.split(',').includes(String(code))
}
