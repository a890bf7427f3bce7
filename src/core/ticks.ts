/** Tick boxes on the rows of a list, and one for all of them. */
import { computed, ref, shallowRef, type Ref } from 'vue'
import { among, distinct, toggle, toggleAll } from './selection'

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
      ticked.value = isAll.value ? distinct(list.value, field) : []
    },
    untick() {
      isAll.value = false
      ticked.value = []
    },
  }
}

/** The same where a search or a filter takes rows off the list: what was chosen stays. */
export function useChoice<Item extends object>(list: Readonly<Ref<Item[]>>, start: Item[] = [], field = 'id') {
  /** In the order of choosing. */
  const chosen = shallowRef(start)
  const isChosen = computed(() => among(chosen.value, field))

  return {
    chosen,
    isChosen,
    /** Whether all of the list is chosen, maybe beside others. */
    isAll: computed(() => !!list.value.length && list.value.every(isChosen.value)),
    choose(item: Item) {
      chosen.value = toggle(chosen.value, item, field)
    },
    chooseAll() {
      chosen.value = toggleAll(chosen.value, list.value, field)
    },
  }
}
