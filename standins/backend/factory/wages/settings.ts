/** What is set for people beside piece work, the commission on it, and hourly wages for overtime. */
import type { WageSetting } from '../../../../src/services/wages/settings'
import { Table, type NewRow } from '../../table'
import { FACTORY, isOf, positions, staff, type Owned, type Person } from '../people/people'

export interface StoredSetting extends WageSetting, Owned {
  id: number
  staff_id: number
}

/** Monthly pay of those who don't live on piece work. */
const BASIC: Record<string, number> = {
  厂长: 15000,
  生产主管: 9000,
  跟单员: 6500,
  会计: 7000,
  裁剪主管: 8000,
  组长: 3000,
  质检员: 5200,
  仓管员: 5000,
  厨师: 4800,
}

export const settings = new Table<StoredSetting>(() =>
  staff.rows
    // Nobody has got round to some of the newest.
    .filter((person, at) => isOf(person, FACTORY.id) && person.login_status === 1 && at % 7 !== 6)
    .map(settingAtStart),
)

function settingAtStart({ id, pos_id, company_id }: Person): NewRow<StoredSetting> {
  const position = positions.find(pos_id)?.name ?? ''
  const basic_pay = BASIC[position] ?? 0
  return {
    ...{ staff_id: id, company_id, basic_pay, five_fund: 420, atten_bonus: 200 },
    overtime_pay: basic_pay ? 0 : 150,
    remark: '',
    custom:
      position === '组长'
        ? [
            { name: '餐补', wage: '300' },
            { name: '带班补贴', wage: '500' },
          ]
        : [{ name: '餐补', wage: '300' }],
  }
}

export const settingOf = (staff_id: number) => settings.rows.find((setting) => setting.staff_id === staff_id)

/** Of one company: from an amount of piece wages on, people get a fixed sum or a percentage on top. */
export interface Commission extends Owned {
  id: number
  price: number
  type: '1' | '2'
  rate: number
}

export const commissions = new Table<Commission>(() => [])

export interface OvertimeGroup extends Owned {
  id: number
  group_name: string
  overtime_hourly: number
  staff_ids: number[]
}

export const overtimeGroups = new Table<OvertimeGroup>(() => {
  const idsOf = (name: string) =>
    staff.rows
      .filter((person) => isOf(person, FACTORY.id) && person.login_status === 1)
      .filter(({ pos_id }) => positions.find(pos_id)?.name === name)
      .map(({ id }) => id)
  return [
    { group_name: '平车工', overtime_hourly: 22, staff_ids: idsOf('平车工') },
    { group_name: '后整包装', overtime_hourly: 18.5, staff_ids: idsOf('包装工') },
    { group_name: '裁剪工', overtime_hourly: 25, staff_ids: idsOf('裁剪工') },
  ]
})
