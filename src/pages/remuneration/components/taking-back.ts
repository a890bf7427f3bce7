/** Taking settled and paid wages back. Doing it twice does no harm. */
import { act } from '@/core/action'
import { isUnanswered, type Answer } from '@/core/http'
import { t } from '@/core/translation'
import { confirm } from '@/screen/dialogs'

/**
 * Asks first; after a refusal the question stays. Resolves true when the page's list is to load anew: also after a lost
 * answer, since only the list tells then what can still be taken back.
 */
export function takeBack(
  question: string,
  cancel: () => Promise<Answer<unknown>>,
  title = t('salary.Attention'),
): Promise<boolean> {
  async function work() {
    let isLost = false
    const isDone = await act(() =>
      cancel().catch((failure) => {
        isLost = isUnanswered(failure)
        throw failure
      }),
    )
    return isDone || isLost
  }
  return confirm(question, { title, work })
}

/** Asks about a part of a settlement by the name that the user knows it by, or about a whole one by its last day. */
export const cancelQuestion = (name?: string | null) => `${t('salary.cancel-currently-selected-date')}(${name ?? ''})`
