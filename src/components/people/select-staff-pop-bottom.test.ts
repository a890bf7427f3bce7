/*
 * Plays the user of the staff sheet, once with a list that is given and once with staff loaded
 * through a mocked post. open mounts the sheet and returns helpers that tap, search, scroll and
 * reopen, each of which waits for the answers before the next step. Most checks compare the
 * confirmed picks over several openings, as each opening begins with initialSelectedIds again.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import BottomSheet from '@/components/sheets/bottom-sheet.vue'
import SelectStaff from './select-staff-pop-bottom.vue'

/**
 * vi.mock moves above the imports, so its factory can use only variables that are hoisted as well.
 */
const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))
vi.mock('@/core/navigation', () => ({ toast: vi.fn() }))
// mockReset returns the mock, and Vitest would call a returned function as a clean-up. `void`
// keeps it back.
beforeEach(() => void post.mockReset())

type Props = InstanceType<typeof SelectStaff>['$props']

async function open(props: Props) {
  // Without the stub the content would be moved out of the wrapper, where findAll doesn't look.
  const sheet = mount(SelectStaff, { props: { show: true, ...props }, global: { stubs: { teleport: true } } })
  await flushPromises()
  const tap = async (selector: string, at = 0) => {
    await sheet.findAll(selector)[at]!.trigger('click')
    await flushPromises()
  }
  return {
    sheet,
    tap,
    // New props arrive while the sheet closes, so they are in place when it opens.
    reopen: async (changed: Props = {}) => {
      await sheet.setProps({ ...changed, show: false })
      await sheet.setProps({ show: true })
      await flushPromises()
    },
    names: () => sheet.findAll('.person-name').map((name) => name.text()),
    chosen: () => sheet.findAll('.person.chosen .person-name').map((name) => name.text()),
    confirmed: () => sheet.emitted('confirm')?.map(([picks]) => picks),
    search: async (text: string) => {
      await sheet.find('input').setValue(text)
      await sheet.find('form').trigger('submit')
      await flushPromises()
    },
    toEnd: async () => {
      // Stands in for scrolling to the end, which needs a layout.
      sheet.findComponent(BottomSheet).vm.$emit('end', new Event('scroll'))
      await flushPromises()
    },
  }
}

/**
 * The name may be in realname or name, and the position in pos or posName. The last entry has no
 * id and can't be picked.
 */
const group = [
  { id: 1, realname: 'Ann', mobile: '138', pos: { name: 'Cutter' } },
  { id: 2, name: 'Bob', mobile: '139', posName: '' },
  { name: 'Nobody', posName: 'Cook' },
]

it('picks several of a given list, whatever a search leaves on the screen', async () => {
  const { tap, reopen, search, names, chosen, confirmed, sheet } = await open({
    list: group,
    multiple: true,
    clearable: true,
    initialSelectedIds: ['2', null],
  })
  expect(sheet.findAll('.person-detail').map((line) => line.text())).toEqual(['138 · Cutter', '139', 'Cook'])
  // The text '2' picks the id 2, and null picks nobody.
  expect(chosen()).toEqual(['Bob'])
  await tap('.person', 0)
  // A tap on the entry without an id changes nothing, so two are confirmed: Bob, who was picked at
  // first, then Ann.
  await tap('.person', 2)
  await tap('.sheet-confirm')
  const both = [
    { id: 2, name: 'Bob' },
    { id: 1, name: 'Ann' },
  ]
  expect(confirmed()).toEqual([both])
  expect(Object.keys(sheet.emitted()).filter((event) => /close|show/.test(event))).toEqual(['close', 'update:show'])

  await reopen()
  // Ann was confirmed, but the ids given to the sheet are still the same, so it begins with Bob
  // alone.
  expect(chosen()).toEqual(['Bob'])
  await tap('.person', 0)
  // The spaces are cut off, and the number finds Ann. Bob leaves the screen but stays picked.
  await search(' 138 ')
  expect(names()).toEqual(['Ann'])
  await tap('.sheet-confirm')
  expect(confirmed()![1]).toEqual(both)
  // A given list is searched on the spot.
  expect(post).not.toHaveBeenCalled()
})

it('gives up a single pick, by a second tap or by the reset', async () => {
  const { tap, chosen, confirmed, sheet } = await open({ list: group, clearable: true, initialSelectedIds: [1] })
  await tap('.person', 1)
  expect(chosen()).toEqual(['Bob'])
  await tap('.person', 1)
  expect(chosen()).toEqual([])
  expect(sheet.findAll('header button')).toHaveLength(2)
  await tap('.person', 0)
  // The reset confirms an empty choice at once, without a tap on the confirm button.
  await tap('header button', 1)
  expect(confirmed()).toEqual([[]])
})

it('gives whoever was chosen by a search once more, with the name, though others are listed and were tapped', async () => {
  // Zoe is found only by a search for a name. Without one the answer is the group, which she isn't
  // in.
  post.mockImplementation(async (_, { filter }) => ({
    data: { rows: filter.realname ? [{ id: 30, realname: 'Zoe' }] : group, total: 48 },
  }))
  const { tap, reopen, search, confirmed } = await open({})
  await search('Zoe')
  await tap('.person')
  await tap('.sheet-confirm')
  // Only the id 30 is given now, so the name has to come from the choice before.
  await reopen({ initialSelectedIds: [30] })
  // Picks somebody else, and the cancel after it must drop that pick.
  await tap('.person')
  await tap('.sheet-cancel')
  await reopen()
  await tap('.sheet-confirm')
  expect(confirmed()).toEqual([[{ id: 30, name: 'Zoe' }], [{ id: 30, name: 'Zoe' }]])
})

it("loads the company's staff page by page, and searches after the answer that it waits for", async () => {
  const rows = (...ids: number[]) => ({ data: { rows: ids.map((id) => ({ id, realname: `S${id}` })), total: 3 } })
  let answerLate!: (answer: object) => void
  // The answers in the order of asking: page 1, a failure, page 2 held back until answerLate, and
  // the search.
  post
    .mockResolvedValueOnce(rows(1, 2))
    .mockRejectedValueOnce(new Error())
    .mockReturnValueOnce(new Promise((answer) => (answerLate = answer)))
    .mockResolvedValueOnce(rows(9))
  const { toEnd, tap, search, names } = await open({ pageSize: 2 })
  expect(names()).toEqual(['S1', 'S2'])
  await toEnd()
  // The page that failed once more.
  await tap('.more-line button')
  await search('x')
  // The search waits, as one request is still out.
  expect(post).toHaveBeenCalledTimes(3)
  // This answer belongs to the list before the search, so S3 is never shown, and the search goes
  // out now.
  answerLate(rows(3))
  await flushPromises()
  expect(names()).toEqual(['S9'])

  const active = { filter: { login_status: 1 }, op: { login_status: 'EQ' } }
  // Page 2 is asked for twice, since the number rises only after an answer. The search drops the
  // condition on login_status, so it isn't limited to active staff.
  expect(post.mock.calls.map(([, query]) => query)).toEqual([
    { pageNo: 1, pageSize: 2, ...active },
    { pageNo: 2, pageSize: 2, ...active },
    { pageNo: 2, pageSize: 2, ...active },
    { pageNo: 1, pageSize: 2, filter: { realname: 'x' }, op: { realname: 'LIKE' }, json: { role_id: 'NUM' } },
  ])
})
