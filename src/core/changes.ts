/**
 * Saving a record that others may have changed since it was loaded: only what the user has changed goes over the
 * record as it stands now.
 */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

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
