/*
 * Mounts both pickers on a made-up page and works them as a user would, by tapping, searching and
 * confirming. What counts is what they leave in the store under `checkList` and `checkListFull`.
 * Requests and going back are mocked, while the rest of those two modules stays real, so an
 * `ApiFailure` here is the one that the pickers see. What a picker should begin with has to be
 * stored before `open`, which mounts it and waits for its first requests.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, type Component } from 'vue'
import { ApiFailure } from '@/core/http'
import { t } from '@/core/translation'
import { getStored, setStored } from '@/screen'
import { providePage } from '@/screen/page'
import { closed } from '@/screen/page-stack'
import { onPage } from '../../../tests/page'
import SelectPersonnel from './selectPersonnel.vue'
import SelectStaff from './selectStaff.vue'

const { post, navigateBack } = vi.hoisted(() => ({ post: vi.fn(), navigateBack: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))
vi.mock('@/core/navigation', async (original) => ({ ...(await original<object>()), navigateBack }))

/**
 * Ann has id 1, Bob 2 and Cid 3, which the numbers expected below refer to. Zoe, with id 9, is
 * never in an answer.
 */
const people = ['Ann', 'Bob', 'Cid'].map((realname, at) => ({ id: at + 1, realname, avatar: [], pos: null }))

beforeEach(() => {
  localStorage.clear()
  navigateBack.mockReset()
  // Giving the implementation anew undoes the one that a test has put in its place. Names are
  // matched by case: "i" finds only Cid, "n" only Ann, and an empty search finds all three.
  post.mockImplementation(async (path: string, { filter = {}, search = '' }) => {
    if (path.includes('position')) return { data: { rows: [{ id: 7, name: 'Cutter' }], total: 1 } }
    const rows = people.filter(({ realname }) => realname.includes(search || filter.realname || ''))
    return { data: { rows, total: rows.length } }
  })
})

async function open(component: Component, item?: object) {
  const { page } = onPage(() => {}, item && { item: JSON.stringify(item) })
  const acceptStaff = vi.fn()
  page.channel.acceptStaff = acceptStaff
  // The page is provided by a parent, since a component can't inject what it provides itself.
  const wrapper = mount(defineComponent(() => (providePage(page), () => h(component))))
  await flushPromises()
  const tap = async (text: string) => {
    // Of several elements that begin with the text, the last is tapped. Without a match the test
    // fails here with a TypeError.
    const ends = wrapper.findAll('button, .person, .van-checkbox').filter((element) => element.text().startsWith(text))
    await ends[ends.length - 1]!.trigger('click')
    await flushPromises()
  }
  const search = async (text: string) => {
    await wrapper.find('input').setValue(text)
    await wrapper.find('form').trigger('submit')
    await flushPromises()
  }
  // Sees only rows that are on the screen: somebody may be chosen and still be missing here.
  const chosen = () => wrapper.findAll('.person.chosen .person-name').map((name) => name.text())
  return { page, wrapper, tap, search, chosen, acceptStaff }
}

const SELECT_ALL = t('announcement.Select-All')
const CONFIRM = t('common.confirm')

it('begins with what the opener has stored, and hands positions and staff back once', async () => {
  setStored('selectPersonnelConfig', { type: 3, staff_ids: [1] })
  // This goes before `staff_ids` above: were Ann, id 1, chosen from the start, the tap on her
  // below would take her away instead of adding her last.
  setStored('selectPersonnelInit', { depList: [{ id: 7, name: 'Cutter' }], staffList: [{ id: 9, realname: 'Zoe' }] })
  const { page, tap, chosen, acceptStaff } = await open(SelectPersonnel, { type: 2 })
  expect(chosen()).toEqual(['Cutter'])
  await tap(t('fixedProcess.staff'))
  await tap('Cid')
  await tap('Ann')
  await tap(CONFIRM)
  // The second tap must do nothing, hence the single `navigateBack` below.
  await tap(CONFIRM)

  const chosenNow = { dep_id: [7], dep_names: ['Cutter'], staff_id: [9, 3, 1], staff_names: ['Zoe', 'Cid', 'Ann'] }
  expect(getStored('checkListFull')).toEqual({ type: 3, ...chosenNow })
  expect(getStored('checkList')).toEqual({ type: 3, list: [7] })
  expect(acceptStaff).toHaveBeenCalledWith(chosenNow)
  expect(navigateBack).toHaveBeenCalledTimes(1)
  closed(page)
  expect([getStored('selectPersonnelConfig'), getStored('selectPersonnelInit')]).toEqual([undefined, undefined])
})

