/*
 * Checks when the line reports its typed text after a blur: once, after a click that follows, or
 * by a timer if none does.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import FormLine from './form-line.vue'

it('takes the typed text after the tap that has left the field, or soon after it when there was none', async () => {
  vi.useFakeTimers()
  const line = mount(FormLine, { props: { label: 'Colours' } })
  const heard: string[] = []
  const button = document.body.appendChild(document.createElement('button'))
  button.onclick = (event) => {
    // The click doesn't bubble any further, and the text has to be taken all the same.
    event.stopPropagation()
    heard.push(`tapped after ${line.emitted('done')?.length ?? 0}`)
  }
  await line.get('input').trigger('blur')
  button.click()
  vi.runAllTimers()
  expect([heard, line.emitted('done')!.length]).toEqual([['tapped after 0'], 1])
  await line.get('input').trigger('blur')
  vi.runAllTimers()
  expect(line.emitted('done')).toHaveLength(2)
  vi.useRealTimers()
})
