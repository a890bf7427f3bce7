import { readdirSync } from 'node:fs'
import type { OutputBundle } from 'rollup'
import type { Plugin } from 'vite'

/** A folder of its own for each build: browsers keep its files for ever, and files can be named after their pages. */
export const FOLDER = `assets/${Date.now().toString(36)}`

/**
 * Makes a file for each page, named as its route, and tells the document which files a page shares with others: so all
 * can be asked for at once, and no script has to name two hundred pages.
 */
export function pages(): Plugin {
  let server = ''
  return {
    name: 'pages',
    apply: 'build',
    configResolved({ env }) {
      server = env.VITE_SERVER_URL || ''
    },
    buildStart() {
      for (const file of readdirSync('src/pages', { recursive: true, encoding: 'utf8' })) {
        if (!file.endsWith('.vue') || /^system\/|\/components\//.test(file)) continue
        const name = `pages/${file.replace('.vue', '')}`
        this.emitFile({ type: 'chunk', id: `src/${name}.vue`, name, preserveSignature: 'allow-extension' })
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle }) {
        const built: typeof window.built = { folder: `./${FOLDER}/`, server, ...sharedFiles(bundle!) }
        // Ahead of the start-up script, which reads it.
        return html
          .replace('<script>', () => `<script>built=${JSON.stringify(built)}</script>\n    <script>`)
          .replace(/(<script[^]*?<\/script>)|<!--[^]*?-->|\s*\n\s*/g, (_, script?: string) => script ?? '\n')
      },
    },
  }
}

/** What each page needs beside its own file and the application script. */
function sharedFiles(bundle: OutputBundle) {
  const nameOf = (file: string) => file.slice(FOLDER.length + 1, -'.js'.length)
  const importsOf = (file: string) => {
    const chunk = bundle[file]
    return chunk?.type === 'chunk' ? chunk.imports : []
  }
  const needs = Object.keys(bundle)
    .filter((file) => file.startsWith(`${FOLDER}/pages/`))
    .map((page) => {
      const files = new Set(importsOf(page))
      for (const file of files) for (const further of importsOf(file)) files.add(further)
      const names = [...files].map(nameOf).filter((name) => name !== 'base')
      return { page: nameOf(page).replace('pages/', ''), names }
    })
  // Every visit loads this table: what comes often gets the first marks, and alike pages stand together.
  const uses = new Map<string, number>()
  for (const { names } of needs) for (const name of names) uses.set(name, (uses.get(name) ?? 0) + 1)
  const shared = [...uses.keys()].sort((one, other) => uses.get(other)! - uses.get(one)!)
  const markOf = (name: string) => String.fromCharCode(' '.charCodeAt(0) + shared.indexOf(name))
  const pages = needs.map(({ page, names }) => [page, names.map(markOf).sort().join('')]).sort()
  return { shared, pages: Object.fromEntries(pages) }
}
