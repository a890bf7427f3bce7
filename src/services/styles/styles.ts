/** Styles: the garment models of the factory, each with its colours, its sizes and the processes that sew it. */
import type { Work } from '@/core/action'
import { areGone } from '@/core/find-by-ids'
import { get, isRefusal, post, refused, type Rows } from '@/core/http'
import type { Id } from '@/core/ids'
import type { PageQuery } from '@/core/list-query'
import { listAt } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import type { ImageList } from '@/services/files'

export interface Style extends EditFlags {
  id: number
  name: string
  style_no: string
  style_img: ImageList
  colors: string[]
  /** One picture per colour; `img` is empty when the colour has none. */
  colors_img: { color: string; img: string }[]
  dimensions: string[]
  /** The size chart: a garment part's measure in centimetres for one size. */
  dimension_size?: { pos: string; size: string; dimension: string }[] | null
  category_id?: Id | ''
  category?: Pick<Category, 'id' | 'name'> | null
  /** 0 for none. */
  dep_id?: number
  dep?: { id: number; name: string } | null
  customer_name?: string
  remark?: string
  processs_id?: number | ''
  processs?: ProcessTable
  /** 1 while the style lies in the recycle bin. */
  recycle_bin?: 0 | 1
  /** Set on styles that another company sent. */
  origin_style_id?: number | string | null
  create_time: string
}

/** What may be changed in a style's process table. Only `false` forbids, and only `true` restricts. */
export interface EditFlags {
  can_edit_process_no?: boolean
  can_edit_process_name?: boolean
  can_edit_process_price?: boolean
  can_delete_process?: boolean
  can_add_process?: boolean
  only_delete_last_process?: boolean
}

export interface ProcessTable {
  id?: number
  /** Number of processes, counted by the back end. */
  work?: number
  name?: string
  process: ProcessRow[]
  /** "1": every size has prices of its own. */
  type?: '0' | '1' | number
  /** Workers see the prices on their phones. */
  mobile_price?: boolean
  /** Several people may report work on one process. */
  many?: boolean
  /** Always the same as `many`. */
  multiple?: boolean
  /** The table shows which garment parts a process works on. */
  open_part?: boolean
}

export interface ProcessRow {
  /** Position in the table, from 1. */
  no: number
  name: string
  /** Per piece. A text as typed, or a number. */
  price?: string | number
  size_price?: SizePrice[]
  /** Garment parts, joined by ",". */
  part?: string
  partList?: string[]
  open_part?: boolean
  /** The table's switches, repeated on each row. */
  open?: boolean
  multiple?: boolean
  type?: '0' | '1' | number
}

export interface SizePrice {
  price: string | number | null
  /** The sizes that the price is for. */
  sizes: string[]
}

export interface Category {
  id: number
  name: string
  /** 1 for those that every company has. They can't be deleted. */
  is_sys: 0 | 1
  pid?: number
  /** The garment parts that are measured. */
  pos?: { name: string }[]
}

export const stylesPage = listAt<Style>('/garment/style/info/page')
export const categoriesPage = listAt<Category>('/garment/style/category/page')

/** Nothing where the style was deleted. */
export async function getStyle(id: Id, isQuiet?: boolean) {
  return (await get<Style | null>('/garment/style/info/get', { id }, isQuiet)).data ?? undefined
}

/**
 * The style that a page is about, or nothing when it was deleted. A refusal doesn't tell whether it helps to try
 * again; the list does, where deleted styles are missing.
 */
export async function findStyle(id: Id): Promise<Style | undefined> {
  try {
    return await getStyle(id)
  } catch (failure) {
    if (!isRefusal(failure) || !(await isStyleGone(id))) throw failure
  }
}

/** Whether there is no such style any more, in the recycle bin or not. Gives nothing where nobody can tell. */
const isStyleGone = (id: Id) =>
  areGone(stylesPage, [id], { filter: { recycle_bin: [0, 1] }, op: { recycle_bin: 'IN' } })

/** A style that is about to be changed: somebody else may have deleted it meanwhile. */
export async function getLiveStyle(id: Id): Promise<Style> {
  const style = await getStyle(id)
  if (!style) throw refused(t('app.already-deleted'))
  return style
}

/** Nothing tells a new style from another like it: after a lost answer the user decides. */
export const styleAddition = (style: Partial<Style>): Work => ({
  about: 'style',
  send: () => post('/garment/style/info/create', style),
  arrived: async () => undefined,
})

/** Saves the fields that are given. `work` says in words how many processes the style has. */
export function editStyle(style: Partial<Omit<Style, 'id'>> & { id?: Id; work?: string }) {
  return post('/garment/style/info/edit', style)
}

/** Whether another company sent the style. */
export function isExternal({ origin_style_id: id }: Pick<Style, 'origin_style_id'>) {
  return !!(typeof id === 'string' ? id.trim() : id)
}

/** Deletes a style for good. */
export const styleRemoval = (id: number): Work => ({
  send: () => post('/garment/style/info/del', { ids: id }),
  about: `delete ${id}`,
  arrived: () => isStyleGone(id),
})

/** Moves a style into the recycle bin, or takes it out. */
export const styleMove = (id: number, recycle_bin: 0 | 1): Work => ({
  send: () => post('garment/style/info/recycleBin', { id, recycle_bin }),
  about: `move ${id}`,
  async arrived() {
    const now = await findStyle(id)
    return now ? isOn(now.recycle_bin) === !!recycle_bin : t('app.already-deleted')
  },
})

/** Former versions of process tables. The back end keeps none yet. */
export function findVersions() {
  return post('/garment/style/process/version/page')
}

/** One page of the categories whose name contains a text. */
export async function findCategories(name: string, query: Partial<PageQuery>): Promise<Rows<Category>> {
  const text = name.trim()
  const { data } = await post<Listed<Category>>(categoriesPage, {
    ...query,
    filter: text ? { name: text } : {},
    op: text ? { name: 'LIKE' } : {},
  })
  const rows = rowsIn(data)
  return { rows, total: data?.total || rows.length }
}
