import { expect, it, vi } from 'vitest'
import { confirm } from './dialogs'

async function press(question: string) {
  await vi.waitFor(() => expect(document.querySelector('.van-dialog__message')?.textContent).toBe(question))
  const button = document.querySelector<HTMLElement>('.van-dialog__confirm')!
  await vi.waitFor(() => expect(button.className).not.toContain('loading'))
  button.click()
}

it.each([true, false])(
  'takes the answer to what the work of a question asks, and how that ended: %s',
  async (isDone) => {
    const work = async () => (await confirm('Once more?')) && isDone
    const answer = confirm('Delete?', { work })
    await press('Delete?')
    await press('Once more?')
    expect(await answer).toBe(isDone)
  },
)
