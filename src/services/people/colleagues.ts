/** Finds people by name or mobile number, which the back end doesn't look for both: all its pages are gone through. */
import { everyRow } from '@/core/every-row'
import type { Rows } from '@/core/http'
import { findStaff, type Staff } from './staff'

export async function findColleagues(search: string, page: { pageNo: number; pageSize: number }): Promise<Rows<Staff>> {
  const ask = (page: { pageNo: number; pageSize: number }) => findStaff({ ...page, filter: {}, search: '' })
  if (!search) return ask(page)

  const text = search.toLowerCase()
  const everybody = await everyRow(({ pageNo }) => ask({ pageNo, pageSize: 100 }))
  const rows = everybody.filter(({ realname, mobile }) => `${realname}\n${mobile}`.toLowerCase().includes(text))
  return { rows, total: rows.length }
}
