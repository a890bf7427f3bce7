import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { globals } from '@/screen'
import type { ImageList } from '@/services/files'
import FormUpload from './dromix-form-upload1.vue'

const stored = (name: string) => ({ url: `https://files.test/${name}`, path: `/${name}` })
const page = window as any

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  globals.isApp = true
  return () => {
    globals.isApp = false
    delete page.uploadFile
  }
})

/** A field within the phone app, and what the page hears from it. */
function field(modelValue: ImageList, maxCount?: number) {
  const heard: unknown[] = []
  const wrapper = mount(FormUpload, {
    props: {
      modelValue,
      maxCount,
      'onUpdate:modelValue': (list) => heard.push(list),
      onPicking: (isPicking) => heard.push(isPicking),
    },
  })
  /** The phone app's answer to a pick. */
  async function pick(answer: object) {
    page.uploadFile = vi.fn(({ method }) => page[`QEXApp_${method}`](answer))
    await wrapper.get('.add').trigger('click')
    await flushPromises()
    return heard.splice(0)
  }
  return { wrapper, heard, pick }
}

it.each<[string, object, ImageList | undefined]>([
  ['a list', { code: 200, data: [{ ...stored('b'), size: 5 }] }, [{ ...stored('b'), size: 5, type: 'image' }]],
  ['one record', { code: 200, data: stored('b') }, [{ ...stored('b'), size: undefined, type: 'image' }]],
  ['an address alone', { code: 200, data: { url: 'https://else.test/b' } }, ['https://else.test/b']],
  ['more than it was asked for', { code: 200, data: ['b', 'c', 'd'].map((url) => ({ url })) }, ['b', 'c']],
  ['a refusal', { code: 500, msg: 'no' }, undefined],
])('takes %s, and tells when the pick is over', async (_, answer, added) => {
  const { pick } = field([stored('a')], 3)
  const list = added && [[stored('a'), ...added]]
  expect(await pick(answer)).toEqual([true, ...(list ?? []), false])
  expect(page.uploadFile).toHaveBeenCalledWith(expect.objectContaining({ accept: 'image', count: 2 }))
})

it('takes out the picture whose mark was tapped, and adds no more than fit', async () => {
  const { wrapper, heard } = field([stored('a'), stored('b'), stored('c')], 3)
  expect(wrapper.find('.add').exists()).toBe(false)
  await wrapper.findAll('.remove')[1]!.trigger('click')
  expect(heard).toEqual([[stored('a'), stored('c')]])
})
