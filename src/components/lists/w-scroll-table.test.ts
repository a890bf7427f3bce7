/*
 * Mounts the table with given columns and rows, and compares what it draws with what it emits.
 * mountTable gathers the events of all listeners in one array, so a test can check their order as
 * well as their values. Ticks are set from outside through parentSelectRows or by taps, and each
 * event carries the whole selection. The last test fakes the layout, which decides the rows that
 * are drawn.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import ScrollTable, { type ScrollTableColumn } from './w-scroll-table.vue'

// The last test replaces a method on the prototype that all elements share, so it has to be put
// back.
afterEach(() => vi.restoreAllMocks())

/** A table, and what it has told its page, in order. */
function mountTable(columns: ScrollTableColumn[], list: object[], slots = {}, props = {}) {
  const events: unknown[][] = []
  const listen = (name: string) => (value: unknown) => events.push([name, value])
  const table = mount(ScrollTable as any, {
    props: {
      columns,
      list,
      ...props,
      onCheckboxClick: listen('checkboxClick'),
      onRowClick: listen('rowClick'),
      onIncludesClick: listen('includesClick'),
      onIncludesClickPosition: listen('includesClickPosition'),
      onHandlebd: listen('handlebd'),
    },
    slots,
  })
  return {
    table,
    events,
    calls: table.vm as unknown as { parentSelectRows(rows: object[]): void },
    /** The boxes from the heading's down. */
    ticks: () => table.findAll('.tick').map((box) => box.attributes('aria-checked')),
    // In a table with checkboxes, box 0 is the heading's and row n has box n + 1.
    tick: (at: number) => table.findAll('.tick')[at]!.trigger('click'),
  }
}

it('ticks rows by their key, beside picks that are not in the list', async () => {
  const list = [{ id: 1 }, { id: 2 }]
  const { events, calls, ticks, tick } = mountTable([{ type: 'checkbox', field: 'id' }], list)
  // Takes the latest event away, so what is left at the end was told by something other than the
  // taps.
  const selection = () => events.pop()

  expect(ticks()).toEqual(['false', 'false', 'false'])
  // The text '2' ticks the row with the number 2. No row has 77, but it stays in the selection.
  calls.parentSelectRows([{ id: '2' }, { id: 77 }])
  await nextTick()
  // As many as rows, but not the same.
  expect(ticks()).toEqual(['mixed', 'false', 'true'])
  await tick(0)
  expect(selection()).toEqual(['checkboxClick', [{ id: '2' }, { id: 77 }, { id: 1 }]])
  expect(ticks()).toEqual(['true', 'true', 'true'])
  // With all rows ticked, the heading's box unticks those of the list, 1 and 2, and leaves 77.
  await tick(0)
  expect(selection()).toEqual(['checkboxClick', [{ id: 77 }]])
  await tick(2)
  expect(selection()).toEqual(['checkboxClick', [{ id: 77 }, { id: 2 }]])
  // The three taps have been popped. The one event left comes from parentSelectRows, which tells
  // of its selection too.
  expect(events.map(([name]) => name)).toEqual(['checkboxClick'])
})

it('never ticks rows that are refused', async () => {
  const list = [{ id: 1 }, { id: 2 }, { id: 3 }]
  const refuses = ({ id }: { id: number }) => id === 2
  const { events, calls, ticks, tick } = mountTable([{ type: 'checkbox', field: 'id' }], list, {}, { refuses })
  // Row 2 is handed over as well, but is dropped: the event tells of row 1 alone.
  calls.parentSelectRows(list.slice(0, 2))
  // Box 2 belongs to the refused row, so this tap adds no event.
  await tick(2)
  expect(events).toEqual([['checkboxClick', [{ id: 1 }]]])
  await tick(0)
  expect(events[1]).toEqual(['checkboxClick', [{ id: 1 }, { id: 3 }]])
  // The heading's box counts as ticked once all rows that aren't refused are.
  expect(ticks()).toEqual(['true', 'true', 'false', 'true'])
})

