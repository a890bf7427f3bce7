/** Companies that know each other, and whom each of them sends work to or sews for. */
import type { Customer, RegisteredCompany } from '../../../../src/services/outsourcing/customers'
import { Table } from '../../table'
import { FACTORY, WORKSHOP } from '../people/people'
import { styles } from '../styles/styles'

/** Sends work to the factory. Nobody there signs in here. */
export const SENDER = 3

/**
 * Rows carry no id, yet they are looked up by number: FACTORY.id is 1, WORKSHOP.id 2, SENDER 3,
 * and customers below link to 2, 4 and 5. The order has to agree with those numbers, so a new
 * company belongs at the end.
 */
export const companies = new Table<RegisteredCompany>(() => [
  { name: FACTORY.name, sn: '10001', linkman: '陈国强', mobile: '13900000001' },
  { name: WORKSHOP.name, sn: '20002', linkman: '何秀珍', mobile: '13800000001' },
  { name: '嘉兴恒力机械有限公司', sn: '30003', linkman: '钱伟民', mobile: '13700000001' },
  { name: '绍兴柯桥顺达制衣厂', sn: '40004', linkman: '俞水根', mobile: '13600000001' },
  { name: '桐乡濮院凯丽针织整烫加工有限责任公司', sn: '50005', linkman: '沈凯丽', mobile: '13500000001' },
])

/** A customer that is one of the registered companies gets orders here, too. */
export type StoredCustomer = Customer & { company_id: number }

const address = (street: string) => ({
  ...{ province: '浙江省', province_id: 1, city: '杭州市', city_id: 101, area: '萧山区', area_id: 10103 },
  ...{ address: street, lng: '', lat: '' },
})

/**
 * With `linked`, contact and phone come from that registered company and the cooperation is added;
 * the id must exist, as the lookup isn't checked. Without it they are made up from `at`: 4 gives
 * KH005 and the second contact, since 4 % 3 is 1.
 */
function customer(company_id: number, name: string, at: number, linked?: number): Omit<StoredCustomer, 'id'> {
  return {
    ...{ company_id, name, status: 1, remark: linked === 5 ? '只做整烫和包装，月底结账，送货前一天打电话' : '' },
    customer_no: `KH${String(at + 1).padStart(3, '0')}`,
    principal: linked ? companies.find(linked)!.linkman : ['方志强', '陆晓梅', '章建平'][at % 3]!,
    phone: linked ? companies.find(linked)!.mobile : `0571-8266${1000 + at * 37}`,
    address: address(`经济技术开发区${at + 3}号大街${at * 12 + 8}号`),
    ...(linked && {
      company_cooperate: {
        cooperate_company_id: linked,
        cooperate_company_name: companies.find(linked)!.name,
        status: 1,
        expire_time: '2028-12-31 23:59:59',
      },
    }),
  }
}

export const customers = new Table<StoredCustomer>(() => {
  // A style without a customer counts as '' here, which the filter then drops.
  const names = [...new Set(styles.rows.map(({ customer_name = '' }) => customer_name))].filter(Boolean)
  const workshops = [2, 4, 5].map((id) => [companies.find(id)!.name, id] as const)
  // The workshops count on from the names, so the factory's customer numbers don't repeat: after
  // six names they get KH007 to KH009. The last row is the link seen from the other side, and
  // starts again at KH001.
  return [
    ...names.map((name, at) => customer(FACTORY.id, name, at)),
    ...workshops.map(([name, id], at) => customer(FACTORY.id, name, names.length + at, id)),
    customer(WORKSHOP.id, FACTORY.name, 0, FACTORY.id),
  ]
})

/** The workshops that a company can send work to. */
export function workshopsOf(company_id: number) {
  const linked = customers.rows.filter((customer) => customer.company_id === company_id && customer.company_cooperate)
  // A Set compares without converting, so an id held as text would miss the numeric ids of the
  // companies.
  const ids = new Set(linked.map(({ company_cooperate }) => Number(company_cooperate!.cooperate_company_id)))
  return companies.rows.filter(({ id }) => ids.has(id))
}

/**
 * Gives null for an unknown id, and otherwise leaves out the contact, phone and `sn`.
 */
export function companyOf(id: unknown) {
  const company = companies.find(id)
  return company ? { id: company.id, name: company.name } : null
}
