import type { Work } from './action'
import { attempt, type Attempt, type Verdict } from './attempt'
import { nothingIfRefused } from './http'
import { sameId, type Id } from './ids'
import { findRows, type ListAddress } from './paged-list'

interface Addition<Row> extends Omit<Attempt, 'works' | 'look'>, Partial<Pick<Attempt, 'works'>> {
  /** Without `works`, all pages of the phone know it by this name, too: it then says for which month, bundle or the like. */
  about: string
  /** The latest records. What was sent just now is among them. Gives nothing where that isn't sure. */
  latest: () => Promise<Row[] | undefined>
  /** Whether a new record may come from what was sent. Gives nothing where it doesn't say. */
  isSent: (row: Row) => Verdict | Promise<Verdict>
  /** Not every such record is among the latest, so that to find none proves nothing. */
  isHidden?: boolean
}

/** Of a long list, the newest records. Gives nothing where the back end lists others first: new ones may lie beyond them. */
export async function findNewest<Row extends { id: Id }>(address: ListAddress<Row>, query: object, isQuiet?: boolean) {
  const { rows, total } = await findRows(address, { pageNo: 1, pageSize: 20, ...query }, isQuiet)
  const areAll = !!total && rows.length >= total
  const areFalling = rows.every(({ id }, at) => !at || Number(id) <= Number(rows[at - 1]!.id))
  return areAll || areFalling ? rows : undefined
}

/** Adds a record, once: after a lost answer, one that wasn't there before tells that it has arrived. */
export function addition<Row extends { id: Id }>({ latest, isSent, isHidden, ...added }: Addition<Row>): Work {
  /** Nothing for those who may not see such records: they may add them all the same. */
  const readFirst = () => latest().catch(nothingIfRefused)

  return attempt({
    works: [added.about],
    ...added,
    async look() {
      const before = await readFirst()
      return async () => {
        const now = before && (await latest())
        if (!now) return undefined
        const rows = now.filter(({ id }) => !before.some((known) => sameId(known.id, id)))
        const verdicts = await Promise.all(rows.map(isSent))
        if (verdicts.includes(true)) return true
        return isHidden || verdicts.includes(undefined) ? undefined : false
      }
    },
  })
}
