import { ref } from 'vue'

/** So far, in px, a finger may tremble on what it taps. */
const TREMBLE = 10
/** How far it has to pull for another slide. */
const ENOUGH = 40

/** Slides that a finger pulls along. The browser keeps what goes up and down, and says so by a cancel. */
export function useSwipe(move: (step: 1 | -1) => unknown) {
  /** How far they are pulled, in px, as long as the finger is on them. */
  const pulled = ref<number>()
  let start: number | undefined
  let wasPulled = false

  function press(event: PointerEvent) {
    wasPulled = false
    if (event.isPrimary) start = event.clientX
  }
  function pull(event: PointerEvent) {
    if (start === undefined) return
    const frame = event.currentTarget as HTMLElement
    const way = event.clientX - start
    if (!wasPulled && Math.abs(way) < TREMBLE) return
    if (!wasPulled) frame.setPointerCapture(event.pointerId)
    wasPulled = true
    pulled.value = Math.max(-frame.offsetWidth, Math.min(frame.offsetWidth, way))
  }
  function release(event: PointerEvent) {
    const way = start === undefined || !wasPulled ? 0 : event.clientX - start
    letGo()
    if (Math.abs(way) > ENOUGH) move(way < 0 ? 1 : -1)
  }
  function letGo() {
    start = pulled.value = undefined
  }
  /** A mouse clicks at the end of a pull. */
  function dropClick(event: MouseEvent) {
    if (wasPulled && event.detail) event.stopPropagation()
  }
  return { pulled, press, pull, release, letGo, dropClick }
}
