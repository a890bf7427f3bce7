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
    // Who came while a release was being copied has half a file, and the browser keeps it for ever. The next document
    // then finds the whole one. A part that is a single file comes without a list.
    if (error instanceof SyntaxError) {
      const all = files?.length ? files : [/import\(.(.+?).\)/.exec(String(part))![1]!]
      for (const file of all) void fetch(new URL(file, from), { cache: 'reload' }).then((answer) => answer.text())
    }
    dispatchEvent(new Event('vite:preloadError'))
    throw error
  })
}