it('keeps one row ticked in a column for one', async () => {
  const { events, tick } = mountTable([{ type: 'radio', field: 'id' }], [{ id: 1 }, { id: 2 }])
  // A column for one has no box in its heading, so 0 is the first row here. The second tap on row
  // 1 tells of it again instead of unticking it.
  for (const row of [0, 1, 1]) await tick(row)
  expect(events).toEqual([1, 2, 2].map((id) => ['checkboxClick', [{ id }]]))
})

const row = { step_name: 'a', step_name_list: ['a', 'b'], finish_remark_7: 'late', staff_label: 'Ann', name: 'x' }
it.each([
  ['step_name', ['includesClick', { info: ['a', 'b'] }]],
  ['finish_remark_7', ['includesClick', { info: 'late' }]],
  ['staff_label', ['includesClickPosition', { info: 'Ann' }]],
  ['opration', ['handlebd', { val: row }]],
  ['name', undefined],
])('a tap on the cell of %s tells of the cell, then of the row', async (field, event) => {
  const { table, events } = mountTable([{ field }], [row])
  // Taps the element inside the cell, so that the cell's own event has to come before the row's.
  await table.find('[role=cell] > *').trigger('click')
  expect(events).toEqual([...(event ? [event] : []), ['rowClick', { item: row, index: 0 }]])
})

it("fills cells from the column's template, else the common one, else the row", () => {
  const columns: ScrollTableColumn[] = [
    { field: 'a', slot: 'own' },
    { field: 'b', slot: 'missing' },
    { type: 'self' },
    { type: 'operate' },
  ]
  // The first row fills four cells, one for each column, so slice(4) leaves those of the second
  // row, { a: 2, b: 3 }.
  const cells = (slots: object) =>
    mountTable(columns, [{ a: 1 }, { a: 2, b: 3 }], slots)
      .table.findAll('[role=cell]')
      .slice(4)
      .map((cell) => cell.text())
  // The common template fills just b, whose own one is missing. The columns with a type do without
  // it.
  expect(
    cells({ own: ({ text, index }: any) => `own ${text} ${index}`, cell: ({ text }: any) => `cell ${text}` }),
  ).toEqual(['own 2 1', 'cell 3', '2', ''])
  expect(cells({ operate: ({ item }: any) => `do ${item.a}` })).toEqual(['2', '3', '2', 'do 2'])
})

it('draws, of a long list, the rows near the window, and keeps the place of the others', async () => {
  let scrolled = 0
  // The height in px of one block of rows, not of a single row.
  const HEIGHT = 900
  // Stacks the blocks below each other and moves them up by what is scrolled: at 45000 px the top
  // of block 50 is 50 × 900 - 45000 = 0. It has to be a plain function, as it needs the element as
  // `this`.
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    // The heading is the first child.
    const block = [...this.parentElement!.children].indexOf(this) - 1
    return new DOMRect(0, block * HEIGHT - scrolled, 300, HEIGHT)
  })
  const { table } = mountTable(
    [{ field: 'id' }],
    Array.from({ length: 2000 }, (_, id) => ({ id })),
  )
  const shown = () => table.findAll('[role=cell]').map((cell) => Number(cell.text()))
  const scrollTo = async (top: number) => {
    scrolled = top
    dispatchEvent(new Event('scroll'))
    await nextTick()
  }
  await nextTick()
  expect(shown().length).toBeLessThan(100)

  // Brings block 50 to the top of the window. With 20 rows in a block, it holds rows 1000 to 1019.
  await scrollTo(50 * HEIGHT)
  expect(shown()).toEqual(expect.arrayContaining([1000, 1019]))
  await scrollTo(0)
  expect(shown()).not.toContain(1000)
  // Child 51 is block 50, after the heading. Its rows are gone, but it keeps its measured height,
  // so the rows below it don't move.
  expect((table.findAll('[role=table] > *')[51]!.element as HTMLElement).style.height).toBe(`${HEIGHT}px`)
})
