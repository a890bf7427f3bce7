import { onBeforeUnmount, ref } from 'vue'

/** Below this height, in px, a window is that of a small phone, or a keyboard takes half of it. */
const LOW_WINDOW = 600

/** The height of a sheet's body, in rpx: one for windows of the usual height and one for low ones. */
export function useFittingHeight(usual: number, low: number) {
  const fitting = () => (window.innerHeight < LOW_WINDOW ? low : usual)
  const height = ref(fitting())
  const update = () => (height.value = fitting())
  addEventListener('resize', update)
  onBeforeUnmount(() => removeEventListener('resize', update))
  return height
}
