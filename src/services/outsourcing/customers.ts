/** Whom a company sews for and whom it sends work to. Those that are registered here get their orders here, too. */
import { get, post, type Rows } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'

export interface CustomerAddress {
  province: string
  province_id: Id
  city: string
  city_id: Id
  area: string
  area_id: Id
  /** Street and number. */
  address: string
  lng: string
  lat: string
  /** All of it in one line; the back end writes it. */
  detail?: string
}

export interface Customer {
  id: number
  name: string
  customer_no: string
  principal: string
  phone: string
  address: CustomerAddress
  remark: string
  status: number
  /** As shown: the day of `company_cooperate.expire_time`. */
  expireTime?: string
  /** The registered company that the customer is. */
  company_cooperate?: {
    cooperate_company_id: Id
    cooperate_company_name: string
    status: number
    expire_time: string
  } | null
}

export interface RegisteredCompany {
  id: number
  name: string
  /** The company's number, by which others find it. */
  sn: string
  linkman: string
  mobile: string
}

export const customersPage = listAt<Customer>('/garment/customer/info/page')

export async function getCustomer(id: Id) {
  return (await get<Customer>('/garment/customer/info/get', { id })).data
}

export function saveCustomer({ id, ...customer }: Omit<Customer, 'id'> & { id?: number }) {
  return id ? post('/garment/customer/info/edit', { ...customer, id }) : post('/garment/customer/info/create', customer)
}

export function deleteCustomer(id: number) {
  return post('/garment/customer/info/del', { ids: [id] })
}

/** Registered companies of exactly this name or, when only digits were typed, of this company number. */
export async function findCompanies(text: string): Promise<RegisteredCompany[]> {
  const filter = /^\d+$/.test(text) ? { sn: text } : { name: text }
  const { data } = await post<Rows<RegisteredCompany>>('/company/info/match-list', {
    ...{ pageNo: 1, pageSize: 3, filter, json: {} },
    op: { name: '=' },
  })
  return data.rows
}
