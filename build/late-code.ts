import type { Plugin } from 'vite'

/**
 * What `import()` becomes in a build: it fetches a part's files all at once. Vite brings 1 KB for it, most of which
 * waits for style sheets, and here styles come with the code.
 */
export function lateCode(): Plugin {
  return {
    name: 'late-code',
    apply: 'build',
    enforce: 'pre',
    load(id) {
      if (id !== '\0vite/preload-helper.js') return
      return { code: `export const __vitePreload = ${load.toString()}`, moduleSideEffects: false }
    },
  }
}

/** Runs in the browser. */
function load<Part>(part: () => Promise<Part>, files?: string[], from?: string): Promise<Part> {
  for (const file of files ?? []) fetchAhead(new URL(file, from).href)
  return part().catch((error) => {
    dispatchEvent(new Event('vite:preloadError'))
    throw error
  })
}
