/** Parts of a page that few visits need: their code is fetched when they are first shown. */
import { defineAsyncComponent, isRef, type Component, type Ref } from 'vue'
import { withLoading } from '@/screen/loading'
import { toast } from './navigation'
import { t } from './translation'

/**
 * When its code can't be fetched, the part is taken off the page again, so that the next tap tries anew: `shown` is the
 * ref without which it isn't there, or does what else that takes.
 */
export function latePart<Part extends Component>(
  load: () => Promise<{ default: Part }>,
  shown: Ref<unknown> | (() => void),
): Part {
  return defineAsyncComponent({
    loader: () => withLoading(load()) as never,
    onError(_error, _retry, fail) {
      if (isRef(shown)) shown.value = undefined
      else shown()
      toast(t('app.request-failed'))
      fail()
    },
  })
}
