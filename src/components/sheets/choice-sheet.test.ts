/*
 * Checks the sheet that loads its choices from an address: paging, searching, and keeping picks
 * that the list no longer shows. Requests end in a mocked post, whose queued answers are used up
 * in the order of asking, so the order of the steps matters.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { listAt } from '@/core/paged-list'
import ChoiceSheet from './choice-sheet.vue'

interface Mill {
  id: number
  name: string
}

const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))
beforeEach(() => void post.mockReset())

const mills = (from: number, count: number) =>
  Array.from({ length: count }, (_, at): Mill => ({ id: from + at, name: `Mill ${from + at}` }))

it('loads a list, continues it, searches it once for each text, and remembers what was chosen without it', async () => {
  const sheet = mount(ChoiceSheet<Mill>, {
    props: { show: true, list: listAt<Mill>('/mills'), multiple: true, chosen: [2, '9'], pageSize: 3 },
  })
  const tap = async (selector: string, at = 0) => {
    await sheet.findAll(selector)[at]!.trigger('click')
    await flushPromises()
  }
  const search = async (text: string) => {
    await sheet.get('input').setValue(text)
    await sheet.get('form').trigger('submit')
    await flushPromises()
  }
  // An answer of rows alone: a full page may have a next one.
  post.mockResolvedValueOnce({ data: mills(1, 3) }).mockResolvedValueOnce({ data: mills(4, 1) })
  // The answers were queued after the mount, so the sheet is opened again to load them.
  await sheet.setProps({ show: false })
  await sheet.setProps({ show: true })
  await flushPromises()
  // The first answer has 3 rows for a page of 3 and no total, so the sheet offers a next page.
  await tap('.more-line button')
  await tap('[role=option]', 3)
  expect(sheet.findAll('[role=option]').map((row) => row.attributes('aria-selected'))).toEqual([
    'false',
    'true',
    'false',
    'true',
  ])
  // Forgets the calls for the pages, so that the check below sees those of the searches alone.
  post.mockClear()
  post.mockResolvedValueOnce({ data: { rows: mills(7, 1), total: 1 } })
  await search(' 7 ')
  // Without its spaces ' 7 ' was the same text, so this asks nothing.
  await search('7')
  expect(post.mock.calls).toEqual([['/mills', { pageNo: 1, pageSize: 3, filter: {}, op: {}, search: '7' }]])
  await tap('[role=option]')
  await tap('.sheet-confirm')
  // The given picks come first, then the tapped ones. No row with the id 9 has loaded, so it comes
  // back as its id alone.
  expect(sheet.emitted('confirm')).toEqual([[[mills(2, 1)[0], { id: '9' }, mills(4, 1)[0], mills(7, 1)[0]]]])

  // This list never answers, so the sheet can know the name of Mill 4 only from the choice before.
  post.mockReturnValueOnce(new Promise(() => {}))
  await sheet.setProps({ show: false, chosen: '4' })
  await sheet.setProps({ show: true })
  await tap('.sheet-confirm')
  expect(sheet.emitted('confirm')![1]).toEqual([mills(4, 1)])
})

it('searches when the field is left with another text, but not under the finger that chooses', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  post.mockImplementation(async (_, { search }) => ({ data: mills(search === '7' ? 7 : 1, 1) }))
  const sheet = mount(ChoiceSheet<Mill>, { props: { show: true, list: listAt<Mill>('/mills') } })
  await flushPromises()
  const leaveWith = async (text: string, isTap = false) => {
    await sheet.get('input').setValue(text)
    await sheet.get('input').trigger('focusout')
    // The tap comes after the field is left but before the timer runs, as it does under a finger.
    if (isTap) await sheet.get('[role=option]').trigger('click')
    vi.runAllTimers()
    await flushPromises()
    return sheet.get('[role=option]').text()
  }
  // The tap has called the search off, so the list is still the first one.
  expect(await leaveWith('7', true)).toBe('Mill 1')
  expect(await leaveWith('7')).toBe('Mill 7')
  await leaveWith('7 ')
  // The field was left three times, but there are two requests: the opening and '7'. The tap
  // stopped one search, and '7 ' is the text already found.
  expect(post.mock.calls.map(([, { search }]) => search)).toEqual(['', '7'])
  vi.useRealTimers()
})
