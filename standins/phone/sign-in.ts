/** Whose phone it is. */
import { ownersMobile, signIn } from './back-end'
import { ask } from './dialogs'
import { element, find } from './element'
import { change, settings } from './settings'
import { views } from './web-views'

/** Signs in whoever the settings name, and asks for somebody else when that fails. */
export async function signInAtStart() {
  try {
    await signIn(settings.who || (await ownersMobile()))
  } catch (error) {
    await askWho((error as Error).message)
  }
}

let isAsking = false

/** A page has lost its login. It can't recover by itself, so all pages start anew with the new one. */
export async function signInAgain() {
  if (isAsking) return
  isAsking = true
  await askWho('The login is no longer valid.')
  isAsking = false
  restartPages()
}

export function restartPages() {
  views.forEach((view) => view.load())
}

let question: Promise<void> | undefined

/** Once at a time: who changes a setting beside the phone meanwhile isn't asked twice. */
function askWho(reason: string) {
  const mobile = element('input', { ariaLabel: 'Mobile', placeholder: 'Mobile', value: settings.who })
  const password = element('input', { ariaLabel: 'Password', placeholder: 'Password', type: 'password' })
  question ??= ask('Sign in', [element('p', {}, reason), mobile, password], {
    'Sign in': async () => {
      await signIn(mobile.value || (await ownersMobile()), password.value || undefined)
      change('who', mobile.value)
      find<HTMLSelectElement>('[name=who]').value = mobile.value
    },
  }).finally(() => (question = undefined))
  return question
}
