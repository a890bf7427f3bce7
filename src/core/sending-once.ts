import { topPage } from '@/screen/page-stack'
import type { Send } from './action'
import { handOver, readHandOver, type HandOver } from './hand-over'
import { inDoubt, isUnanswered, nothingSent, type Answer } from './http'
import { t } from './translation'

/** Until then the first request may still be under way. */
const MAY_BE_UNDER_WAY = 60_000

type Mark = HandOver['work_under_way'][number]

// The phone's clock may have been put back.
const isFresh = ({ since }: Mark) => Math.abs(Date.now() - since) < MAY_BE_UNDER_WAY
const marks = () => (readHandOver('work_under_way') ?? []).filter(isFresh)

/** Tells the pages of this document from those of other web views and tabs. */
const DOCUMENT = Math.random().toString(36)
const thisPage = () => `${DOCUMENT} ${topPage.value?.key}`

/** Whether another page of this phone is still sending any of these works, or has lost the answer just now. */
export function isUnderWay(works: string[]) {
  const page = thisPage()
  return marks().some((mark) => mark.page !== page && mark.works.some((work) => works.includes(work)))
}

/**
 * Gives the `send` of work that moves money, goods or hours. On a slow line people don't wait: they leave the page, open
 * it again and do it once more, when nothing yet tells that the first request will arrive. So it asks where another page
 * has the same `works` under way, by names that hold on all pages of the phone, such as "pay 12". `look` is what the work
 * itself has to see before; its own question or refusal comes first, and alone.
 */
export function sendingOnce(
  works: string[],
  request: (isSure: boolean) => Promise<Answer<unknown>>,
  look?: (isSure: boolean) => unknown,
): Send {
  const send: Send = async (isSure) => {
    const page = thisPage()
    const isOwn = (mark: Mark) => mark.page === page && mark.works.join() === works.join()
    const keep = (own: Mark[]) => handOver('work_under_way', [...marks().filter((mark) => !isOwn(mark)), ...own])
    const begin = () => keep([{ works, page, since: Date.now() }])

    send.found = () => keep([])

    // Asked about behind the look, which may be older than the other page's answer. Pages that begin later ask themselves.
    const isDoubtful = !isSure && isUnderWay(works)
    const before = marks().filter(isOwn)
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
