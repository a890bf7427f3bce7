/** An order's own copy of its style's processes, with their prices. */
import { isOn } from '@/core/values'
import { sizeField } from './colour-table'
import type { OrderProcess } from './orders'

type PriceRow = Pick<OrderProcess, 'name' | 'price'> & Record<ReturnType<typeof sizeField>, string | number>

/** A row per process, and the sizes that any of them has a price for, in the order in which they first come. */
export function pricesBySize(processes: Pick<OrderProcess, 'name' | 'price' | 'many' | 'size_price'>[]) {
  const sizes = new Set<string>()
  const rows = processes.map(({ name, price, many, size_price }) => {
    const row: PriceRow = { name, price }
    for (const entry of (isOn(many) && size_price) || []) {
      const [size] = entry.sizes ?? []
      if (size === undefined) continue
      sizes.add(size)
      row[sizeField(size)] = Number(entry.price) ? entry.price! : ''
    }
    return row
  })
  return { sizes: [...sizes], rows }
}
