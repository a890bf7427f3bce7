/** Parts of a page that few visits need: their code is fetched when they are first shown. */
import { defineAsyncComponent, type Component } from 'vue'
import { withLoading } from '@/screen/loading'
import { toast } from './navigation'
import { t } from './translation'

/** `hide` takes the part off the page again when its code can't be fetched, so that the next tap tries anew. */
export function latePart<Part extends Component>(load: () => Promise<{ default: Part }>, hide: () => void): Part {
  return defineAsyncComponent({
    loader: () => withLoading(load()) as never,
    onError(_error, _retry, fail) {
      hide()
      toast(t('app.request-failed'))
      fail()
    },
  })
}
