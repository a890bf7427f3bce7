/**
 * An attendance group while it is being edited: a form, and drafts in storage for the parts that have pages of their own.
 * What the back end gets is put together from both.
 */
import { forgetHandOver, handOver, readHandOver, type HandOver } from '@/core/hand-over'
import type { Id } from '@/core/ids'
import { isOn } from '@/core/values'
import { parseRuleType, RULE_TYPES, type GroupType } from './group-types'
import {
  CheckinWay,
  extractWifiListFromDetail,
  GROUP_VERSION,
  normalizeSupportWays,
  type AttendanceRule,
  type GroupAddress,
} from './groups'
import { migrateLegacyRestSetting, serializeDayOffRuleForApi, type RestDayRule } from './rest-days'
import { buildFlowsTimeRangeFromDetail, type WorkTimeDraft } from './work-time'

/** How many metres around its place a group may clock in, where nobody has said. */
const RADIUS = 800

type Amount = Id | null

export interface GroupForm {
  name: string
  type: GroupType
  effective_time: string
  expiry_time: string
  absenteeism_minute: Amount
  buka_times: Amount
  over_times: Amount
  free_summary_daily_min_clockin_times: Amount
  free_summary_min_interval_minute: Amount
  fixed_duration_hour: Amount
  fixed_duration_min: Amount
}

export const emptyGroupForm = (): GroupForm => ({
  name: '',
  type: 'fixed',
  effective_time: '',
  expiry_time: '',
  absenteeism_minute: null,
  buka_times: null,
  over_times: null,
  free_summary_daily_min_clockin_times: 0,
  free_summary_min_interval_minute: 30,
  fixed_duration_hour: null,
  fixed_duration_min: null,
})

const isGiven = (value: unknown) => value !== undefined && value !== null && value !== ''

/** What the back end proposes for a new group may name its type as `absenteeism`. */
export function groupFormOf(group: Partial<AttendanceRule> & { absenteeism?: unknown }): GroupForm {
  const form = emptyGroupForm()
  const orStandard = (name: 'free_summary_daily_min_clockin_times' | 'free_summary_min_interval_minute') =>
    isGiven(group[name]) ? Number(group[name]) : form[name]
  const minutes = isGiven(group.fixed_duration_minute) ? Number(group.fixed_duration_minute) : NaN
  return {
    ...form,
    name: group.rule_name || '',
    type: parseRuleType(group.rule_type || group.absenteeism),
    effective_time: group.effective_time || '',
    expiry_time: group.expiry_time || '',
    absenteeism_minute: group.absenteeism_minute ?? null,
    buka_times: group.buka_times ?? null,
    over_times: group.over_times ?? null,
    free_summary_daily_min_clockin_times: orStandard('free_summary_daily_min_clockin_times'),
    free_summary_min_interval_minute: orStandard('free_summary_min_interval_minute'),
    ...(minutes >= 0 && { fixed_duration_hour: Math.floor(minutes / 60), fixed_duration_min: minutes % 60 }),
  }
}

/** Nobody could ever clock in. */
export const endsBeforeStart = ({ effective_time: start, expiry_time: end }: GroupForm) =>
  !!start && !!end && end < start

/** Who is in a group: people, and positions with whoever holds them. */
export interface GroupMembers {
  staff: { id: number; realname: string; posName?: string; mobile?: string }[]
  positions: { id: number; name: string }[]
}

export function groupMembersOf(group: Partial<AttendanceRule>): GroupMembers {
  const { staffs, deps } = group
  return {
    staff: (group.staff_ids ?? staffs?.map(({ id }) => id) ?? []).map((id) => {
      const person = staffs?.find((one) => String(one.id) === String(id))
      return {
        id: Number(id),
        realname: person?.realname || person?.name || '--',
        posName: person?.pos?.name || '',
        mobile: person?.mobile || '',
      }
    }),
    positions: (group.dep_id ?? []).map((id) => {
      const position = deps?.find((one) => String(one.id) === String(id))
      return { id: Number(id), name: position?.name || position?.dep_name || '--' }
    }),
  }
}

type PlaceDraft = HandOver['checkinLocationSetting']
type WifiDraft = HandOver['checkinWifiSetting']

function placeDraftOf({ address, add_radius }: Partial<AttendanceRule>): PlaceDraft | undefined {
  if (!address?.lng || !address.lat) return undefined
  const { lng, lat, radius, ...words } = address
  return {
    enableLocation: true,
    location: {
      lng,
      lat,
      range: add_radius || radius || RADIUS,
      address: words.address || '',
      name: words.name || words.address || '',
      province: words.province || '',
      city: words.city || '',
      area: words.area || '',
      province_id: words.province_id || '',
      city_id: words.city_id || '',
      area_id: words.area_id || '',
    },
  }
}

function wifiDraftOf(group: Partial<AttendanceRule>): WifiDraft | undefined {
  const wifiList = extractWifiListFromDetail(group)
  return wifiList.length ? { enableWifi: true, enablePc: false, wifiList } : undefined
}

const PARTS = [
  'checkinLocationSetting',
  'checkinWifiSetting',
  'checkinMachineSetting',
  'attendanceGroupTimeSetting',
  'attendanceGroupRestDaySetting',
] as const

/** The parts of a group as the pages that edit them hold them. What isn't set is missing. */
export type GroupParts = { [Key in (typeof PARTS)[number]]?: HandOver[Key] }

