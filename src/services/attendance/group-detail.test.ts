/*
 * Checks the texts that describe an attendance group: its working time, its members, its ways to
 * clock in and its limits. Each case gives only the fields it is about, and `named` completes them
 * with an id and an empty name. `inLines` runs `workTimeLines` and joins each heading with its
 * lines, so that the cases compare plain strings.
 */
import { expect, it } from 'vitest'
import { limitLines, membersText, waysOf, workTimeLines } from './group-detail'
import type { AttendanceRule } from './groups'

const named = (group: object) => ({ id: 1, rule_name: '', ...group }) as AttendanceRule
const inLines = (group: object) => workTimeLines(named(group)).map(({ name, lines }) => [name, ...lines].join(' | '))

const day = { type: 2, begin: '08:00', end: '12:00' }
/**
 * Its type keeps it out of a shift's working hours: next to `day` it adds nothing, and a nameless
 * shift with only this period gives no line.
 */
const late = { type: 4, begin: '18:00', end: '20:00' }
/**
 * An end past 24:00 lies on the next day: 30:00 less 24 hours reads as 次日 06:00.
 */
const night = { start_time: '22:00', end_time: '30:00' }
const [workdays, hours] = ['工作日 | 周一、周五', '上下班时间 | ']

it.each<[string, object, string[]]>([
  [
    'with work, overtime and rest in lists of their own',
    {
      flows: {
        week: [1, 5],
        clock_time: [{ start_time: '08:00', end_time: '12:00' }, night],
        over_time: [{ ...late, price: 0 }, { begin: '20:00' }],
        sleepTime: { start_time: '12:00', end_time: '13:00' },
      },
    },
    [
      workdays,
      `${hours}08:00-12:00、22:00-次日 06:00`,
      '加班规则 | 18:00 ~ 20:00 单价 ￥0 | 20:00 ~ --',
      '休息时间 | 12:00 ~ 13:00',
    ],
  ],
  [
    'with the periods of one shift',
    { banci_name: '早班', time_range_vo: { week: [1, 5], time_range: [{ ...day, name: null }, late] } },
    [workdays, `${hours}早班 08:00-12:00`],
  ],
  [
    'with several shifts',
    { time_range: { week: [1, 5], time_range: [{ name: 'A', list: [day] }, { name: 'B' }, { list: [late] }] } },
    [workdays, `${hours}A 08:00-12:00 | B`],
  ],
  [
    'whose shift was loaded',
    { week: [1, 5], time_range_vo: {}, banci: { id: 3, name: '早班', time_range_vo_list: [day] } },
    [workdays, `${hours}早班 08:00-12:00`],
  ],
  ['with workdays only', { time_range_vo: { week: [5, 1] } }, ['工作日 | 周五、周一']],
  ['with times only', { flows: { clock_time: [night] } }, ['打卡时间 | 22:00 ~ 次日 06:00']],
  ['with overtime only', { flows: { over_time: [late] } }, []],
  ['without a working time', {}, []],
])('reads the working time of a group %s', (_, group, lines) => expect(inLines(group)).toEqual(lines))

it('names positions before people, and leaves out whoever has no name', () => {
  const deps = [{ id: 1, dep_name: '车工' }, { id: 2 }]
  const staffs = [{ id: 1, realname: '王小燕' }, { id: 2 }]
  expect(membersText(named({ deps, staffs }))).toBe('车工、王小燕')
})

const address = { lng: 120, lat: 30 }
const wifi = [{ wifi_mac: 'A4:5E:60:C2:18:07' }]
// A latitude of 0 counts as no place, and an entry without `wifi_mac` as no network, so that way
// drops out. Once ways are listed, one that isn't among them stays out even if its network is
// there.
it.each<[object, number[]]>([
  [{ address: { lng: 120, lat: 0 }, wifi }, [2]],
  [{ address, wifi: [{}] }, [1]],
  [{ address, wifi, support_checking_way: [1, 3] }, [1, 3]],
  [{ address, wifi, support_checking_way: '3' }, [3]],
])('lists the ways to clock in that a group uses, and has what it needs for: %j', (group, ways) =>
  expect(waysOf(named(group))).toEqual(ways),
)

it('takes a limit of 0 for one', () => {
  const limits = limitLines(named({ absenteeism_minute: 0, buka_times: '', over_times: null }))
  expect(limits.map(({ value }) => value)).toEqual(['迟到0分钟算旷工', '', ''])
})
