/** Items by what they have in common, in the order in which that first comes. */
export function groupBy<Item, Key>(items: Item[], keyOf: (item: Item) => Key): [key: Key, group: Item[]][] {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return [...groups]
}
