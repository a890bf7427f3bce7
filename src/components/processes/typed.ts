import { typedPrice } from '@/services/styles/processes'

/** The price that was typed. What is none disappears from the field as well. */
export function typed(event: Event) {
  const input = event.target as HTMLInputElement
  const price = typedPrice(input.value)
  if (price !== input.value) input.value = price
  return price
}
