/** Finds people by name or mobile number, which the back end doesn't look for both: all its pages are gone through. */
import type { Rows } from '@/core/http'
import { findStaff, type Staff } from './staff'

const AT_ONCE = 100

export async function findColleagues(search: string, page: { pageNo: number; pageSize: number }): Promise<Rows<Staff>> {
  const ask = (page: { pageNo: number; pageSize: number }) => findStaff({ ...page, filter: {}, search: '' })
  if (!search) return ask(page)

  const text = search.toLowerCase()
  const isMeant = ({ realname, mobile }: Staff) => `${realname}\n${mobile}`.toLowerCase().includes(text)
  const found: Staff[] = []
  /** The back end may give fewer at once than it is asked for. */
  let seen = 0
  for (let pageNo = 1; ; pageNo++) {
    const { rows, total } = await ask({ pageNo, pageSize: AT_ONCE })
    found.push(...rows.filter(isMeant))
    seen += rows.length
    if (!rows.length || seen >= total) return { rows: found, total: found.length }
  }
}
