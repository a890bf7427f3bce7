/** The machines that know people by their faces. */
import { Table } from '../../table'
import { FACTORY, isOf, staff, type Owned } from '../people/people'
import { GATE } from './punches'

export interface Device extends Owned {
  id: number
  name: string
  sn: string
  mac: string
  online_status: string
  sync_num: number
}

export const devices = new Table<Device>(() => [
  {
    ...{ name: '工厂大门', sn: GATE, mac: '3C:46:D8:1F:00:A1', online_status: '在线', company_id: FACTORY.id },
    sync_num: facesOf(FACTORY.id).length,
  },
  {
    ...{
      name: '后整车间二楼楼梯口（临时）',
      sn: 'FM2411B00032',
      mac: '',
      online_status: '离线',
      company_id: FACTORY.id,
    },
    sync_num: 0,
  },
])

/** Whoever works here now and has a picture that the machines can use. */
export const facesOf = (company_id: number) =>
  staff.rows.filter((person) => isOf(person, company_id) && person.login_status === 1 && person.pic?.length)
