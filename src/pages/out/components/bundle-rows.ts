/** The bundles of an order with what is typed for each. That outlives a reload, as long as the bundle is the same. */
import { computed, reactive, shallowRef } from 'vue'
import { toast } from '@/core/navigation'
import { decimalNumber } from '@/core/numbers'
import { useRecord } from '@/core/record'
import { t } from '@/core/translation'
import { zero } from '@/core/values'
import type { OutgoingBundle, OutgoingOrder } from '@/services/outsourcing/outgoing-orders'

export interface Typed {
  /** What the field began with, or the text in it. */
  quantity: number | string
  remark?: string
}

type BundleRow = OutgoingBundle & { typed: Typed }

/** `propose` gives the quantity that stands in a bundle's field at first. */
export function useBundleRows(ask: () => Promise<OutgoingOrder>, propose: (bundle: OutgoingBundle) => number | '') {
  const { record: order, load, end } = useRecord(ask)
  const fields = new Map<number, { proposed: number | ''; typed: Typed }>()

  function fieldsOf(bundle: OutgoingBundle) {
    const proposed = propose(bundle)
    const before = fields.get(bundle.id)
    if (before?.proposed === proposed) return before.typed
    const typed = reactive({ quantity: proposed, remark: before?.typed.remark })
    fields.set(bundle.id, { proposed, typed })
    return typed
  }

  const ticked = shallowRef<BundleRow[]>([])
  return {
    order,
    load,
    end,
    rows: computed<BundleRow[]>(() =>
      (order.value?.gongfeis ?? []).map((bundle) => ({ ...bundle, typed: fieldsOf(bundle) })),
    ),
    ticked,
    /** How much is ticked, by what is typed. */
    sum: computed(() => {
      const pieces = ticked.value.reduce((sum, { typed }) => sum + (typedNumber(typed.quantity) ?? 0), 0)
      return ticked.value.length
        ? t('outgoing.ticked-goods', { bundles: ticked.value.length, pieces: zero(pieces) })
        : ''
    }),
  }
}

/** The number in a field. An empty one is 0. */
export const typedNumber = (text: number | string) => (text === '' ? 0 : decimalNumber(String(text)))

/** The quantities typed for these bundles. Gives nothing, and says why, when one of them can't be. */
export function typedQuantities(rows: BundleRow[]): number[] | undefined {
  const quantities = rows.flatMap(({ typed }) => typedNumber(typed.quantity) ?? [])
  if (quantities.length < rows.length) toast(t('outgoing.correct-quantity'))
  else if (quantities.some((quantity) => quantity < 0)) toast(t('outgoing.cannot-be-negative'))
  else return quantities
}