/** The parts of a stored group. A place or networks count as switched on. */
export function partsOf(group: Partial<AttendanceRule>): GroupParts {
  const hasMachine = normalizeSupportWays(group.support_checking_way).includes(CheckinWay.FaceMachine)
  return {
    checkinLocationSetting: placeDraftOf(group),
    checkinWifiSetting: wifiDraftOf(group),
    checkinMachineSetting: hasMachine ? { enableMachine: true } : undefined,
    attendanceGroupTimeSetting: buildFlowsTimeRangeFromDetail(group),
    attendanceGroupRestDaySetting: {
      syncHoliday: isOn(group.sync_holiday) ? 1 : 0,
      day_off_rule: migrateLegacyRestSetting(group),
    },
  }
}

export function storedParts(): GroupParts {
  return Object.fromEntries(PARTS.map((key) => [key, readHandOver(key)]))
}

export function layParts(parts: GroupParts) {
  for (const key of PARTS) {
    const draft = parts[key]
    if (draft) handOver(key, draft)
    else forgetHandOver(key)
  }
}

/** Leaves the parts of a loaded group for the pages that edit them. */
export const layDrafts = (group: Partial<AttendanceRule>) => layParts(partsOf(group))

export interface GroupDrafts {
  enableLocation: boolean
  locationInfo: PlaceDraft['location']
  enableWifi: boolean
  wifiList: WifiDraft['wifiList']
  enableMachine: boolean
  attendanceTimeSetting?: WorkTimeDraft
  syncHolidayEnabled: boolean
  dayOffRule: RestDayRule
}

/** What the parts say, as the pages for them have left them. */
export function readDrafts(parts = storedParts()): GroupDrafts {
  const place = parts.checkinLocationSetting
  const wifi = parts.checkinWifiSetting
  const rest = parts.attendanceGroupRestDaySetting
  return {
    enableLocation: !!place?.enableLocation,
    locationInfo: place?.location ?? null,
    enableWifi: !!wifi?.enableWifi,
    wifiList: Array.isArray(wifi?.wifiList) ? wifi.wifiList : [],
    enableMachine: !!parts.checkinMachineSetting?.enableMachine,
    attendanceTimeSetting: parts.attendanceGroupTimeSetting,
    syncHolidayEnabled: !rest || isOn(rest.syncHoliday),
    dayOffRule: migrateLegacyRestSetting(rest),
  }
}

export function clearDraftStorage() {
  forgetHandOver(
    ...PARTS,
    'checkListFull',
    'checkList',
    'checkListName',
    'selectPersonnelInit',
    'acceptDataFromOpenedPage',
  )
}

/** The ways in which the group may clock in: those that are switched on and have what they need. */
export function buildSupportCheckingWay(drafts: GroupDrafts): CheckinWay[] {
  const { enableLocation, locationInfo, enableWifi, wifiList, enableMachine } = drafts
  return [
    ...(enableLocation && locationInfo?.lng && locationInfo.lat ? [CheckinWay.Place] : []),
    ...(enableWifi && wifiList.length ? [CheckinWay.OfficeWifi] : []),
    ...(enableMachine ? [CheckinWay.FaceMachine] : []),
  ]
}

function buildAddress(place: PlaceDraft['location']): GroupAddress {
  return {
    province: place?.province || '',
    city: place?.city || '',
    area: place?.area || '',
    province_id: place?.province_id || '',
    city_id: place?.city_id || '',
    area_id: place?.area_id || '',
    address: place?.address || '',
    name: place?.name || '',
    lng: place?.lng || '',
    lat: place?.lat || '',
  }
}

/** What the group's type limits. Other limits stay as they are stored. */
function limitsOf(form: GroupForm) {
  const absenteeism_minute = form.absenteeism_minute || ''
  const requests = { buka_times: form.buka_times || '', over_times: form.over_times || '' }
  switch (form.type) {
    case 'flex':
      return {
        free_summary_daily_min_clockin_times: Number(form.free_summary_daily_min_clockin_times),
        free_summary_min_interval_minute: Number(form.free_summary_min_interval_minute),
      }
    case 'regular': {
      const [hours, minutes] = [form.fixed_duration_hour, form.fixed_duration_min].map((part) => Number(part) || 0)
      return { ...requests, fixed_duration_minute: 60 * hours! + minutes! }
    }
    default:
      return { absenteeism_minute, ...requests }
  }
}

interface EditedGroup {
  id?: Id
  form: GroupForm
  drafts: GroupDrafts
  staff_ids: Id[]
  dep_id: Id[]
}

/** The record to save. */
export function buildSubmitPayload({ id, form, drafts, staff_ids, dep_id }: EditedGroup) {
  const { locationInfo, attendanceTimeSetting, syncHolidayEnabled } = drafts
  const { week = [], time_range: [shift] = [] } = attendanceTimeSetting?.flows ?? {}
  return {
    ...(id && { id }),
    version: GROUP_VERSION,
    rule_name: form.name,
    rule_type: RULE_TYPES[form.type],
    effective_time: form.effective_time,
    expiry_time: form.expiry_time,
    staff_ids,
    dep_id,
    support_checking_way: buildSupportCheckingWay(drafts),
    address: buildAddress(locationInfo),
    add_radius: locationInfo?.range || RADIUS,
    wifi: drafts.wifiList,
    ...limitsOf(form),
    ...(form.type === 'fixed' && { time_range: { week, time_range: shift?.list ?? [] }, sync_holiday: 1 }),
    ...(!syncHolidayEnabled && { day_off_rule: serializeDayOffRuleForApi(drafts.dayOffRule) }),
  }
}
