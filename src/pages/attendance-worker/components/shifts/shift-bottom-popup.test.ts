/*
 * Mounts the sheet, taps its buttons by their text, and compares the marked rows and the events
 * for the choice of a shift or a cycle.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import ShiftBottomPopup from './shift-bottom-popup.vue'

const early = { id: 1, bh: 'A', name: 'Early', time: '06:00-14:00' }
const late = { id: 2, bh: 'B', name: 'Late', time: '' }
const cycle = { id: 1, name: 'Two by two', days: 4, desc: 'A A rest rest' }
/**
 * Rest comes in two forms, by the id `rest` or by the flag `isRest`. Where cycles are hidden,
 * neither gets a row.
 */
const rests = [
  { id: 'rest', bh: 'X', name: 'Rest' },
  { id: 3, bh: 'X', name: 'Rest', isRest: 1 },
]

async function opened(tab: 0 | 1, props = {}) {
  const sheet = mount(ShiftBottomPopup, {
    props: { shiftList: [...rests, early, late], periodList: [cycle], ...props },
  })
  const open = async () => (sheet.vm.open(tab), await sheet.vm.$nextTick())
  await open()
  const tap = (text: string) =>
    sheet
      .findAll('button')
      .find((button) => button.text().includes(text))!
      .trigger('click')
  const marked = () => sheet.findAll('[aria-pressed=true]').map((row) => row.text())
  return { sheet, open, tap, marked }
}

it('keeps a chosen cycle beside the shift, also over a rest, and opens with nothing chosen', async () => {
  const { sheet, open, tap, marked } = await opened(1)
  await tap('Two by two')
  await tap('班次')
  await tap('Early')
  await tap('Late')
  expect(marked()).toEqual(['B - Late'])
  await tap('排休')
  // `[[]]` is one event without arguments.
  expect([marked(), sheet.emitted('set-rest')]).toEqual([[], [[]]])
  await tap('确定')
  await open()
  await tap('确定')
  // The tap on 班次 moved the first answer to tab 0, with the cycle kept. The second opening is back
  // on tab 1 and has lost it.
  expect(sheet.emitted('confirm')).toEqual([
    [{ tab: 0, shift: null, period: cycle }],
    [{ tab: 1, shift: null, period: null }],
  ])
  expect(sheet.emitted('close')).toBeUndefined()
})

it('shows only shifts, without the rows for rest, where no cycles are wanted', async () => {
  // Opened on tab 1, it still confirms as tab 0, since the cycles are hidden.
  const { sheet, tap } = await opened(1, { hidePeriod: true })
  expect(sheet.findAll('.row').map((row) => row.text())).toEqual(['A - Early06:00-14:00', 'B - Late'])
  await tap('Early')
  await tap('确定')
  expect(sheet.emitted('confirm')).toEqual([[{ tab: 0, shift: early, period: null }]])
  // A list of nothing but rests counts as empty.
  await sheet.setProps({ shiftList: rests })
  expect(sheet.text()).toContain('还没有班次')
})
