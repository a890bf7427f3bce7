/*
 * Mounts the page with a faked `post` that serves 34 styles page by page, and counts the radio
 * buttons after each step. Scrolling and tapping must share one page count, or styles would be
 * repeated or skipped.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { t } from '@/core/translation'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../../tests/page'
import Add from './add.vue'

const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))

const styles = Array.from({ length: 34 }, (_, at) => ({ id: at + 1, name: `Style ${at}` }))

it('lists more styles at every tap, also after some came by scrolling', async () => {
  post.mockImplementation(async (_path, { pageNo, pageSize }) => {
    // With ten to a page, the fourth slice runs from 30 to 40 and gives the last 4.
    return { data: { rows: styles.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: styles.length } }
  })
  const { page, wrapper } = onPage(() => () => h(Add))
  const more = () => wrapper.findAll('button').find((button) => button.text() === t('quality.Click-to-load-more'))
  // Waits for pending answers before it counts.
  const count = async () => (await flushPromises(), wrapper.findAll('[role="radio"]').length)
  expect(await count()).toBe(10)
  emit(page, 'reachBottom')
  expect(await count()).toBe(20)
  await more()!.trigger('click')
  expect(await count()).toBe(30)
  await more()!.trigger('click')
  expect(await count()).toBe(34)
  // All 34 are listed, so the button is gone.
  expect(more()).toBeUndefined()
})