it('selects everybody on the list, found or not, and lets the others be', async () => {
  const { wrapper, tap, search, chosen } = await open(SelectPersonnel, { staffOnly: true, staff_ids: [2] })
  await search('i')
  // Bob is chosen from the start, but the search shows only Cid.
  expect(chosen()).toEqual([])
  await tap(SELECT_ALL)
  await search('Zoe')
  expect(wrapper.text()).toContain(t('fixedProcess.nobody-found', { name: 'Zoe' }))
  // Where nobody is found, those chosen so far are listed instead.
  expect(chosen()).toEqual(['Bob', 'Cid'])
  await search('i')
  // Cid, the only one found, is chosen already, so this tap takes him away again and leaves Bob,
  // who isn't listed.
  await tap(SELECT_ALL)
  await tap(CONFIRM)
  expect(getStored('checkListFull')).toMatchObject({ type: 1, dep_id: [], staff_id: [2] })
})

it('selects everybody of a long list, however many have loaded, and nobody when they can’t be read', async () => {
  const ids = Array.from({ length: 47 }, (_, at) => at + 1)
  // Whatever page is asked for, the answer starts at the first person, so only a `pageSize` of 47
  // or more brings everybody.
  post.mockImplementation(async (_, { pageSize }) => ({
    data: { rows: ids.slice(0, pageSize).map((id) => ({ id, realname: `Person ${id}` })), total: ids.length },
  }))
  const { tap, chosen } = await open(SelectPersonnel, { staffOnly: true, staff_ids: ['2'] })
  // Set after `open`, whose own requests would otherwise use up the failure.
  post.mockRejectedValueOnce(new ApiFailure({ code: 500, msg: '' }))
  await tap(SELECT_ALL)
  expect(chosen()).toEqual(['Person 2'])
  await tap(SELECT_ALL)
  await tap(CONFIRM)
  // The id given as '2' stays as it was and counts as the same person as 2: 47 entries, none
  // twice.
  expect(getStored('checkListFull').staff_id).toEqual(['2', ...ids.filter((id) => id !== 2)])
})

it('chooses one staff member at most when the opener wants one', async () => {
  const { wrapper, tap, chosen } = await open(SelectPersonnel, { staffOnly: true, multiple: false, staff_ids: [2, 3] })
  await tap('已选员工')
  // Both people given stay chosen at first. The first cross belongs to Bob, which leaves Cid, and
  // from then on a tap replaces the choice.
  await wrapper.find('.van-icon-cross').trigger('click')
  expect(chosen()).toEqual(['Cid'])
  await tap('Ann')
  expect(chosen()).toEqual(['Ann'])
  await tap('Ann')
  expect(chosen()).toEqual([])
})

it('begins with the approvers of before, and hands them over in the order of ticking, listed or not', async () => {
  const approver = (staff_id: number, realname: string) => ({ staff_id, realname, avatar: [] })
  setStored('chosenApprovers', [approver(9, 'Zoe'), approver(3, 'Cid')])
  const { tap, search, chosen } = await open(SelectStaff)
  expect(chosen()).toEqual(['Cid'])
  await search('Bob')
  // Ticks Bob alone, as the list holds nobody else at this moment.
  await tap(SELECT_ALL)
  await search('n')
  await tap('Ann')
  await search('')
  await tap('Cid')
  await tap(CONFIRM)
  // Zoe was there before, Bob and Ann follow as ticked, and Cid is gone because his tap unticked
  // him.
  const list = [approver(9, 'Zoe'), approver(2, 'Bob'), approver(1, 'Ann')]
  expect(getStored('checkList')).toEqual({ type: 1, list })
  expect(post.mock.lastCall![1]).toMatchObject({ filter: { login_status: 1 } })
})
