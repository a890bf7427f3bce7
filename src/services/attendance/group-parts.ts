/**
 * The parts of an attendance group that are edited on pages of their own: where and how it clocks in, when it works and
 * when it rests. They lie in storage as drafts until the group is saved.
 */
import { forgetHandOver, handOver, readHandOver, type HandOver } from '@/core/hand-over'
import { isOn } from '@/core/values'
import { CheckinWay, extractWifiListFromDetail, normalizeSupportWays, type AttendanceRule } from './groups'
import { migrateLegacyRestSetting, type RestDayRule } from './rest-days'
import { buildFlowsTimeRangeFromDetail, type WorkTimeDraft } from './work-time'

/** How many metres around its place a group may clock in, where nobody has said. */
export const RADIUS = 800

type PlaceDraft = HandOver['checkinLocationSetting']
type WifiDraft = HandOver['checkinWifiSetting']

function placeDraftOf({ address, add_radius }: Partial<AttendanceRule>, isUsed: boolean): PlaceDraft | undefined {
  if (!address?.lng || !address.lat) return undefined
  const { lng, lat, radius, ...words } = address
  return {
    enableLocation: isUsed,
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

function wifiDraftOf(group: Partial<AttendanceRule>, isUsed: boolean): WifiDraft | undefined {
  const wifiList = extractWifiListFromDetail(group)
  return wifiList.length ? { enableWifi: isUsed, enablePc: false, wifiList } : undefined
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

/** The parts of a stored group. Where it names no ways, it uses the place and the networks that it has. */
export function partsOf(group: Partial<AttendanceRule>): GroupParts {
  const ways = normalizeSupportWays(group.support_checking_way)
  const isUsed = (way: CheckinWay) => !ways.length || ways.includes(way)
  return {
    checkinLocationSetting: placeDraftOf(group, isUsed(CheckinWay.Place)),
    checkinWifiSetting: wifiDraftOf(group, isUsed(CheckinWay.OfficeWifi)),
    checkinMachineSetting: ways.includes(CheckinWay.FaceMachine) ? { enableMachine: true } : undefined,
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
    'attendance_group_editor',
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
