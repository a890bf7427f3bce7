/** What the phone itself shows over a page. */
import { element, find } from './element'

/**
 * Asks the person who holds the phone. Every choice is a button, the first one also the Enter key, and the promise
 * gives what the chosen one returns. When it throws, the dialog says why and stays.
 */
export function ask<Result>(
  title: string,
  content: (Node | string)[],
  choices: Record<string, () => Result | Promise<Result>>,
): Promise<Result> {
  return new Promise((resolve) => {
    const trouble = element('p', { className: 'trouble' })
    const buttons = Object.entries(choices).map(([label, choose], at) =>
      element('button', {
        type: at ? 'button' : 'submit',
        textContent: label,
        onclick: async (event) => {
          event.preventDefault()
          try {
            resolve(await choose())
            dialog.remove()
          } catch (error) {
            trouble.textContent = (error as Error).message
          }
        },
      }),
    )
    const form = element('form', {}, element('h2', {}, title), ...content, trouble, element('footer', {}, ...buttons))
    const dialog = element('dialog', { open: true, ariaLabel: title, testId: 'dialog' }, form)
    find('#screen').append(dialog)
    form.querySelector('input')?.focus()
  })
}

const WITH_TICK = 'success'
const USUAL_TIME = 1500

/** A later toast replaces an earlier one. */
export function toast({ title = '', icon = '', image = '', duration = USUAL_TIME }) {
  find('#toast')?.remove()
  const shown = element(
    'div',
    { id: 'toast', role: 'status', testId: 'toast' },
    icon === WITH_TICK ? `✓ ${title}` : title,
  )
  if (image) shown.prepend(element('img', { src: image }))
  find('#screen').append(shown)
  setTimeout(() => shown.remove(), duration)
}
