import { createTable, totalPrice } from '@/services/processes'
import { editStyle, type Style } from '@/services/styles'

/** What sewing one piece costs. */
export function priceOf({ processs }: Style) {
  return totalPrice(processs?.process ?? [])
}

/** Shows a style's prices to the workers, or hides them. Gives the style as it is now saved; the given one stays. */
export async function switchPrices(style: Style, isShown: boolean) {
  const { many, type, process } = style.processs!
  const rows = process.map((row) => ({ ...row, open: isShown }))
  await createTable({ mobile_price: isShown, many, type, process: rows, name: '' })
  return saveStyle({ ...style, processs: { ...style.processs, mobile_price: isShown, process: rows } })
}

/** Saves a style as its list holds it, with the price that the list shows. */
export async function saveStyle(style: Style) {
  const saved = { ...style, price: priceOf(style) }
  await editStyle(saved)
  return saved
}
