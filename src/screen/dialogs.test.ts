/*
 * Checks that a question whose work asks another one gives way to it, yet still resolves with what
 * that work returned.
 */
import { expect, it, vi } from 'vitest'
import { confirm } from './dialogs'

/** In ms: the dialog's code is fetched with the first question. */
const LONGEST = 20_000

async function press(question: string) {
  const button = await vi.waitFor(() => {
    expect(document.querySelector('.van-dialog__message')?.textContent).toBe(question)
    const button = document.querySelector<HTMLElement>('.van-dialog__confirm')!
    // Both questions use one dialog, whose button may still be loading from the first; a click
    // then would go unheard.
    expect(button.className).not.toContain('loading')
    return button
  }, LONGEST)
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
