/** The factory's own lists of names: what styles, colours, sizes and garment parts can be called. */
import type { Work } from '@/core/action'
import { everyRow } from '@/core/every-row'
import { post, type Rows } from '@/core/http'
import { findRows, listAt } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { distinct, without } from '@/core/selection'
import { isOn } from '@/core/values'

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

/** From so many names on, a dictionary can be searched. */
export const MANY = 30

/** The names that contain a text. */
export function named<Entry extends NamedEntry>(entries: Entry[], text: string): Entry[] {
  const wanted = text.trim().toLowerCase()
  return wanted ? entries.filter(({ name }) => name.toLowerCase().includes(wanted)) : entries
}

export type Dictionary = 'name' | 'dimension' | 'part' | 'color' | 'category'

export const dictionaryPage = (kind: Dictionary) => listAt<Group>(`/garment/style/${kind}/page`)

export const entryAddition = (kind: Dictionary, entry: { name: string; pid?: number }): Work => ({
  about: `new ${kind}`,
  send: () => post(`/garment/style/${kind}/create`, entry),
  arrived: () => has(kind, ({ name }) => name === entry.name),
})

export const entryRemoval = (kind: Dictionary, { id }: NamedEntry): Work => ({
  about: `delete ${kind} ${id}`,
  send: () => post(`/garment/style/${kind}/del`, { ids: id }),
  arrived: async () => !(await has(kind, (entry) => entry.id === id)),
})

/** Whether a dictionary holds such an entry, wherever in it. */
async function has(kind: Dictionary, isWanted: (entry: NamedEntry) => boolean) {
  const isIn = (entries: Section[]): boolean => entries.some((entry) => isWanted(entry) || isIn(entry.children ?? []))
  if (kind === 'color') return isIn((await listColours()).rows)
  const query = { pageNo: 1, pageSize: 999, filter: {}, op: {} }
  return isIn(rowsIn((await post<Listed<Group>>(dictionaryPage(kind), query)).data))
}

/** The first customers, as many as a popup can offer. */
export async function listCustomers(): Promise<NamedEntry[]> {
  return (await findRows<NamedEntry>('/garment/customer/info/page', { pageNo: 1, pageSize: 100 })).rows
}

const coloursPage = listAt<Colour>('/garment/style/color/page')

/** The whole colour dictionary. Most are short. */
export async function listColours(): Promise<Rows<Colour>> {
  const first = await findRows(coloursPage, { pageNo: 1, pageSize: 10, filter: {}, op: {}, search: '' })
  if (first.rows.length >= first.total) return first
  const rows = await everyRow(coloursPage)
  return { rows, total: rows.length }
}

type Name = Pick<NamedEntry, 'name'>

/** Those of a style's names that its dictionary lacks, as entries to list beside the others. */
export function unlisted(ofStyle: Name[], dictionary: NamedEntry[]): NamedEntry[] {
  return without(ofStyle, dictionary, 'name').map(({ name }, at) => ({ id: -1 - at, name }))
}

/** A style's colours, each once: the system's own first, then the factory's, and last those that nobody lists. */
export function coloursOf(ofStyle: Name[], dictionary: Colour[]): Name[] {
  const lists = [dictionary.filter(({ is_sys }) => isOn(is_sys)), dictionary, ofStyle]
  const found = lists.flatMap((list: Name[]) =>
    ofStyle.flatMap(({ name }) => list.find((entry) => entry.name === name) ?? []),
  )
  return distinct(found, 'name')
}
