import type { Work } from './action'
import { isRefusal, type Answer } from './http'
import { sameId, type Id } from './ids'
import { perPage } from './per-page'
import { t } from './translation'

type Verdict = boolean | undefined

interface Addition<Row> {
  /** Tells this work from all others that may be under way, such as the same for another month. */
  about: string
  /** What the user wants. A record of something else isn't this one. */
  wish: unknown
  send: () => Promise<Answer<unknown>>
  /** The latest records. What was sent just now is among them. */
  latest: () => Promise<Row[]>
  /** Whether a new record may come from what was sent. Gives nothing where it doesn't say. */
  isSent: (row: Row) => Verdict | Promise<Verdict>
  /** What to say when this has arrived, but the user wants something else by then, if not the usual. */
  earlier?: string
  /** Loads what the user should look at, where he may have to decide. */
  reload?: () => unknown
}

/** The last try of each work: what it was for, and whether there is a record of it by now. */
const triesHere = perPage(() => new Map<string, { wish: string; earlier: string; isAdded: () => Promise<Verdict> }>())

/** Adds a record, once: after a lost answer, one that wasn't there before tells that it has arrived. */
export function addition<Row extends { id: Id }>(added: Addition<Row>): Work {
  const { about, send, latest, isSent, earlier = t('salary.earlier-arrived'), reload } = added
  const wish = JSON.stringify(added.wish)
  const tries = triesHere()

  /** Nothing for those who may not see such records: they may add them all the same. */
  const readFirst = () =>
    latest().catch((failure) => {
      if (!isRefusal(failure)) throw failure
    })

  return {
    about,
    async send() {
      tries.delete(about)
      const before = await readFirst()
      async function isAdded() {
        if (!before) return undefined
        const rows = (await latest()).filter(({ id }) => !before.some((known) => sameId(known.id, id)))
        const verdicts = await Promise.all(rows.map(isSent))
        return verdicts.includes(true) || (verdicts.includes(undefined) ? undefined : false)
      }
      tries.set(about, { wish, earlier, isAdded })
      return send()
    },
    async arrived() {
      const last = tries.get(about)
      // Without an answer to the first question nothing was sent.
      const isAdded = !!last && (await last.isAdded())
      if (isAdded === false || (isAdded && last!.wish === wish)) return isAdded
      void reload?.()
      return isAdded && last!.earlier
    },
  }
}
