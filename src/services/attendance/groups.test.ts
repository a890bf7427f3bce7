/*
 * Checks how stored groups, older forms included, are read, worded and turned back into what is
 * sent. The simple readers are called directly; the later cases take a record through groupFormOf,
 * partsOf and readDrafts into buildSubmitPayload. Drafts are passed as arguments, so nothing has
 * to lie in storage first.
 */
import { expect, it } from 'vitest'
import { buildSubmitPayload, emptyGroupForm, groupFormOf } from './group-form'
import { partsOf, readDrafts } from './group-parts'
import { parseRuleType } from './group-types'
import { extractWifiListFromDetail, normalizeSupportWays, placeText, validityOf, type AttendanceRule } from './groups'
import { buildFlowsTimeRangeFromDetail, needsBanciFetch } from './work-time'

it.each([
  ['1,3', [1, 3]],
  ['1|3', [1, 3]],
  ['[1,3]', [1, 3]],
  [3, [3]],
  [
    [1, '3', 'x'],
    [1, 3],
  ],
  [' ', []],
  [null, []],
])('reads the ways %j as %j', (stored, ways) => expect(normalizeSupportWays(stored)).toEqual(ways))

it('reads types among other words, and networks in every form', () => {
  // A type is found inside longer words; what names none, even a number, falls back to fixed.
  expect(['新自由上下班', '节假日', 5, ''].map(parseRuleType)).toEqual(['flex', 'fixed', 'fixed', 'fixed'])
  const group = extractWifiListFromDetail
  // Without a wifi list the group itself is read as one network.
  expect(group({ wifi_mac: 'AA', wifi_name: 'Office', strict_mode: '1' })).toEqual([
    { ssid: 'Office', bssid: 'AA', strict_mode: 1 },
  ])
  // An entry with neither name nor address is dropped, whatever its strict_mode.
  expect(group({ wifi: [{ wifi_name: 'A' }, { strict_mode: 1 }] })).toEqual([{ ssid: 'A', bssid: '', strict_mode: 0 }])
  expect(group({})).toEqual([])
})

const hangzhou = { province: '浙江省', city: '杭州市', area: '萧山区' }

// Each part of the region is cut from the start of the street in turn. Where province and city are
// equal, the region names them once and the second cut finds nothing.
it.each([
  [{ ...hangzhou, address: '3号大街18号', name: '大门' }, '浙江省杭州市萧山区3号大街18号'],
  [{ ...hangzhou, address: '浙江省杭州市萧山区3号大街18号' }, '浙江省杭州市萧山区3号大街18号'],
  [{ province: '上海市', city: '上海市', area: '松江区', address: '上海市松江区人民路' }, '上海市松江区人民路'],
  [{ name: '大门' }, '大门'],
])('names the place %j once', (place, text) => expect(placeText(place)).toBe(text))

it('says from when to when a group is in force', () => {
  const time = '2026-01-01 00:00:00'
  // One missing side reads as unlimited, but a group with no limits at all gives an empty text.
  expect([{ effective_time: time }, { expiry_time: time }, {}].map(validityOf)).toEqual([
    '2026-01-01 ~ 不限',
    '不限 ~ 2026-01-01',
    '',
  ])
})

const early = { type: 2, begin: '09:00', end: '18:00' }

