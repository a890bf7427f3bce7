/** The factory's own lists of names: what styles, colours, sizes and garment parts can be called. */
import { post, type Rows } from '@/core/http'

export interface NamedEntry {
  id: number
  name: string
}

/** Entries under a heading. The back end leaves `children` out where there never were any. */
export interface Section extends NamedEntry {
  children?: (NamedEntry & { children?: NamedEntry[] })[]
}

/** The sections that stand under one tab. */
export interface Group extends NamedEntry {
  children?: Section[]
}

export interface Colour extends NamedEntry {
  /** 1 for those that every company has. They can't be deleted. */
  is_sys: 0 | 1
}

export type Dictionary = 'name' | 'dimension' | 'part' | 'color' | 'category'

export const dictionaryPage = (kind: Dictionary) => `/garment/style/${kind}/page`

export function addEntry(kind: Dictionary, entry: { name: string; pid?: number }) {
  return post(`/garment/style/${kind}/create`, entry)
}

export function deleteEntry(kind: Dictionary, id: number) {
  return post(`/garment/style/${kind}/del`, { ids: id })
}

/** The first customers, as many as a popup can offer. */
export async function listCustomers(): Promise<NamedEntry[]> {
  const { data } = await post<Rows<NamedEntry>>('/garment/customer/info/page', { pageNo: 1, pageSize: 100 })
  return data.rows
}
