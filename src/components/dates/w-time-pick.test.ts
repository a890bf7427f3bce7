/*
 * Works the time picker through its popup, as a user would, and compares the events that the page
 * gets, in their order. openPicker mounts and opens it, and its helpers find wheels, boxes and
 * buttons in the whole document, because the popup isn't looked for inside the wrapper. The tests
 * cover a range, a single moment, the quick periods and, by itself, the dragging of one wheel. The
 * results depend on the faked present, 31 May 2024, 14:23:07.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { t } from '@/core/translation'
import TimePickItem from './w-time-pick-item.vue'
import TimePick, { type TimePickResult } from './w-time-pick.vue'

beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 4, 31, 14, 23, 7) }))
afterEach(() => {
  vi.useRealTimers()
  // The helpers search the whole document, so a popup or toast left over from one test would be
  // found by the next.
  document.body.innerHTML = ''
})

async function openPicker(props: InstanceType<typeof TimePick>['$props']) {
  const events: unknown[][] = []
  const picker = mount(TimePick, {
    props: {
      popup: true,
      ...props,
      'onUpdate:modelValue': (text: string) => events.push(['input', text]),
      onChange: (result: TimePickResult) => events.push(['change', result]),
      onClose: () => events.push(['close']),
    },
  })
  picker.vm.open()
  await nextTick()
  const tap = async (selector: string, at: number) => {
    document.querySelectorAll<HTMLElement>(selector)[at]!.click()
    await nextTick()
  }
  return {
    picker,
    events,
    tap,
    /** Turns one wheel, counted from the year's, to an entry. */
    turn: (wheel: number, entry: number) => tap(`.wheel:nth-child(${wheel + 1}) li`, entry),
    // The footer's first button gives up, its second one confirms.
    confirm: () => tap('footer button', 1),
    boxes: () => [...document.querySelectorAll('.sides button')].map((box) => box.textContent.trim()),
  }
}

it('refuses a range that runs backwards or too long, and hands over a good one', async () => {
  const { events, tap, turn, confirm, boxes } = await openPicker({ model: 'timePick', type: 'date', field: 'day' })
  const toasts = () => document.querySelector('.toast')?.textContent

  // An entry is an index in the wheel: 5 is June, which shortens the 31st to the 30th. The end
  // shows no date yet, but confirming compares the start with it all the same.
  await turn(1, 5)
  expect(boxes()).toEqual(['2024-06-30', t('common.end-time')])
  await confirm()
  expect(toasts()).toBe(t('common.prompt-begin-time-greater-than-end-time'))

  await turn(1, 0)
  await tap('.sides button', 1)
  await turn(1, 6)
  // Gives the first toast time to go, as toasts() reads the first one that it finds.
  vi.advanceTimersByTime(5000)
  await confirm()
  expect(toasts()).toBe(t('date.toast'))
  expect(events).toEqual([])

  // An end in July was too far from 30 January; 30 June is accepted.
  await turn(1, 5)
  await confirm()
  const [start, end] = ['2024-01-30 14:23:07', '2024-06-30 14:23:07']
  const times = [
    { date: start, value: +new Date(2024, 0, 30, 14, 23, 7) },
    { date: end, value: +new Date(2024, 5, 30, 14, 23, 7) },
  ]
  // Months count from 1 here, but from 0 in the Date calls above.
  const data = [
    [2024, 1, 30, 14, 23, 7],
    [2024, 6, 30, 14, 23, 7],
  ]
  // A range comes by the change event alone, without an update of the model, and keeps the clock
  // time although its type is a date.
  expect(events).toEqual([['change', { field: 'day', value: start, data, times }], ['close']])
})

it('begins with the whole day where it is told to', async () => {
  const { events, tap, turn, confirm } = await openPicker({ model: 'timePick', wholeDay: true })
  await turn(2, 9)
  await tap('.sides button', 1)
  // Hours begin at 0, so index 17 is 17 o'clock. The end started at 23:59:59, and turning the hour
  // leaves its 59 minutes and 59 seconds.
  await turn(3, 17)
  await confirm()
  const times = ['2024-05-10 00:00:00', '2024-05-31 17:59:59'].map((date) => expect.objectContaining({ date }))
  expect(events[0]).toEqual(['change', expect.objectContaining({ times })])
})

it('says what its page holds, also what that has set before the first tap', async () => {
  const modelValue: [string, string] = ['2024-03-05', '2024-04-07']
  const { picker, events, turn, tap, confirm, boxes } = await openPicker({
    model: 'timePick',
    type: 'date',
    modelValue,
  })
  await turn(1, 0)
  expect(boxes()).toEqual(['2024-01-05', '2024-04-07'])
  await tap('footer button', 0)
  picker.vm.open()
  await nextTick()
  // The January that was turned to and then given up is gone; the page's own days are back.
  expect(boxes()).toEqual(modelValue)
  await confirm()
  const times = modelValue.map((day) => expect.objectContaining({ date: `${day} 00:00:00` }))
  expect(events).toContainEqual(['change', expect.objectContaining({ times })])

  await picker.setProps({ modelValue: undefined })
  expect(boxes()).toEqual([t('common.begin-time'), t('common.end-time')])
})

// What the type doesn't ask for is set to zero: the whole clock for a date, only the seconds for a
// date with time.
it.each([
  ['date', '2024-05-31 00:00:00'],
  ['dateTime', '2024-05-31 14:23:00'],
] as const)('gives one moment of type %s as %s', async (type, date) => {
  const { events, confirm } = await openPicker({ type })
  await confirm()
  expect(events).toEqual([
    ['input', date],
    ['change', expect.objectContaining({ value: date, times: [{ date }, {}] })],
    ['close'],
  ])
})

it('forgets what was turned for one moment and not confirmed', async () => {
  const { picker, events, turn, tap, confirm } = await openPicker({ type: 'minute', modelValue: '2024-05-20 08:00:00' })
  await turn(3, 17)
  await tap('footer button', 0)
  picker.vm.open()
  await nextTick()
  await confirm()
  expect(events).toContainEqual(['input', '2024-05-20 08:00:00'])
})

it('offers whole periods at a tap', async () => {
  const { events, tap } = await openPicker({ model: 'timePick', dayListShow: true })
  // The third quick choice is the previous month, taken from 31 May. It reports at once, with no
  // confirming and no close event.
  await tap('.quick', 2)
  expect(events).toEqual([['change', { times: [{ date: '2024-04-01 00:00:00' }, { date: '2024-04-30 23:59:59' }] }]])
})

// Only rows that were passed completely count: 39 px is none, 41 px one and 85 px two. Pulling
// down leads to smaller entries, and a pull beyond the list stops at its first or last one.
it.each([
  [39, 5],
  [41, 4],
  [-41, 6],
  [-85, 7],
  [1000, 1],
  [-1000, 9],
])('a wheel dragged by %i px stops in whole rows', async (travel, expected) => {
  const wheel = mount(TimePickItem, { props: { data: [1, 2, 3, 4, 5, 6, 7, 8, 9], value: 5 } })
  await wheel.trigger('pointerdown', { pageY: 300 })
  await wheel.trigger('pointermove', { pageY: 300 + travel })
  await wheel.trigger('pointerup')
  // What a mouse sends at the end of a drag must not choose what lies under it.
  await wheel.find('li').trigger('click')
  // Exactly one report: the click on the first entry would have added a 1.
  expect(wheel.emitted('changev')).toEqual([[expected]])
})
