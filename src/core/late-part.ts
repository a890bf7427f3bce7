/** Parts of a page that few visits need: their code is fetched when they are first shown. */
import { defineAsyncComponent, defineComponent, h, isRef, ref, shallowRef, watch, type Component, type Ref } from 'vue'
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

interface Sheet {
  open(...how: unknown[]): unknown
  close?(): unknown
}

/**
 * A sheet that its page opens by `v-model:show` or by `open(…)`. It stands in the template from the start, and is empty
 * until then.
 */
export function lateSheet<Part extends Component>(load: () => Promise<{ default: Part }>): Part {
  return defineComponent({
    inheritAttrs: false,
    props: { show: { type: Boolean, default: undefined } },
    setup(props, { attrs, slots, expose }) {
      const isWanted = ref(false)
      const part: Component = latePart(load, () => {
        isWanted.value = false
        ;(attrs['onUpdate:show'] as ((show: boolean) => void) | undefined)?.(false)
      })
      const sheet = shallowRef<Sheet>()
      let asked: unknown[] | undefined
      watch(
        () => props.show,
        (show) => show && (isWanted.value = true),
        { immediate: true },
      )
      // Its code has come.
      watch(sheet, () => asked && sheet.value?.open(...asked))

      expose({
        open(...how: unknown[]) {
          asked = how
          isWanted.value = true
          sheet.value?.open(...how)
        },
        close: () => sheet.value?.close?.(),
      })
      // Given to a sheet that has no such prop, it would reach the sheet inside of that.
      const given = () => (props.show === undefined ? {} : { show: props.show })
      return () => isWanted.value && h(part, { ...attrs, ...given(), ref: sheet }, slots)
    },
  }) as Component as Part
}