it.each<[string, Partial<AttendanceRule>, unknown]>([
  [
    'times of the group itself',
    { time_range_vo: { week: [1, 2], time_range: [early] }, banci_name: 'Early', banci_id: 4 },
    { banci_id: 4, name: 'Early', timeText: '09:00-18:00' },
  ],
  [
    'a shift',
    { week: [1, 2], flows: { time_range: [{ banci_id: 7, name: 'Night', list: [{ begin: '22:00', end: '30:00' }] }] } },
    { banci_id: 7, name: 'Night', timeText: '22:00-次日 06:00' },
  ],
  [
    'the clock-in times of an older group',
    { flows: { week: [1, 2], clock_time: [{ start_time: '08:00', end_time: '12:00' }] } },
    { banci_id: '', timeText: '08:00-12:00' },
  ],
  [
    'a shift that was loaded for it',
    {
      time_range: { week: [1, 2] },
      banci_ids: [7, 9],
      banci: { id: 7, bh: 'E', name: 'Early', time_range_vo_list: [early] },
    },
    { banci_id: 7, name: 'Early', timeText: '09:00-18:00' },
  ],
])('rebuilds the working time from %s', (_, group, shift) => {
  const draft = buildFlowsTimeRangeFromDetail(group)!
  expect(draft.selectDay).toEqual([1, 2])
  expect(draft.flows.time_range).toMatchObject([shift])
  // Only the last case has a banci key, and it must still count as needing its shift although that
  // is already there.
  expect(needsBanciFetch(group)).toBe('banci' in group)
})

it('keeps a start on the next day, and has no working time without workdays', () => {
  const late = { ...early, begin: '01:00', end: '29:00', start_is_next_day: true }
  const build = (week: number[]) => buildFlowsTimeRangeFromDetail({ time_range: { week, time_range: [late] } })
  // The flag moves 01:00 on by 24 hours to 25:00; the end already counts past midnight and stays
  // 29:00.
  expect(build([6])!.flows.time_range[0]!.list).toMatchObject([{ begin: '25:00', end: '29:00' }])
  expect(build([])).toBeUndefined()
})

const place = { lng: 120.2, lat: 30.1, province: '浙江省', address: 'Street 1', name: 'Gate' }

it('saves a group as it was loaded', () => {
  const stored = {
    rule_name: 'Sewing',
    rule_type: '固定时间上下班',
    effective_time: '2026-01-01 00:00:00',
    expiry_time: '2026-12-31 23:59:59',
    support_checking_way: [1, 3],
    address: place,
    add_radius: 300,
    time_range: { week: [1, 5], time_range: [{ ...early, end_is_next_day: false }] },
    day_off: ['2026-05-02'],
    sync_holiday: 0,
    absenteeism_minute: 120,
    buka_times: 0,
  }
  const edited = { id: '8', form: groupFormOf(stored), drafts: readDrafts(partsOf(stored)), staff_ids: [1], dep_id: [] }
  // The old list of days off comes back as day_off_rule, so it can't be expected under its own
  // name.
  const { day_off: _days, ...same } = stored
  // These values replace the stored ones: buka_times 0 is sent as empty, and sync_holiday 0 as 1.
  expect(buildSubmitPayload(edited)).toMatchObject({
    ...same,
    id: '8',
    version: '202606',
    staff_ids: [1],
    wifi: [],
    buka_times: '',
    sync_holiday: 1,
    day_off_rule: { type: 3, days: ['2026-05-02'] },
  })
})

// Hours and minutes are summed even past 59 minutes: 8 * 60 + 90 = 570. An empty count is sent as
// 0.
it.each([
  ['flex', { free_summary_daily_min_clockin_times: '' }, { free_summary_daily_min_clockin_times: 0 }],
  ['regular', { fixed_duration_hour: '8', fixed_duration_min: 90 }, { fixed_duration_minute: 570 }],
] as const)('sends a group of type %s what belongs to it', (type, typed, sent) => {
  const form = { ...emptyGroupForm(), type, ...typed }
  // The empty object keeps readDrafts from falling back to storedParts, so the payload shows the
  // defaults: no ways and 800 metres.
  const payload = buildSubmitPayload({ form, drafts: readDrafts({}), staff_ids: [], dep_id: [] })
  expect(payload).toMatchObject({ ...sent, add_radius: 800, support_checking_way: [] })
  // toMatchObject ignores extra fields, so their absence needs a check of its own.
  for (const name of ['id', 'sync_holiday', 'day_off_rule', 'time_range']) expect(payload).not.toHaveProperty(name)
})
