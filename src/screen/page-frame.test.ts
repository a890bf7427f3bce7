import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import { onPullDown } from './page'
import { definePages } from './page-code'
import PageFrame from './page-frame.vue'
import { pages, startPages } from './page-stack'

async function open(path: string, page: object) {
  vi.stubGlobal('scrollTo', () => {})
  const view = { render: () => h('button', { class: 'again' }) }
  // Vue takes the default export out of a loaded module only if it is marked as one.
  const code = async () => ({ __esModule: true, default: page })
  definePages({ loading: view, failed: view, unknown: code }, { [`./${path}.vue`]: code })
  history.replaceState(null, '', `#/${path}`)
  // The stack is shared by the tests of this module; emptied, it holds just the new page at index
  // 0.
  pages.length = 0
  startPages()
  const frame = mount(PageFrame, {
    props: { page: pages[0]! },
    global: { config: { errorHandler: () => {}, warnHandler: () => {} } },
    attachTo: document.body,
  })
  await flushPromises()
  await vi.dynamicImportSettled()
  return frame
}

it('is pulled down by its content only, and moves neither sheets nor bars', async () => {
  const refresh = vi.fn(() => new Promise<void>((done) => setTimeout(done)))
  const frame = await open('pages/operation-log/index', {
    setup() {
      onPullDown(refresh)
      const fixed = { style: 'position: fixed' }
      return () => [h('ul'), h('div', { ...fixed, class: 'sheet' }, h('p')), h('footer', fixed)]
    },
  })
  // Taken before any pull, to show later that pulling left the markup of content, sheet and bar
  // untouched.
  const drawn = frame.findAll('ul, .sheet, footer').map(({ element }) => element.outerHTML)
  const sign = frame.get<HTMLElement>('.pull-sign').element

  async function pull(from: string, x: number, y: number) {
    const touch = (clientX: number, clientY: number) => ({ touches: [{ clientX, clientY }] })
    await frame.get(from).trigger('touchstart', touch(0, 0))
    await frame.get(from).trigger('touchmove', touch(x / 2, y / 2))
    await frame.get(from).trigger('touchmove', touch(x, y))
    // Read before the finger lifts, since the sign goes back to 0 afterwards.
    const moved = sign.style.transform
    await frame.get(from).trigger('touchend')
    return moved
  }
  for (const [from, x, y] of [
    ['.sheet p', 0, 300],
    ['footer', 0, 300],
    ['ul', 300, 100],
    ['ul', 0, -300],
  ] as const) {
    expect(await pull(from, x, y)).toBe('translateY(0px)')
  }
  expect(refresh).not.toHaveBeenCalled()

  // A slight drift of 10 px sideways still counts as a pull; 300 px of finger move the sign by 90.
  expect(await pull('ul', 10, 300)).toBe('translateY(90px)')
  expect(frame.findAll('ul, .sheet, footer').map(({ element }) => element.outerHTML)).toEqual(drawn)
  await vi.waitFor(() => expect(sign.style.transform).toBe('translateY(0px)'))
  expect(refresh).toHaveBeenCalledOnce()
})

it('shows the view to try again in the place of a page that can’t be drawn, and only there', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const record = ref<{ name: string } | null>({ name: 'a' })
  const frame = await open('pages/model/list', {
    setup: () => () => h('p', { onClick: () => Promise.reject(new Error('no drawing')) }, record.value!.name),
  })
  await frame.get('p').trigger('click')
  expect(frame.text()).toBe('a')
  // Drawing again now reads a name from null and throws, whereas the rejected click before it left
  // the page standing.
  record.value = null
  await flushPromises()
  expect(frame.find('.again').exists()).toBe(true)
})
