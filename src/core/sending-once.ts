import { topPage, type Page } from '@/screen/page-stack'
import type { Send } from './action'
import { handOver } from './hand-over'
import { inDoubt, isUnanswered, nothingSent, type Answer } from './http'
import { t } from './translation'
import { workMarks, type WorkMark } from './work-marks'

/** Tells the pages of this document from those of other web views and tabs. */
const DOCUMENT = Math.random().toString(36)
const nameOf = (page = topPage.value) => `${DOCUMENT} ${page?.key}`

/** What other pages of this phone are still sending, or have lost the answer to just now. */
export function worksElsewhere(page?: Page): string[] {
  const name = nameOf(page)
  return workMarks().flatMap((mark) => (mark.page === name ? [] : mark.works))
}

/** Whether any of these works are among them. */
export const isUnderWay = (works: string[], page?: Page) => worksElsewhere(page).some((work) => works.includes(work))

/**
 * Gives the `send` of work that moves money, goods or hours. On a slow line people don't wait: they leave the page, open
 * it again and do it once more, when nothing yet tells that the first request will arrive. So it asks where another page
 * has the same `works` under way, by names that hold on all pages of the phone, such as "pay 12". `look` is what the work
 * itself has to see before; its own question or refusal comes first, and alone. `tapped` is the page that it was begun on,
 * where another one may lie on top by the time that it is sent.
 */
export function sendingOnce(
  works: string[],
  request: (isSure: boolean) => Promise<Answer<unknown>>,
  look?: (isSure: boolean) => unknown,
  tapped?: Page,
): Send {
  const send: Send = async (isSure) => {
    const page = nameOf(tapped)
    const isOwn = (mark: WorkMark) => mark.page === page && mark.works.join() === works.join()
    const keep = (own: WorkMark[]) =>
      handOver('work_under_way', [...workMarks().filter((mark) => !isOwn(mark)), ...own])
    const begin = () => keep([{ works, page, since: Date.now() }])

    send.found = () => keep([])

    // Asked about behind the look, which may be older than the other page's answer. Pages that begin later ask themselves.
    const isDoubtful = !isSure && isUnderWay(works, tapped)
    const before = workMarks().filter(isOwn)
    begin()
    try {
      await look?.(isSure)
      if (isDoubtful) throw inDoubt(t('app.send-again'))
    } catch (failure) {
      // Nothing was sent. What got lost before may still arrive.
      keep(before)
      return nothingSent(failure)
    }
    try {
      const answer = await request(isSure)
      keep([])
      return answer
    } catch (failure) {
      if (isUnanswered(failure)) begin()
      else keep([])
      throw failure
    }
  }
  return send
}
