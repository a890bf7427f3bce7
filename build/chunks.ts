import type { ManualChunkMeta } from 'rollup'

/**
 * What nearly every page shows. It comes with the application script: it is a few KB, and a phone then asks the
 * server for six files at its start, not for sixteen.
 */
const EVERYWHERE = [
  /\/src\/components\/\w+\/(dromix-(nav-bar|fixed|bottom)|app-image|list-end|list-card|search-box|select-list)\.vue$/,
  /\/src\/core\/(action|paged-list|reload)\.ts$/,
  /\/vant\/es\/(button|icon|badge|loading|overlay|popup|switch)\/index/,
]

let base: Set<string> | undefined

/** Everything else goes with the pages that use it. */
export function chunkOf(module: string, meta: ManualChunkMeta) {
  base ??= beforeAnyPage(meta)
  if (base.has(module)) return 'base'
}

/** The start itself and what shows everywhere, with all that they import. */
function beforeAnyPage({ getModuleIds, getModuleInfo }: ManualChunkMeta) {
  const found = new Set<string>()
  const waiting = [...getModuleIds()].filter(
    (id) => id.endsWith('/src/main.ts') || EVERYWHERE.some((place) => place.test(id)),
  )
  for (const id of waiting) {
    if (found.has(id)) continue
    found.add(id)
    waiting.push(...getModuleInfo(id)!.importedIds)
  }
  return found
}
