/*
 * Plays the phone app to the picture field and checks what the page hears of each pick. The field
 * calls window.uploadFile with the name of a method, and the app answers by calling a global
 * function of that name. Around each new list the page hears true when the pick begins and false
 * when it is over. One test joins two fields with usePicking, which decides whether the form may
 * be sent.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { globals } from '@/screen'
import { confirm } from '@/screen/dialogs'
import type { ImageList } from '@/services/files'
import FormUpload from './dromix-form-upload1.vue'
import { usePicking } from './picking'

vi.mock('@/screen/dialogs', () => ({ confirm: vi.fn() }))

const stored = (name: string) => ({ url: `https://files.test/${name}`, path: `/${name}` })
const page = window as any

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  globals.isApp = true
  // Vitest runs a function returned from beforeEach after the test. globals and window are shared
  // by the tests, so both are put back.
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
    // This app answers within the call itself, before uploadFile returns.
    page.uploadFile = vi.fn(({ method }) => page[`QEXApp_${method}`](answer))
    await wrapper.get('.add').trigger('click')
    await flushPromises()
    return heard.splice(0)
  }
  return { wrapper, heard, pick }
}

// Of three places one is taken, so two pictures are asked for and the third one sent is dropped. A
// picture without a path is kept as its bare address. A refusal adds no list, but still ends the
// pick.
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

it('lets the user decide whether a form goes without a picture, once for each pick that the phone app leaves open', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let answer = () => {}
  // Keeps the answer back. Each pick replaces the variable, so pick() returns the one that belongs
  // to its own call.
  page.uploadFile = ({ method }: any) => (answer = () => page[`QEXApp_${method}`]({ code: 200, data: [] }))
  const { setPicking, isComplete } = usePicking()
  const fields = [0, 1].map(() => mount(FormUpload, { props: { onPicking: setPicking } }))
  async function pick(at: number) {
    await fields[at]!.get('.add').trigger('click')
    await vi.advanceTimersByTimeAsync(1000)
    return answer
  }
  async function expectQuestion(isAsked: boolean, isSure = false) {
    vi.mocked(confirm).mockReset().mockResolvedValue(isSure)
    // The form may go if nobody had to be asked, or if the user agreed.
    expect(await isComplete()).toBe(isSure || !isAsked)
    expect(confirm).toHaveBeenCalledTimes(Number(isAsked))
  }

  const answerFirst = await pick(0)
  await expectQuestion(true)
  await expectQuestion(true, true)
  // Agreeing has emptied the list of open picks, so the same pick isn't asked about twice.
  await expectQuestion(false)

  const answerSecond = await pick(0)
  const answerOther = await pick(1)
  // This late answer belongs to the first field's earlier pick and must not end its second one.
  // The other field's answer ends only its own, so one pick stays open and the question comes
  // again.
  answerFirst()
  answerOther()
  await flushPromises()
  await expectQuestion(true)
  answerSecond()
  await flushPromises()
  await expectQuestion(false)
})

it('takes out the picture whose mark was tapped, and adds no more than fit', async () => {
  const { wrapper, heard } = field([stored('a'), stored('b'), stored('c')], 3)
  // With three of three pictures there is no place left to add one.
  expect(wrapper.find('.add').exists()).toBe(false)
  await wrapper.findAll('.remove')[1]!.trigger('click')
  expect(heard).toEqual([[stored('a'), stored('c')]])
})
