import { mount } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { providePage } from '@/screen/page'
import type { Page } from '@/screen/page-stack'

/**
 * Runs a composable as the code of a page, and gives what it returned and the page to send events to. A function that
 * it returns draws the page.
 */
export function onPage<T>(setup: () => T, query: Record<string, string> = {}) {
  const events = ['show', 'hide', 'unload', 'reachBottom', 'pullDown', 'scroll', 'recovery']
  const listeners = Object.fromEntries(events.map((event) => [event, new Set()]))
  const page = { query, path: '/test', fullPath: '/test', listeners, channel: {} } as unknown as Page
  let result!: T
  const inner = defineComponent(() => {
    result = setup()
    return () => (typeof result === 'function' ? result() : null)
  })
  const wrapper = mount(
    defineComponent(() => {
      providePage(page)
      return () => h(inner)
    }),
  )
  return { result, page, wrapper }
}
