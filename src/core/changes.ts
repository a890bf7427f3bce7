/**
 * Saving a record that others may have changed since it was loaded: only what the user has changed goes over the
 * record as it stands now.
 */
import type { Work } from './action'
import { isUnanswered, refused, type Answer } from './http'
import { perPage } from './per-page'
import { t } from './translation'

/** By value, in whatever order the members stand. */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one, sorted) === JSON.stringify(other, sorted)

function sorted(_name: string, value: unknown) {
  const isRecord = typeof value === 'object' && value && !Array.isArray(value)
  return isRecord ? Object.fromEntries(Object.entries(value).sort()) : value
}

const copy = <T>(record: T): T => JSON.parse(JSON.stringify(record))

/** How to join both sides' changes of a member. Without that the user's own value holds. */
type Joins<T> = { [Name in keyof T]?: (before: T[Name], after: T[Name], now: T[Name]) => T[Name] }

/** The record as it stands `now`, with what the user has changed between `before` and `after`. */
export function layChanges<T extends object>(before: T, after: T, now: T, joins: Joins<T> = {}): T {
  const result = { ...now }
  for (const name of Object.keys(after) as (keyof T)[]) {
    if (isSame(before[name], after[name])) continue
    const join = isSame(before[name], now[name]) ? undefined : joins[name]
    result[name] = join ? join(before[name], after[name], now[name]) : after[name]
  }
  return result
}

/** A list as it stands now, without what the user has taken out and with what he has added. */
export function layList<Item>(before: Item[], after: Item[], now: Item[], keyOf: (item: Item) => unknown = String) {
  const keys = (items: Item[]) => new Set(items.map(keyOf))
  const [old, kept, present] = [keys(before), keys(after), keys(now)]
  return [
    ...now.filter((item) => kept.has(keyOf(item)) || !old.has(keyOf(item))),
    ...after.filter((item) => !old.has(keyOf(item)) && !present.has(keyOf(item))),
  ]
}

interface Saving<T> {
  loaded: T
  /** Gives the record as it stands now. */
  read: () => Promise<T>
  /** Lays the changes between `before` and `after` over it. */
  lay: (before: T, after: T, now: T) => T
  write: (merged: T) => Promise<Answer<unknown>>
}

/**
 * Gives the function with which a page saves its record, as often as it takes. Changes whose answer got lost may have
 * arrived: they then count as saved, and what the user takes back afterwards is a change like any other.
 */
export function savingChanges<T>({ loaded, read, lay, write }: Saving<T>) {
  let before = copy(loaded)
  let sent = before

  async function readNow() {
    const now = await read()
    if (isSame(lay(before, sent, now), now)) before = sent
    return now
  }

  return async (after: T): Promise<Answer<unknown>> => {
    const now = await readNow().catch((failure) => {
      // Only of an earlier try can anything have arrived.
      const isUnsent = isUnanswered(failure) && before === sent
      throw isUnsent ? refused(t('app.request-failed')) : failure
    })
    sent = copy(after)
    try {
      const answer = await write(lay(before, sent, now))
      before = sent
      return answer
    } catch (failure) {
      if (!isUnanswered(failure)) {
        sent = before
        throw failure
      }
      await readNow()
      if (before !== sent) throw refused(t('app.not-sent'))
      return { msg: t('app.has-arrived'), data: undefined }
    }
  }
}

interface Adding<T> {
  write: (draft: T) => Promise<Answer<unknown>>
  /** Finds the record that was `sent`, and gives the function that saves its changes. */
  find: (sent: T) => Promise<((draft: T) => Promise<unknown>) | undefined>
}

/**
 * Gives the work that adds a record, once. Where only its answer got lost, what the user has changed since then is saved
 * with the record that has arrived.
 */
export function savingNew<T>({ write, find }: Adding<T>) {
  const lastTry = perPage((): { sent?: T; saveChanges?: (draft: T) => Promise<unknown> } => ({}))

  return (draft: T): Work => {
    const last = lastTry()
    return {
      about: 'new',
      send() {
        last.sent = copy(draft)
        last.saveChanges = undefined
        return write(draft)
      },
      async arrived() {
        last.saveChanges ??= await find(last.sent!)
        if (!last.saveChanges) return false
        if (isSame(last.sent, draft)) return true
        // If this answer gets lost as well, nobody knows what is stored.
        last.sent = undefined
        await last.saveChanges(draft)
        return true
      },
    }
  }
}
