import type { Work } from './action'
import type { Answer } from './http'
import type { Id } from './ids'
import { perPage } from './per-page'
import { sendingOnce } from './sending-once'
import { t } from './translation'

/** Gives nothing where nobody can tell. */
export type Verdict = boolean | undefined

export interface Attempt {
  /** By what its page knows it again, as `Work` says. */
  about: Id
  /** By what all pages of the phone know the money, goods or hours that it moves, such as "pay 12" for each order. */
  works: string[]
  /** What the user wants. What has arrived of an earlier try may be something else. */
  wish: unknown
  /** Looks how things stand right before it is sent, and gives what tells afterwards whether it has arrived. */
  look: () => Promise<() => Promise<Verdict>>
  send: () => Promise<Answer<unknown>>
  /** What to say when this has arrived, but the user wants something else by then, if not the usual. */
  earlier?: string
  /** Loads what the user should look at, where he may have to decide. */
  reload?: () => unknown
}

/** The last try of each work. Without one, nothing was sent. */
const triesHere = perPage(
  () => new Map<unknown, { wish: string; earlier: string; hasArrived: () => Promise<Verdict> }>(),
)

/** Work that remembers its last try: after a lost answer it finds out what has become of that. */
export function attempt({
  about,
  works,
  look,
  send,
  earlier = t('salary.earlier-arrived'),
  reload,
  ...tried
}: Attempt): Work {
  const wish = JSON.stringify(tried.wish)
  const tries = triesHere()
  let hasArrived: () => Promise<Verdict>
  return {
    about,
    works,
    send: sendingOnce(
      works,
      () => {
        tries.set(about, { wish, earlier, hasArrived })
        return send()
      },
      async () => {
        tries.delete(about)
        hasArrived = await look()
      },
    ),
    async arrived() {
      const last = tries.get(about)
      const isThere = !!last && (await last.hasArrived())
      if (isThere === false || (isThere && last!.wish === wish)) return isThere
      await reload?.()
      return isThere && last!.earlier
    },
  }
}
