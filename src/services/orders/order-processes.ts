/** An order's own copy of its style's processes, with their prices. */
import { get } from '@/core/http'
import type { Id } from '@/core/ids'
import { sizeField } from './colour-table'
import type { ProcessRow } from '@/services/styles/styles'

export interface OrderProcess extends Pick<ProcessRow, 'name' | 'price' | 'size_price'> {
  /** Whether the process is priced by size. */
  many?: boolean
}

type PriceRow = Pick<OrderProcess, 'name' | 'price'> & Record<ReturnType<typeof sizeField>, string | number>

export async function getOrderProcesses(id: Id): Promise<OrderProcess[]> {
  const { data } = await get<{ process?: OrderProcess[] } | null>('/garment/product/orders/get', { id })
  return data?.process ?? []
}

/** A row per process, and the sizes that any of them has a price for, in the order in which they first come. */
export function pricesBySize(processes: OrderProcess[]) {
  const sizes = new Set<string>()
  const rows = processes.map(({ name, price, many, size_price }) => {
    const row: PriceRow = { name, price }
    for (const entry of (many && size_price) || []) {
      const [size] = entry.sizes
      if (size === undefined) continue
      sizes.add(size)
      row[sizeField(size)] = Number(entry.price) ? entry.price! : ''
    }
    return row
  })
  return { sizes: [...sizes], rows }
}
