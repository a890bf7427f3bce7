import { topPage } from '@/screen/page-stack'

/** Stands for the page before there is one. */
const NO_PAGE = {}

/**
 * Gives what is remembered for the page on top, and for no other. What was sent there may go without an answer for long:
 * whoever has left it and sends something else on another page must not have the two mixed up.
 */
export function perPage<Memory>(begin: () => Memory): () => Memory {
  const memories = new WeakMap<object, Memory>()
  return () => {
    const page = topPage.value ?? NO_PAGE
    if (!memories.has(page)) memories.set(page, begin())
    return memories.get(page)!
  }
}
