/** What nearly every button does: ask, send once, say how it went. */
import { ref } from 'vue'
import { confirm, type DialogOptions } from '@/screen/dialogs'
import { withLoading } from '@/screen/loading'
import { topPage } from '@/screen/page-stack'
import { ApiFailure, type Answer } from './http'
import { backToast, toast } from './navigation'
import { t } from './translation'

interface ActionOptions extends DialogOptions {
  /** The question to answer before anything is sent. */
  ask?: string
  /** What to ask when the back end has a doubt, in the place of its own words. */
  doubt?: string
  /** Called before the back end's doubt is shown. */
  beforeDoubt?: () => void
  /** What to say of a success, in the place of the answer's message. */
  done?: string
  /** What to say of a failure, besides what the client has said, or how to tell it. */
  failed?: string | ((msg: string) => unknown)
  /** Stands under the loading mark. */
  loading?: string
  /** After a success, goes back so many pages in so many milliseconds. */
  back?: { delay: number; pages?: number }
}

/** The back end wants to be asked again by someone who has read its question. */
const IN_DOUBT = 4000

/** Says why a request has failed, unless the client has said it already. */
export function tellFailure(failure: unknown, otherwise = t('app.request-failed')) {
  if (!(failure instanceof ApiFailure)) throw failure
  const { code, msg } = failure
  const isTold = !!msg && !!code && code < 1000 && code !== 999
  if (!isTold) toast(msg || otherwise)
}

/** Shows the reason of a refusal where the client leaves that to the page: with codes from 1000 up. */
export function tellReason(failure: unknown) {
  if (failure instanceof ApiFailure && failure.code! >= 1000) toast(failure.msg)
}

/**
 * Sends a request under the loading mark, so that a second tap does nothing, and shows the answer's message. Where
 * the back end has a doubt, the user decides, and `send` is called again with `true`.
 * Resolves true when it has succeeded; of a failure the user has been told.
 */
export async function act(
  send: (isSure: boolean) => Promise<Answer<unknown>>,
  { ask, doubt, beforeDoubt, done, failed, loading, back, ...dialog }: ActionOptions = {},
): Promise<boolean> {
  const page = topPage.value
  if (ask && !(await confirm(ask, dialog))) return false
  for (let isSure = false; ; isSure = true) {
    try {
      const { msg } = await withLoading(send(isSure), loading)
      if (back) backToast(done ?? msg, back.delay, back.pages, page)
      else toast(done ?? msg)
      return true
    } catch (failure) {
      if (!(failure instanceof ApiFailure)) throw failure
      if (failure.code !== IN_DOUBT) {
        if (typeof failed === 'function') failed(failure.msg || t('app.request-failed'))
        else if (failed) {
          tellReason(failure)
          toast(failed)
        } else tellFailure(failure)
        return false
      }
      beforeDoubt?.()
      if (!(await confirm(doubt ?? failure.msg, dialog))) return false
    }
  }
}

/**
 * Work that may succeed only once: from the tap until the page is left, or until the work has failed, further taps
 * do nothing. `work` resolves true when it has succeeded.
 */
export function useOneRun(work: () => Promise<boolean>) {
  const isTaken = ref(false)

  async function run() {
    if (isTaken.value) return
    isTaken.value = true
    try {
      isTaken.value = await work()
    } catch (error) {
      isTaken.value = false
      throw error
    }
  }
  return { run, isTaken }
}
