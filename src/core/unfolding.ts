/** Cards that unfold, each for itself. What is open stays open when the list loads anew. */
import { ref } from 'vue'
import { among, toggle } from './selection'

export function useUnfolding(field = 'id') {
  const open = ref<object[]>([])

  return {
    isUnfolded: (record: object) => among(open.value, field)(record),
    /** Opens a card, or folds it again. */
    unfold(record: object) {
      open.value = toggle(open.value, record, field)
    },
    foldAll() {
      open.value = []
    },
  }
}
