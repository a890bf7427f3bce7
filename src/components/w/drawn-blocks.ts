import { computed, onBeforeUnmount, onMounted, onUpdated, shallowRef, type Ref } from 'vue'

/** Rows in a block. */
const SIZE = 20
/** Shorter lists are drawn whole, always. */
const LONG = 100

/**
 * Keeps a list of thousands quick: its rows stand in blocks, and only blocks near the window are drawn. Each of the
 * others is an empty element, as high as it was when last seen.
 * @param body the element whose children are the blocks
 */
export function useDrawnBlocks<Row>(body: Ref<HTMLElement | undefined>, list: () => Row[]) {
  const near = shallowRef([true, true])
  let heights: number[] = []

  const blocks = computed(() => {
    const rows = list()
    return Array.from({ length: Math.ceil(rows.length / SIZE) }, (_, at) => ({
      /** Position of the first row in the list. */
      start: at * SIZE,
      rows: rows.slice(at * SIZE, (at + 1) * SIZE),
      isDrawn: near.value[at] || rows.length < LONG,
      /** In px, when known. */
      height: heights[at],
    }))
  })

  function look() {
    const boxes = Array.from(body.value!.children, (block) => block.getBoundingClientRect())
    // Nothing has a size on a page that is covered.
    if (!boxes[0]?.height) return
    heights = boxes.map(({ height }) => height)
    // One window's height ahead, so that a quick thumb finds no gap.
    const nowNear = boxes.map(({ top, bottom }) => bottom > -innerHeight && top < 2 * innerHeight)
    if (String(nowNear) !== String(near.value)) near.value = nowNear
  }

  onMounted(() => {
    look()
    // Whatever it is that scrolls: the page, or a panel on it.
    addEventListener('scroll', look, { capture: true, passive: true })
    addEventListener('resize', look)
  })
  onUpdated(look)
  onBeforeUnmount(() => {
    removeEventListener('scroll', look, { capture: true })
    removeEventListener('resize', look)
  })

  return blocks
}
