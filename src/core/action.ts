/** What nearly every button does: ask, send once, say how it went. */
import { confirm, type DialogOptions } from '@/screen/dialogs'
import { withLoading } from '@/screen/loading'
import { ApiFailure, type Answer } from './http'
import { toast } from './navigation'

interface ActionOptions extends DialogOptions {
  /** The question to answer before anything is sent. */
  ask?: string
  /** What to ask when the back end has a doubt, in the place of its own words. */
  doubt?: string
}

/** The back end wants to be asked again by someone who has read its question. */
const IN_DOUBT = 4000

/**
 * Sends a request under the loading mark, so that a second tap does nothing, and shows the answer's message. Where
 * the back end has a doubt, the user decides, and `send` is called again with `true`.
 * Resolves true when it has succeeded; of a failure the user has been told.
 */
export async function act(
  send: (isSure: boolean) => Promise<Answer<unknown>>,
  { ask, doubt, ...dialog }: ActionOptions = {},
): Promise<boolean> {
  if (ask && !(await confirm(ask, dialog))) return false
  for (const isSure of [false, true]) {
    try {
      const { msg } = await withLoading(send(isSure))
      toast(msg)
      return true
    } catch (failure) {
      if (!(failure instanceof ApiFailure)) throw failure
      const mayGoOn = !isSure && failure.code === IN_DOUBT && (await confirm(doubt ?? failure.msg, dialog))
      if (!mayGoOn) return false
    }
  }
  return false
}
