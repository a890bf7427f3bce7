/*
 * Runs the popup against a small back end in memory, which filters by name and cuts pages from 30
 * categories. `open` mounts it with one chosen id and gives back what the tests tap and read with.
 * Requests settle in `flushPromises`, so each tap waits for its answer.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import SelectCategoryPop from './select-category-pop.vue'

vi.mock('@/core/http', () => ({ post: vi.fn() }))

const everything = Array.from({ length: 30 }, (_, at) => ({ id: at + 1, name: `Kind ${at + 1}` }))

/** Opens the popup with a category chosen. */
async function open(chosen: number | string) {
  vi.mocked(post).mockImplementation(async (_, { pageNo, pageSize, filter }: any) => {
    const found = everything.filter(({ name }) => name.includes(filter.name ?? ''))
    return { msg: '', data: { rows: found.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: found.length } }
  })
  const popup = mount(SelectCategoryPop, { props: { show: true, initialSelectedIds: [chosen] } })
  await flushPromises()
  const tap = async (selector: string, at = 0) => {
    await popup.findAll(selector)[at]!.trigger('click')
    await flushPromises()
  }
  return { popup, tap, confirmed: () => popup.emitted('confirm')?.[0] }
}

it('gives back the category that it was opened with, loaded or not', async () => {
  // The id is given as a text, yet finds the loaded category with the number 2.
  const near = await open('2')
  await near.tap('.sheet-confirm')
  expect(near.confirmed()).toEqual([[{ id: 2, name: 'Kind 2' }]])

  // Category 25 isn't on the first page, so there is no name to give with its id.
  const far = await open(25)
  await far.tap('.sheet-confirm')
  expect(far.confirmed()).toEqual([[{ id: 25 }]])
})

it('keeps a choice through a search, lists further pages, and lets it go at a second tap', async () => {
  const { popup, tap, confirmed } = await open('')
  await tap('.person', 4)
  // The mock compares the filter as it comes, and no name contains the spaces: a row is found only
  // if they are trimmed first.
  await popup.get('input').setValue(' 30 ')
  await popup.get('form').trigger('submit')
  await flushPromises()
  expect(popup.findAll('.person').map((row) => row.text())).toEqual(['Kind 30'])
  await tap('.van-icon-clear')
  await tap('.more-line button')
  expect(popup.findAll('.person')).toHaveLength(30)
  expect(popup.get('.chosen').text()).toBe('Kind 5')
  // The rows were loaded anew since the choice, and the second tap still has to clear it.
  await tap('.chosen')
  await tap('.sheet-confirm')
  expect(confirmed()).toEqual([[]])
})
