/** The systems around the front end, played on one server: back end, object storage, map service and phone app. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { createBackend } from './backend'
import { PASSWORD } from './backend/factory/people/people'
import { demoLogin } from './backend/sessions'
import { mapService } from './map'
import { phone } from './phone'
import { createStorage } from './storage'

type Handler = (request: IncomingMessage, response: ServerResponse) => void

/** Goes first into the head of a front end in the phone's frame, before all of its scripts. */
export const ATTACH_TO_PHONE = 'parent.phone && parent.phone.attach(window)'

export function isInPhone(address = '') {
  return /[?&]phone=/.test(address)
}

interface Options {
  /** There is a real one: the demo factory stays away. */
  hasBackEnd?: boolean
  /** Those of the front end. */
  settings?: Record<string, string | undefined>
}

/** Answers what belongs to a stand-in, and says whether it did. */
export function createStandIns({ hasBackEnd = false, settings = process.env }: Options = {}) {
  const builtInKey = settings.VITE_SCRAMBLE_KEY || '-VLQR-'
  const signIn = hasBackEnd ? forgetDemoLogin : signInVisitor
  const backend = createBackend({ builtInKey })
  const storage = createStorage()
  const mounts: Record<string, Handler> = {
    ...(!hasBackEnd && { '/fast/com': (request, response) => backend.handle(request, response) }),
    '/storage': (request, response) => storage.handle(request, response),
    '/map': mapService(),
    '/phone': phone(builtInKey, hasBackEnd ? '' : PASSWORD),
  }

  return function answer(request: IncomingMessage, response: ServerResponse): boolean {
    if (signIn(request, response)) return true
    const path = request.url!.split('?')[0]!
    const mount = Object.keys(mounts).find((mount) => path === mount || path.startsWith(`${mount}/`))
    if (!mount) return false
    request.url = request.url!.slice(mount.length).replace(/^(?!\/)/, '/')
    mounts[mount]!(request, response)
    return true
  }
}

/**
 * Whoever opens the plain address is the factory's owner: the launch cookies say so, as a real opener's would. With
 * `?workshop` it is the head of the workshop that sews for the factory, with `?factory` the owner again: these lead on to
 * the plain address, where a reload keeps whoever has signed in since. Says whether it did.
 */
function signInVisitor(request: IncomingMessage, response: ServerResponse) {
  const [, , who] = /^\/(index\.html)?(?:\?(workshop|factory)?.*)?$/.exec(request.url!) ?? []
  const isDocument = /^\/(index\.html)?(\?|$)/.test(request.url!)
  if (isDocument && (who || !/(^|; )Token=/.test(request.headers.cookie ?? ''))) {
    const { token, key } = demoLogin(who === 'workshop' ? 'demo-workshop' : 'demo-owner')
    response.setHeader('Set-Cookie', [`Token=${token}; Path=/`, `k=${key}; Path=/`])
  }
  if (who) response.writeHead(302, { Location: '/' }).end()
  return !!who
}

/** A browser that has seen the demo factory would bring its login to the real back end, again and again. */
function forgetDemoLogin(request: IncomingMessage, response: ServerResponse) {
  if (/(^|; )Token=demo-/.test(request.headers.cookie ?? '')) {
    response.setHeader('Set-Cookie', ['Token=; Path=/; Max-Age=0', 'k=; Path=/; Max-Age=0'])
  }
  return false
}
