/** The one record that a page is about. It loads with the page and, after a failure, when the user tries again. */
import { computed, ref, shallowRef } from 'vue'
import { onPageShow } from '@/screen/page'
import { tellFailure, tellReason } from './action'
import { ApiFailure, reasonOf } from './http'
import { toast } from './navigation'
import type { ListEnd } from './paged-list'
import { useRecovery } from './recovery'
import { t } from './translation'

interface RecordOptions {
  /** Loads anew whenever the page shows again, since the pages above it may have changed the record. */
  everyShow?: boolean
  /** The page says when it loads first. */
  onDemand?: boolean
  /** What to say of a failure, besides its reason. */
  failed?: () => string
}

export function useRecord<T>(ask: () => Promise<T>, { everyShow, onDemand, failed: words }: RecordOptions = {}) {
  const record = shallowRef<T>()
  const more = ref<'loading' | 'nomore'>('loading')
  const failed = ref(false)
  const reason = ref('')
  let latest = 0
  const recovered = useRecovery(() => failed.value, load)

  /** Resolves true when the record has come. After a failure the one before stays. */
  async function load(): Promise<boolean> {
    const number = ++latest
    const hadFailed = failed.value
    more.value = 'loading'
    failed.value = false
    const [answer] = await Promise.allSettled([ask()])
    // The answer to an earlier question.
    if (number !== latest) return false
    more.value = 'nomore'
    if (answer.status === 'fulfilled') {
      record.value = answer.value
      if (hadFailed) recovered()
      return true
    }
    failed.value = true
    reason.value = reasonOf(answer.reason)
    if (words && answer.reason instanceof ApiFailure) {
      tellReason(answer.reason)
      toast(words())
    } else tellFailure(answer.reason, t('salary.Failed-to-retrieve-data'))
    return false
  }
  if (!everyShow && !onDemand) void load()
  // What has failed may succeed now, after a new login for instance.
  onPageShow(() => (everyShow || failed.value) && load())

  return {
    record,
    load,
    /** What `<list-end>` shows in the record's place: that it loads, that it has failed, or that there is none. */
    end: computed((): ListEnd => ({
      page: { more: more.value },
      rows: [],
      failed: failed.value,
      reason: reason.value,
      onMore: load,
    })),
  }
}
