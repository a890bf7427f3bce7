/** Which tickets of an order are printed, and in which order. */
import { computed, reactive, ref, shallowRef, watch, type Ref } from 'vue'
import { sameId, type Id } from '@/core/ids'
import { among } from '@/core/selection'
import { getStored, removeStored, setStored } from '@/screen'
import type { Ticket } from '@/services/orders/tickets'
import { sortByColor, type PrintableOrder } from '@/services/printing/ticket-print'

/** The tickets of these colours and sizes are listed. */
interface TicketFilter {
  color: string[]
  size: string[]
}

/** The filter is still there on the next visit, as long as that is for the same order. */
export function useTicketChoice(id: Id | undefined, order: Readonly<Ref<PrintableOrder | undefined>>) {
  const before = getStored<TicketFilter & { id: Id }>('printSel')
  const isAsBefore = !!before?.size?.length && sameId(before.id, id)
  if (!isAsBefore) removeStored('printSel')
  const filter = reactive<TicketFilter>(
    isAsBefore ? { color: before.color ?? [], size: before.size } : { color: [], size: [] },
  )
  const remember = () => setStored('printSel', { id, ...filter })

  /** In the order of their labels. */
  const ticked = shallowRef<Ticket[]>([])
  /** While the colours decide the order, the tickets that were ticked when they began to. */
  const sorted = shallowRef<Ticket[]>()
  const listed = computed(() => {
    const { color: colors, size: sizes } = filter
    const tickets = sorted.value ?? order.value?.gongfeis ?? []
    return tickets.filter(({ color, dimension }) => colors.includes(color) && sizes.includes(dimension))
  })

  watch(order, (loaded) => {
    if (!loaded) return
    if (!filter.color.length) filter.color = loaded.colors
    if (!filter.size.length) filter.size = loaded.dimensions
    remember()
    ticked.value = listed.value
  })

  const isByColor = ref(false)
  watch(isByColor, (isOn) => {
    const { colors, gongfeis } = order.value!
    sorted.value = isOn ? sortByColor(ticked.value, colors) : undefined
    // Afterwards the labels come as the table lists them.
    ticked.value = sorted.value ?? gongfeis.filter(among(ticked.value))
  })

  return {
    filter,
    /** Other tickets are listed then, and the user ticks anew. */
    changeFilter(change: Partial<TicketFilter>) {
      Object.assign(filter, change)
      remember()
      ticked.value = []
    },
    listed,
    ticked,
    isByColor,
  }
}
