/** Attendance groups: who clocks in when, where and by which means. Older ones come in several forms. */
import type { OfficeWifi } from '@/core/hand-over'
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import { personName, type Person } from '@/services/people/person'
import { saying } from './answers'
import { CheckinWay } from './clock-group'
import { RULE_TYPES } from './group-types'
import type { RestDayRule } from './rest-days'
import type { Shift } from './shifts'
import type { StoredWorkTime } from './work-time'

export { CheckinWay, getMyGroup, normalizeSupportWays, worksOn } from './clock-group'

export function waysText(ways: CheckinWay[]): string {
  const names = {
    [CheckinWay.Place]: t('attendance.place-checkin'),
    [CheckinWay.OfficeWifi]: t('attendance.wifi-checkin'),
    [CheckinWay.FaceMachine]: t('attendance.face-machine-checkin'),
  }
  return ways.map((way) => names[way]).join('、')
}

export interface GroupAddress {
  province?: string
  city?: string
  area?: string
  province_id?: Id
  city_id?: Id
  area_id?: Id
  address?: string
  name?: string
  lng?: Id
  lat?: Id
  /** Metres, in older groups. */
  radius?: number
}

type GroupMember = Person & { id: number }

export interface AttendanceRule {
  id: number
  rule_name: string
  rule_type?: string
  /** YYYY-MM-DD HH:mm:ss, as `expiry_time`. */
  effective_time?: string
  expiry_time?: string
  /** 2 ends soon, 3 has ended. */
  status?: number | string
  staff_ids?: Id[] | null
  dep_id?: Id[] | null
  staffs?: GroupMember[] | null
  deps?: { id: number; name?: string; dep_name?: string }[] | null
  /** Members of older groups, and their names in the same order. */
  staff_id?: Id[] | null
  staff_names?: string[] | null
  reporting_ids?: Id[] | null
  reportings?: GroupMember[] | null
  support_checking_way?: unknown
  address?: GroupAddress | null
  /** How many metres around the place one may clock in. */
  add_radius?: number
  wifi?: LooseWifi[] | null
  wifi_name?: string
  wifi_mac?: string
  strict_mode?: number | string
  time_range?: StoredWorkTime | null
  time_range_vo?: StoredWorkTime | null
  flows?: StoredWorkTime | null
  week?: number[] | null
  banci_id?: Id
  banci_ids?: Id[] | null
  banci_name?: string
  /** The shift that gives an older group its working time. It is loaded with the group. */
  banci?: Shift | null
  sync_holiday?: number | string
  day_off_rule?: Partial<RestDayRule> | null
  day_off?: string[] | null
  /** Of rules that only name the holidays of a year. */
  holidays?: string[] | null
  absenteeism_minute?: Id | null
  buka_times?: Id | null
  over_times?: Id | null
  tiqian_minute?: Id | null
  yanhou_minute?: Id | null
  free_summary_daily_min_clockin_times?: Id | null
  free_summary_min_interval_minute?: Id | null
  fixed_duration_minute?: Id | null
}

interface LooseWifi {
  ssid?: string
  bssid?: string
  wifi_name?: string
  wifi_mac?: string
  strict_mode?: number | string
}

const PATH = '/garment/checking/rules'

/** Marks the groups that the present pages have saved. Lists that ask for it leave out the older ones. */
export const GROUP_VERSION = '202606'

export const groupsPage = listAt<AttendanceRule>(`${PATH}/page`)

export async function getGroup(id: Id): Promise<AttendanceRule | null> {
  return (await get<AttendanceRule | null>(`${PATH}/get`, { id })).data
}

/** What the back end proposes for a new group. */
export async function getNewGroup(): Promise<Partial<AttendanceRule> | null> {
  return (await post<Partial<AttendanceRule> | null>(`${PATH}/init-new-rule`, {})).data
}

/** Only the members that are sent change. */
export function saveGroup(group: object & { id?: Id }) {
  return saying(post(`${PATH}/${group.id ? 'edit' : 'create'}`, group))
}

interface HeadCounts {
  total_staff_num?: number
  /** Those who are in a group. */
  rule_staff_num?: number
}

export async function getHeadCounts(): Promise<HeadCounts | null> {
  return (await get<HeadCounts | null>('/garment/checking/statistic-report/rule-staff-statistic')).data
}

export function deleteGroups(ids: Id[]) {
  return post(`${PATH}/del`, { ids })
}

export async function listScheduledGroups(): Promise<AttendanceRule[]> {
  const { rows } = await findRows(groupsPage, {
    pageNo: 1,
    pageSize: 999,
    search: '',
    version: GROUP_VERSION,
    filter: { rule_type: RULE_TYPES.shift },
    op: { rule_type: 'EQ' },
  })
  return rows
}

/** From when to when a group is in force. Nothing where that has no limits. */
export function validityOf({ effective_time, expiry_time }: Pick<AttendanceRule, 'effective_time' | 'expiry_time'>) {
  if (!effective_time && !expiry_time) return ''
  return [effective_time, expiry_time].map((time) => time?.slice(0, 10) || t('attendance.unlimited')).join(' ~ ')
}

/** A place in one line. Many addresses begin with their region, which is then left out. */
export function placeText({ province, city, area, address, name }: GroupAddress): string {
  const region = [...new Set([province, city, area])].filter((part): part is string => !!part)
  let street = address ?? ''
  for (const part of [province, city, area]) if (part && street.startsWith(part)) street = street.slice(part.length)
  return region.join('') + street || name || ''
}

export function extractWifiListFromDetail(group: Partial<AttendanceRule>): OfficeWifi[] {
  const list = group.wifi?.length ? group.wifi : [{ ...group, ssid: '', bssid: '' }]
  return list
    .map(({ ssid, bssid, wifi_name, wifi_mac, strict_mode }) => ({
      ssid: ssid || wifi_name || '',
      bssid: bssid || wifi_mac || '',
      strict_mode: isOn(strict_mode) ? (1 as const) : (0 as const),
    }))
    .filter(({ ssid, bssid }) => ssid || bssid)
}

/** A member of a group as schedules and pickers show him. */
export interface GroupStaff {
  id: Id
  name: string
  posName: string
  mobile: string
}

export const getStaffPosName = (staff?: Person | null) => staff?.pos?.name || staff?.posName || ''

export const mapRuleStaffItem = (staff: GroupMember): GroupStaff => ({
  id: staff.id,
  name: personName(staff),
  posName: getStaffPosName(staff),
  mobile: staff.mobile || '',
})

/** The people in a group. Of older groups only ids are known, and perhaps names. */
export function staffOf({ staffs, staff_ids, staff_id, staff_names }: AttendanceRule): GroupStaff[] {
  if (staffs?.length) return staffs.map(mapRuleStaffItem)
  return (staff_ids ?? staff_id ?? []).map((id, at) => ({ id, name: staff_names?.[at] ?? '', posName: '', mobile: '' }))
}
