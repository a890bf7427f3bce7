/** Tick boxes on the rows of a list, and one for all of them. */
import { computed, ref, shallowRef, type Ref } from 'vue'
import { among, toggle, toggleAll } from './selection'

export function useTicks<Item extends object>(list: Readonly<Ref<Item[]>>, field = 'id') {
  /** In the order of ticking. */
  const ticked = shallowRef<Item[]>([])
  const isTicked = computed(() => among(ticked.value, field))
  /** Rows that come after the last tap don't change it. */
  const isAll = ref(false)

  return {
    ticked,
    isTicked,
    isAll,
    tick(item: Item) {
      ticked.value = toggle(ticked.value, item, field)
      isAll.value = list.value.every(isTicked.value)
    },
    tickAll() {
      isAll.value = !isAll.value
      ticked.value = isAll.value ? toggleAll([], list.value, field) : []
    },
    untick() {
      isAll.value = false
      ticked.value = []
    },
  }
}
