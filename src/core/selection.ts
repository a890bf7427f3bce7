/**
 * Lists of records, such as those that the user has chosen, in the order of choosing. One field tells records apart,
 * whatever else they hold, so a choice outlives the lists that it was made from.
 */

/** 5 and "5" are one id. A record without any is the same as itself only. */
function keyOf(record: object, field: string) {
  const id = (record as Record<string, unknown>)[field]
  return id === undefined || id === null || id === '' ? record : String(id)
}

/** Asks of any record whether it is among the chosen ones, which may be thousands: `list.every(among(chosen))`. */
export function among(chosen: object[], field = 'id') {
  const keys = new Set(chosen.map((record) => keyOf(record, field)))
  return (record: object) => keys.has(keyOf(record, field))
}

/** Those of the records that aren't among the others: `[...rows, ...without(further, rows)]` lists none twice. */
export function without<Item extends object>(items: Item[], others: object[], field = 'id') {
  const isOther = among(others, field)
  return items.filter((item) => !isOther(item))
}

/** The records of a list, each once, as it first comes. */
export function distinct<Item extends object>(list: Item[], field = 'id'): Item[] {
  const byKey = new Map<unknown, Item>()
  for (const item of list) {
    const key = keyOf(item, field)
    if (!byKey.has(key)) byKey.set(key, item)
  }
  return [...byKey.values()]
}

export function toggle<Item extends object>(chosen: Item[], item: Item, field = 'id'): Item[] {
  const others = without(chosen, [item], field)
  return others.length < chosen.length ? others : [...chosen, item]
}

/** Adds what is missing of a list or, when nothing is, takes all of it out. Choices from elsewhere stay. */
export function toggleAll<Item extends object>(chosen: Item[], list: Item[], field = 'id'): Item[] {
  const missing = without(list, chosen, field)
  return missing.length ? [...chosen, ...distinct(missing, field)] : without(chosen, list, field)
}
