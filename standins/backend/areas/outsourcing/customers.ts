/** Whom a company works for and with, and the companies that can be found. */
import { done, type Endpoints } from '../../answers'
import { collection, found } from '../../collection'
import { companies, customers, type StoredCustomer } from '../../factory/outsourcing/companies'
import { select } from '../../query'
import type { NewRow } from '../../table'

const PATH = '/garment/customer/info'

function show(customer: StoredCustomer) {
  // A customer without an address still gets an address object, whose detail is empty text. The
  // parts are joined from the largest to the smallest with nothing between them.
  const { province = '', city = '', area = '', address = '' } = customer.address ?? {}
  return { ...customer, address: { ...customer.address, detail: province + city + area + address } }
}

export const customerRecords: Endpoints = {
  ...collection(PATH, customers, { row: show, search: ['name', 'customer_no'], newestFirst: true }),
  [`POST ${PATH}/create`]: ({ body, user: { company_id } }) => {
    // A number that was typed goes first. Otherwise the row count gives it: after seven customers
    // comes KH008.
    const customer_no = body.customer_no || `KH${String(customers.rows.length + 1).padStart(3, '0')}`
    // The company comes after the sent fields, so the signed-in company wins over one in the
    // request.
    return done(['添加成功', 'Added'], customers.add({ ...body, customer_no, company_id } as NewRow<StoredCustomer>).id)
  },
  [`POST ${PATH}/edit`]: ({ body }) => {
    const customer = found(customers, body.id)
    // The last object is built before anything is copied, so it still holds the old id and company
    // and puts them back over what was sent. A sent address replaces the stored one as a whole.
    Object.assign(customer, body, { id: customer.id, company_id: customer.company_id })
    return done(['修改成功', 'Saved'])
  },
  'POST /company/info/match-list': ({ body: { filter, pageNo, pageSize } }) =>
    select(companies.rows, { pageNo, pageSize, filter }),
}
