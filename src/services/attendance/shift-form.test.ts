/*
 * Fills a shift form from stored ranges, writes it back, and looks for times that are out of order
 * or absent. Shifts are written as short text. `ranges` turns it into stored periods and needs
 * both times of each, while `formOf` builds a form through setTime and lets a time stay blank.
 */
import { expect, it } from 'vitest'
import {
  buildTimeRange,
  emptyShiftForm,
  fillFormFromDetail,
  findMissingTime,
  findTimeFault,
  setTime,
  type ShiftForm,
  type TimeField,
} from './shift-form'

const KINDS = { before: 1, work: 2, after: 4 }
/** "before 06:00-07:00, work 08:00-12:00" */
const ranges = (text: string) =>
  text.split(', ').map((part) => {
    const [, kind, begin, end] = /(\w+) (\S+)-(\S+)/.exec(part)!
    return { type: KINDS[kind as keyof typeof KINDS], begin: begin!, end: end! }
  })

// Hours from 24 on survive the round trip: 30:00 is held as 06:00 with its next-day mark, and
// buildTimeRange adds the 24 hours again.
it.each([
  'before 06:00-07:30, work 08:00-12:00, work 13:00-17:00, after 18:00-20:00',
  'work 22:00-30:00',
  'work 20:00-24:00, work 24:30-28:00, after 28:30-29:00',
])('stores a shift as it was read: %s', (text) => {
  expect(buildTimeRange(fillFormFromDetail(ranges(text)))).toEqual(ranges(text))
})

it('takes an end that is not after its start for one on the next day, and only the first overtime of a kind', () => {
  const form = fillFormFromDetail(ranges('work 22:00-06:00, after 08:00-08:00, after 09:00-10:00'))
  // 06:00 lies before 22:00, so it comes back as 30:00. Equal times make a full day, which takes
  // 08:00-08:00 to 32:00. The form has one place for overtime after work, so 09:00-10:00 is
  // dropped.
  expect(buildTimeRange(form)).toEqual(ranges('work 22:00-30:00, after 08:00-32:00'))
  expect(form.allowOvertimeOptions).toEqual([2])
})

it('stores neither overtime that is switched off nor periods without both times', () => {
  const form = fillFormFromDetail(ranges('before 06:00-07:00, work 08:00-12:00, after 18:00-20:00'))
  form.allowOvertimeOptions = []
  form.clockingTimeList.push({ ...emptyShiftForm().clockingTimeList[0]!, start_time: '13:00' })
  expect(buildTimeRange(form)).toEqual(ranges('work 08:00-12:00'))
})

/** Times of a form, "" for one that isn't set; hours from 24 on are marked for the next day. */
function formOf(text: string): ShiftForm {
  // The blank work period of a new form is dropped so that the first one written gets place 0, the
  // number by which faults name it. Both overtimes stay on even if the text has none.
  const form = { ...emptyShiftForm(), clockingTimeList: [], allowOvertimeOptions: [1, 2] } as ShiftForm
  for (const part of text.split(', ')) {
    const [kind, times] = part.split(' ') as [keyof typeof KINDS, string]
    const of = kind === 'work' ? form.clockingTimeList.length : kind === 'before' ? 'preOvertime' : 'postOvertime'
    if (kind === 'work') form.clockingTimeList.push(emptyShiftForm().clockingTimeList[0]!)
    times.split('-').forEach((time, at) => {
      const hour = parseInt(time)
      const ofDay = hour >= 24 ? `${String(hour - 24).padStart(2, '0')}${time.slice(2)}` : time
      setTime(form, { of, end: at ? 'end' : 'start' }, ofDay, hour >= 24)
    })
  }
  return form
}

const field = (of: TimeField['of'], end: TimeField['end']): TimeField => ({ of, end })

// Work periods may touch, but overtime after work must start later than work ends: 17:00 is a
// fault where 17:01 isn't. The last column is the time picked last. In the overlap at 11:59 it is
// emptied if it is the first period's end, but not if it is that period's start.
it.each<[string, string | undefined, TimeField?, TimeField?]>([
  ['work 08:00-12:00, work 12:00-17:00, after 17:01-18:00', undefined],
  ['work 22:00-30:00', undefined],
  ['work 08:00-08:00', 'work-ends-early', field(0, 'end')],
  ['work 08:00-08:00', 'work-ends-early', field(0, 'start'), field(0, 'start')],
  ['work 08:00-12:00, work 11:59-17:00', 'work-overlaps', field(1, 'start')],
  ['work 08:00-12:00, work 11:59-17:00', 'work-overlaps', field(0, 'end'), field(0, 'end')],
  ['work 08:00-12:00, work 11:59-17:00', 'work-overlaps', field(1, 'start'), field(0, 'start')],
  ['work 08:00-17:00, after 17:00-18:00', 'overtime-after-starts-early', field('postOvertime', 'start')],
  ['work 22:00-30:00, after 07:00-08:00', 'overtime-after-starts-early', field('postOvertime', 'start')],
  ['work 22:00-30:00, after 31:00-32:00', undefined],
  ['after 18:00-17:00', 'overtime-after-ends-early', field('postOvertime', 'start'), field('postOvertime', 'start')],
  ['before 07:00-06:00', 'overtime-before-ends-early', field('preOvertime', 'end')],
  ['before 06:00-08:00, work 08:00-12:00', undefined],
  ['before 06:00-08:00, work 07:00-12:00', 'work-within-overtime', field(0, 'start')],
  ['before 09:00-10:00, work 08:00-12:00', undefined],
  ['before 09:00-, work 08:00-12:00', 'overtime-before-starts-late', field('preOvertime', 'start')],
  ['before -09:00, work 08:00-12:00', 'overtime-before-ends-late', field('preOvertime', 'end')],
])('%s: %s', (text, kind, emptied, picked) => {
  const fault = findTimeFault(formOf(text), picked)
  expect([fault?.kind, fault?.field]).toEqual([kind, emptied])
})

// Period 1 has no end, so period 2 has nothing to be compared with until `isToSave` takes period 1
// out. Then 11:00 meets the 12:00 of period 0. The places reported remain those in the form.
it('finds periods that overlap behind one that is not stored', () => {
  const form = formOf('work 08:00-12:00, work 12:30-, work 11:00-17:00')
  expect(findTimeFault(form)).toBeUndefined()
  expect(findTimeFault(form, undefined, true)).toMatchObject({ kind: 'work-overlaps', periods: [2, 0] })
})

it('leaves overtime alone that is switched off', () => {
  const form = formOf('before 09:00-07:00, work 08:00-17:00, after 16:00-15:00')
  form.allowOvertimeOptions = []
  expect([findTimeFault(form), findMissingTime(form)]).toEqual([undefined, undefined])
})

// `formOf` leaves both overtimes on, so the first row lacks all three, and work is named before
// either overtime.
it.each([
  ['work 08:00-', 'work'],
  ['before 06:00-, work 08:00-12:00', 'overtime-before'],
  ['before 06:00-07:00, work 08:00-12:00, after -', 'overtime-after'],
  ['before 06:00-07:00, work 08:00-12:00, after 13:00-14:00', undefined],
])('%s lacks: %s', (text, missing) => expect(findMissingTime(formOf(text))).toBe(missing))
