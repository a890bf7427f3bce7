/** What nearly every button does: ask, send once, say how it went. */
import { ref } from 'vue'
import { confirm, notify, type DialogOptions } from '@/screen/dialogs'
import { withLoading } from '@/screen/loading'
import { onPageShow } from '@/screen/page'
import { topPage, type Page } from '@/screen/page-stack'
import type { PageAddress } from '@/screen/page-table'
import { showToast } from '@/screen/toast'
import { ApiFailure, IN_DOUBT, isRefusal, isUnanswered, type Answer } from './http'
import type { Id } from './ids'
import { backLater, isMovingOn, openLater, redirectLater, sayAgain, toast } from './navigation'
import { perPage } from './per-page'
import { t } from './translation'

export interface ActionOptions extends DialogOptions {
  /** The question to answer before anything is sent. */
  ask?: string
  /** What to ask when the back end has a doubt, in the place of its own words. */
  doubt?: string
  /** Called before the back end's doubt is shown. */
  beforeDoubt?: () => void
  /** What to say of a success, in the place of the answer's message. */
  done?: string
  /** What to say of a success whose answer says nothing, if not the usual. */
  success?: string
  /** Tells of a success in a dialog of this title, which waits for the user. */
  notice?: string
  /** Stands beside the words of a success. */
  icon?: 'success'
  /** What to say of a failure, besides what the client has said, or how to tell it. */
  failed?: string | ((msg: string) => unknown)
  /** What to say of a failure for which nobody gives a reason. */
  otherwise?: string
  /** Stands under the loading mark. */
  loading?: string
  /** After a success, goes back so many pages in so many milliseconds. */
  back?: { delay: number; pages?: number }
  /** After a success, opens another page in the place of this one. */
  next?: { delay: number; url: PageAddress }
  /** The same, but above this one. */
  above?: { delay: number; url: PageAddress }
}

/** What is sent. Where the back end has a doubt and the user has none, it is sent again with `true`. */
export interface Send {
  (isSure: boolean): Promise<Answer<unknown>>
  /** Called when what got lost has arrived. */
  found?: () => void
}

/**
 * Something to do that must not happen twice: what is sent, and how to find out whether it has arrived. What gives such
 * work is a noun. After a `removal` the record is gone, after a `cancellation` it is still there, but doesn't count.
 */
export interface Work {
  send: Send
  /**
   * Tells after a request without an answer whether it has arrived. It then counts as done; if not, the next tap looks
   * once more before it sends. Where nobody can tell, this loads what the user should look at, gives nothing, and the
   * next tap asks. While it fails, taps only look, and send nothing. Where the user wants something else by then than
   * what has arrived, this gives the words that tell him so.
   */
  arrived?: () => Promise<boolean | string | undefined>
  /**
   * By what its page knows it again: what got lost is looked for before the next work of the same name. A form has one,
   * whatever is typed or ticked since: too narrow a name sends things twice. A status, a removal and the like have their
   * kind and ids: too wide a name holds up other work.
   */
  about: Id
  /**
   * For whom or what it is, where one name holds for many: after the silence of a slow back end, only work for one of them
   * asks before it is sent again.
   */
  works?: string[]
}

/** Says why a request has failed, unless the client has said it already. */
export function tellFailure(failure: unknown, otherwise = t('app.request-failed')) {
  if (!(failure instanceof ApiFailure)) throw failure
  const { code, msg } = failure
  const isTold = !!msg && !!code && code < 1000 && code !== 999
  if (!isTold) toast(msg || otherwise)
}

/** Says why something wasn't saved. Without an answer it may have been, all the same. */
export function tellUnsaved(failure: unknown, otherwise?: string) {
  if (isUnanswered(failure)) toast(t('app.may-have-arrived'))
  else tellFailure(failure, otherwise)
}

/** Shows the reason of a refusal where the client leaves that to the page: with codes from 1000 up. */
export function tellReason(failure: unknown) {
  if (failure instanceof ApiFailure && failure.code! >= 1000) toast(failure.msg)
}

/** What got lost may still be under way for so long. */
const MAY_ARRIVE = 3000

/** Looks for what got lost, and not before it has had the time to arrive. */
export async function lookLate<T>(lostAt: number, look: () => Promise<T>) {
  // The phone's clock may have been put back.
  await new Promise((done) => setTimeout(done, Math.min(lostAt + MAY_ARRIVE - Date.now(), MAY_ARRIVE)))
  return look()
}

/** Work of which nobody knows whether it has arrived. */
interface Lost {
  at: number
  send: Send
  /** By what `asks` knows it: its name, with each that it was for. */
  marks: string[]
}

const unclear = perPage(() => ({
  lost: new Map<string, Lost>(),
  /**
   * What may still be done: nobody could tell, or the back end was slow and may go on with it. That a look finds no change
   * then proves nothing, and only the user can decide to send it again.
   */
  asks: new Set<string>(),
}))

/** Says that it has succeeded, and leads on from the page where it began. */
function endWell(msg: string, options: ActionOptions, page?: Page) {
  const { done, success = t('app.has-arrived'), notice, icon = 'none', back, next, above } = options
  const words = done ?? (msg || success)
  if (notice) void notify(words, { title: notice })
  else showToast({ title: words, icon })
  if (back) backLater(back.delay, back.pages, page)
  if (next) redirectLater(next.url, next.delay, page)
  if (above) openLater(above.url, above.delay, page)
}

function tellRefusal(failure: ApiFailure, { failed, otherwise }: ActionOptions) {
  if (typeof failed === 'function') failed(failure.msg || t('app.request-failed'))
  else if (failed) {
    tellReason(failure)
    toast(failed)
  } else tellFailure(failure, otherwise)
}

