import { isUnanswered } from './http'

const PAUSE = 1500

/**
 * Reads once more when the first answer got lost. For figures beside a list: while the list has come, the page offers no
 * "try again" for them.
 */
export async function askTwice<T>(ask: () => Promise<T>): Promise<T> {
  try {
    return await ask()
  } catch (failure) {
    if (!isUnanswered(failure)) throw failure
    await new Promise((done) => setTimeout(done, PAUSE))
    return ask()
  }
}
