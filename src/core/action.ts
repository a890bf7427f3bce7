/** What nearly every button does: ask, send once, say how it went. */
import { confirm, type DialogOptions } from '@/screen/dialogs'
import { withLoading } from '@/screen/loading'
import { ApiFailure, type Answer } from './http'
import { toast } from './navigation'

interface ActionOptions extends DialogOptions {
  /** The question to answer before anything is sent. */
  ask?: string
}

/**
 * Sends a request under the loading mark, so that a second tap does nothing, and shows the answer's message.
 * Resolves true when it has succeeded; of a failure the user has been told.
 */
export async function act(send: () => Promise<Answer<unknown>>, { ask, ...dialog }: ActionOptions = {}) {
  if (ask && !(await confirm(ask, dialog))) return false
  try {
    const { msg } = await withLoading(send())
    toast(msg)
    return true
  } catch (failure) {
    if (failure instanceof ApiFailure) return false
    throw failure
  }
}
