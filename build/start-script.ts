import { readFile } from 'node:fs/promises'
import { build } from 'esbuild'
import { minify } from 'terser'
import type { Plugin } from 'vite'
import { FOLDER } from './pages'
import { TARGET } from './target'

const PLACE = /<!-- The start-up script.*-->/

/**
 * Puts the start-up script and the first questions to the back end into the head of the document, as a plain script that
 * runs before everything else.
 */
export function startScript(): Plugin {
  let settings: Record<string, unknown> = {}
  let script = ''
  return {
    name: 'start-script',
    configResolved({ env }) {
      settings = env
    },
    async transformIndexHtml(html) {
      const { outputFiles } = await build({
        stdin: { contents: `import './src/start'; import './src/first-read'`, resolveDir: '.' },
        bundle: true,
        // Vite puts the settings into all other code. This script has to know, too, where a login may go.
        define: await define(settings),
        // It only asks: the application reads the answers.
        alias: { '@/core/scrambler': './src/core/encode' },
        target: TARGET,
        // Works there but for a rare case that we don't have; the translator gives up on it otherwise.
        supported: { destructuring: true },
        write: false,
      })
      const { code } = await minify(outputFiles[0]!.text, {
        compress: { pure_getters: true, passes: 2 },
        format: { ascii_only: true },
      })
      script = code!
      return html.replace(PLACE, () => `<script>${script}</script>`)
    },
    generateBundle: {
      order: 'post',
      handler() {
        this.emitFile({ type: 'asset', fileName: `${FOLDER}/start.js`, source: script + READ_DATA })
      },
    },
  }
}

/** As a file, it comes when the build's data are there already. */
const READ_DATA = `fetchOpenedPage(JSON.parse(document.querySelector('[type="application/json"]').text))`

/** Each setting that the code names, as its text or as none. */
async function define(settings: Record<string, unknown>) {
  const names = (await readFile('src/core/config.ts', 'utf8')).match(/(?<=import\.meta\.env\.)\w+/g)!
  return Object.fromEntries(
    names.map((name) => [`import.meta.env.${name}`, JSON.stringify(settings[name]) ?? 'undefined']),
  )
}