/**
 * Does its work under the loading mark, so that a second tap does nothing, and shows the answer's message. Where the
 * back end has a doubt, the user decides.
 * Resolves true when it has succeeded; of a failure the user has been told.
 */
export async function act(work: Send | Work, options: ActionOptions = {}): Promise<boolean> {
  const { lost } = unclear()
  const isDone = await perform(work, options)
  // What got lost may have arrived by the time that a locked phone shows the page.
  sayAgain(lost.has(nameOf(work)) ? t('app.may-have-arrived') : undefined)
  return isDone
}

const nameOf = (work: Send | Work) => (typeof work === 'function' ? '' : String(work.about))

async function perform(work: Send | Work, options: ActionOptions): Promise<boolean> {
  const { send, arrived, works = [''] } = typeof work === 'function' ? { send: work } : work
  const { ask, doubt, beforeDoubt, loading } = options
  const page = topPage.value
  const { lost: waiting, asks } = unclear()
  const name = nameOf(work)
  const marks = works.map((one) => `${name} ${one}`)
  const mayBeDone = () => marks.some((one) => asks.has(one))

  function succeed(msg: string) {
    waiting.delete(name)
    endWell(msg, options, page)
    return true
  }

  /** Looks whether lost work has arrived, and says so. Gives nothing where it hasn't, or where nobody can tell. */
  async function findOut(lost: Lost, look: NonNullable<Work['arrived']>): Promise<boolean | undefined> {
    const [answer] = await withLoading(Promise.allSettled([look()]), loading)
    if (answer.status === 'rejected') {
      // What has arrived may have to be changed, and that can be refused.
      if (isRefusal(answer.reason)) tellFailure(answer.reason, t('app.no-answer'))
      else toast(t('app.no-answer'))
      return false
    }
    for (const one of lost.marks) {
      if (answer.value) asks.delete(one)
      else if (answer.value === undefined) asks.add(one)
    }
    if (answer.value) lost.send.found?.()
    if (typeof answer.value === 'string') {
      waiting.delete(name)
      return (toast(answer.value), false)
    }
    if (answer.value) return succeed(t('app.has-arrived'))
  }

  /** Without an answer the work may have been done all the same. */
  async function lose(failure: ApiFailure): Promise<boolean> {
    const lost: Lost = { at: Date.now(), send, marks }
    waiting.set(name, lost)
    // A slow back end may still do an earlier try, whatever has become of this one.
    if (failure.isSlow || wasUnclear) for (const one of marks) asks.add(one)
    if (!arrived) return (tellUnsaved(failure), false)
    const isDone = await findOut(lost, arrived)
    if (isDone === undefined) toast(t(mayBeDone() ? 'app.may-have-arrived' : 'app.not-sent'))
    return !!isDone
  }

  if (ask && !(await confirm(ask, options))) return false
  const before = waiting.get(name)
  if (arrived && before) {
    const isDone = await findOut(before, () => lookLate(before.at, arrived))
    if (isDone !== undefined) return isDone
  }
  const wasUnclear = mayBeDone()
  if (arrived && wasUnclear) {
    if (!(await confirm(t('app.send-again'), options))) return false
    // It may have arrived while the question stood there.
    const isDone = before && (await findOut(before, arrived))
    if (isDone !== undefined) return isDone
  }
  waiting.delete(name)
  for (const one of marks) asks.delete(one)
  for (let isSure = false; ; isSure = true) {
    try {
      const { msg } = await withLoading(send(isSure), loading)
      return succeed(msg)
    } catch (failure) {
      if (!(failure instanceof ApiFailure)) throw failure
      if (!failure.code) return lose(failure)
      if (failure.code !== IN_DOUBT) return (tellRefusal(failure, options), false)
      beforeDoubt?.()
      if (!(await confirm(doubt ?? failure.msg, options))) return false
    }
  }
}

/**
 * Work that runs once at a time: until it has ended, further taps do nothing, nor do they while the page is then about
 * to be left or covered.
 */
export function useOneRun<Args extends unknown[]>(work: (...args: Args) => Promise<boolean | void>) {
  const isTaken = ref(false)
  let isRunning = false
  // Whoever comes back to the page may do it again, unless it only waits for him to leave.
  onPageShow(() => (isTaken.value = isRunning || isMovingOn()))

  async function run(...args: Args) {
    if (isTaken.value) return
    isTaken.value = isRunning = true
    try {
      await work(...args)
    } finally {
      isRunning = false
      isTaken.value = isMovingOn()
    }
  }
  return { run, isTaken }
}

/** In ms: whoever taps steadily, to remove one row after another, is slower. */
const DOUBLE_TAP = 300
/** Whoever waits for an answer taps when nothing has moved yet. */
const JUST_MOVED = 500

/**
 * Where the next row moves up under the finger: runs only for the first half of a double tap, and for none just after a
 * request has ended, when the rows have only now moved. Where nothing moves but a second tap would undo the first, `about`
 * names what was tapped, and taps on other things count at once.
 */
export function firstTap<Args extends unknown[]>(run: (...args: Args) => unknown, about?: (...args: Args) => Id) {
  let restsUntil = 0
  let before: Id | undefined
  const rest = (time: number) => (restsUntil = Date.now() + time)
  return (...args: Args) => {
    const tapped = about?.(...args)
    const left = restsUntil - Date.now()
    // The phone's clock may have been put back.
    if (tapped === before && left > 0 && left <= JUST_MOVED) return
    before = tapped
    const work = run(...args)
    rest(DOUBLE_TAP)
    let isRequest = false
    setTimeout(() => (isRequest = true))
    void Promise.resolve(work).finally(() => isRequest && rest(JUST_MOVED))
  }
}
