/** The one record that a page is about. It loads with the page and, after a failure, when the user tries again. */
import { computed, ref, shallowRef } from 'vue'
import { tellFailure } from './action'

export function useRecord<T>(ask: () => Promise<T>) {
  const record = shallowRef<T>()
  const more = ref<'loading' | 'nomore'>('loading')
  const failed = ref(false)

  async function load() {
    more.value = 'loading'
    failed.value = false
    try {
      record.value = await ask()
    } catch (failure) {
      failed.value = true
      tellFailure(failure)
    } finally {
      more.value = 'nomore'
    }
  }
  void load()

  return {
    record,
    load,
    /** What `<list-end>` shows in the record's place: that it loads, that it has failed, or that there is none. */
    end: computed(() => ({ page: { more: more.value }, rows: [], failed: failed.value })),
  }
}
