/** Whom a company sews for and whom it sends work to. Those that are registered here get their orders here, too. */
import type { Work } from '@/core/action'
import { layChanges, savingChanges, savingNew } from '@/core/changes'
import { areGone } from '@/core/find-by-ids'
import { get, post, refused } from '@/core/http'
import type { Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { t } from '@/core/translation'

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
    /** The end of the last day on which it may get orders. */
    expire_time?: string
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

/** A customer as a form holds it, without an id until it is saved. */
export type CustomerDraft = Omit<Customer, 'id'> & { id?: number }

const newAddress = (): CustomerAddress => ({
  province: '',
  province_id: '',
  city: '',
  city_id: '',
  area: '',
  area_id: '',
  address: '',
  lng: ' ',
  lat: '',
})

export function newCustomer(): CustomerDraft {
  const texts = { name: '', customer_no: '', principal: '', phone: '', remark: '', expireTime: '' }
  return { ...texts, address: newAddress(), status: 1 }
}

/** The customer that a registered company becomes. It gets orders until a day that is still to be chosen. */
export function customerOf({ id, name, linkman, mobile }: RegisteredCompany): CustomerDraft {
  const company_cooperate = { cooperate_company_id: id, cooperate_company_name: name, status: 1 }
  return { ...newCustomer(), name, principal: linkman || '', phone: mobile || '', company_cooperate }
}

/** A copy to change. */
export function draftOf(customer: CustomerDraft): CustomerDraft {
  const { address, company_cooperate, expireTime } = customer
  return {
    ...customer,
    address: { ...newAddress(), ...address },
    ...(company_cooperate && { company_cooperate: { ...company_cooperate } }),
    expireTime: company_cooperate?.expire_time?.slice(0, 10) || expireTime || '',
  }
}

/** Gives the function that saves what the user has changed of a customer. */
export const savingCustomer = (id: Id, loaded: CustomerDraft) =>
  savingChanges({
    loaded,
    async read() {
      const now = await getCustomer(id)
      if (!now) throw refused(t('app.already-deleted'))
      return draftOf(now)
    },
    lay: (before, after, now) => layChanges(before, after, now, { address: layChanges }),
    write: (customer) => post('/garment/customer/info/edit', customer),
  })

/** What tells a customer from another one. The back end may keep an empty text as none. */
const identity = ({ name, principal, phone, remark, address }: CustomerDraft) =>
  JSON.stringify([name, principal, phone, remark, address?.address].map((text) => text || ''))

export const customerAddition = savingNew<CustomerDraft>({
  write: (customer) => post('/garment/customer/info/create', customer),
  async find(sent) {
    const { rows } = await findRows(customersPage, { pageNo: 1, pageSize: 100, search: sent.name })
    const added = rows.find((one) => identity(one) === identity(sent))
    return added && savingCustomer(added.id, sent)
  },
})

export const customerRemoval = (id: number): Work => ({
  send: () => post('/garment/customer/info/del', { ids: [id] }),
  about: id,
  arrived: () => areGone(customersPage, [id]),
})

const companiesPage = listAt<RegisteredCompany>('/company/info/match-list')

/** Registered companies of exactly this name or, when only digits were typed, of this company number. */
export async function findCompanies(text: string) {
  const filter = /^\d+$/.test(text) ? { sn: text } : { name: text }
  const query = { pageNo: 1, pageSize: 3, filter, json: {}, op: { name: '=' } }
  return (await findRows(companiesPage, query)).rows
}
