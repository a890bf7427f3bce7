/** The people of the company, what they work as, and where. */
import { everyRow } from '@/core/every-row'
import { get } from '@/core/http'
import type { Id } from '@/core/ids'
import type { PageQuery } from '@/core/list-query'
import { findRows, listAt } from '@/core/paged-list'
import type { ImageList } from '@/services/files'

export enum LoginStatus {
  Active = 1,
  Resigned = 2,
  /** Asked to join; nobody has answered yet. */
  Waiting = 3,
  Refused = 4,
}

export interface Staff {
  id: number
  realname: string
  mobile: string
  /** What the person signs in with. */
  account?: string
  /** Employee code. */
  username?: string
  avatar: ImageList | null
  /** Photos of the face, by which an attendance device knows the person. */
  pic?: ImageList | null
  /** 1 male, 2 female. */
  sex?: number
  pos_id?: number
  pos: Pick<Position, 'id' | 'name'> | null
  /** The position once more, as some lists have it. */
  role?: Pick<Position, 'name'>[]
  dep_id?: number
  dep_name?: string
  login_status: LoginStatus
  create_time?: string
}

export interface Position {
  id: number
  name: string
  /** Codes of the permissions that whoever holds the position has. */
  app_power?: number[]
  /** How many hold it. */
  staff_num?: number
}

export interface Department {
  id: number
  name: string
  /** The name once more, as some lists have it. */
  label?: string
  /** How many work in it. */
  num?: number
  /** Codes of the permissions that everybody in the department has. */
  app_power?: number[]
}

/** What is shown of a person. Some records hold the picture's address instead of a list. */
export interface PersonShown {
  realname?: string
  avatar?: ImageList | string | null
  sex?: number | string | null
}

export const departmentsPage = listAt<Department>('/company/dep/page')
export const positionsPage = listAt<Position>('/company/position/page')
export const staffPage = listAt<Staff>('/company/staff/page')
/** The filter for those who work here now. */
export const ACTIVE_STAFF = { login_status: LoginStatus.Active }

export type StaffQuery = Partial<PageQuery> & {
  /** Goes with every search for a name. */
  json?: { role_id: 'NUM' }
}

export function findStaff(query: StaffQuery) {
  return findRows(staffPage, query)
}

/** Everybody who works here now, however many they are. */
export function listActiveStaff() {
  return everyRow(staffPage, { filter: ACTIVE_STAFF, op: { login_status: 'EQ' } })
}

/** Nothing where the record was deleted. */
export async function getStaff(id: Id, isQuiet?: boolean) {
  return (await get<Staff | null>('/company/staff/get', { id }, isQuiet)).data ?? undefined
}

export interface StaffCount {
  /** Whom it counts, always in Chinese. */
  status: string
  count?: number | null
}

export async function getStaffCounts(): Promise<StaffCount[]> {
  return (await get<StaffCount[] | null>('/company/staff/countByStatus')).data ?? []
}

export function findPositions(query: Partial<PageQuery>) {
  return findRows(positionsPage, query)
}

/** Those whose name contains a text, page by page. The list doesn't say how many there are. */
export async function findDepartments(name: string, page: { pageNo: number; pageSize: number }) {
  const query = { ...page, ...(name && { filter: { name }, op: { name: 'LIKE' } }) }
  const { rows } = await findRows(departmentsPage, query)
  return { rows, total: rows.length < page.pageSize ? 0 : Infinity }
}

/** The first hundred, as many as a popup can offer, unless more are wanted. */
export async function listDepartments(pageSize = 100): Promise<Department[]> {
  return (await findRows(departmentsPage, { pageNo: 1, pageSize })).rows
}

/** The query for staff whose name contains a text, narrowed by a further filter. */
export function staffNamed(text: string, filter: object = {}): StaffQuery {
  return { filter: { realname: text, ...filter }, json: { role_id: 'NUM' }, op: { realname: 'LIKE' } }
}
