import { shallowRef, watch, type Ref } from 'vue'

/** Follows a value once the tap that has changed it can be seen: for long lists, which take their time to be drawn. */
export function afterPaint<T>(source: Ref<T>) {
  const drawn = shallowRef(source.value)
  watch(source, (value) => requestAnimationFrame(() => setTimeout(() => (drawn.value = value))))
  return drawn
}
