/** What is changed of a style right in the list of styles. */
import { createTable, totalPrice } from './processes'
import { editStyle, getStyle, type Style } from './styles'

/** What sewing one piece costs. */
export function priceOf({ processs }: Pick<Style, 'processs'>) {
  return totalPrice(processs?.process ?? [])
}

/** Shows a style's prices to the workers, or hides them. Gives the style as it is now saved. */
export function switchPrices(listed: Style, isShown: boolean) {
  return changeStyle(listed, async ({ processs }) => {
    const process = (processs?.process ?? []).map((row) => ({ ...row, open: isShown }))
    await createTable({ mobile_price: isShown, many: processs?.many, type: processs?.type, process, name: '' })
    return { processs: { ...processs, mobile_price: isShown, process } }
  })
}

/**
 * Changes a few fields of a style, which is saved as a whole. So it is read first: the list may be older than the
 * prices that somebody has changed since. Where the back end has no more to say of it, the listed record counts.
 */
export async function changeStyle(listed: Style, change: (style: Style) => Promise<Partial<Style>>) {
  const style = { ...listed, ...(await getStyle(listed.id)) }
  const changed = { ...style, ...(await change(style)) }
  const saved = { ...changed, price: priceOf(changed) }
  await editStyle(saved)
  return saved
}
