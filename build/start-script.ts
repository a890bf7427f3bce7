import { build } from 'esbuild'
import type { Plugin } from 'vite'
import { SUPPORTED, TARGET } from './target'

const PLACE = /<!-- The start-up script.*-->/

/** Puts the start-up script into the head of the document, as a plain script that runs before everything else. */
export function startScript(): Plugin {
  return {
    name: 'start-script',
    async transformIndexHtml(html) {
      const { outputFiles } = await build({
        entryPoints: ['src/start/index.ts'],
        bundle: true,
        minify: true,
        target: TARGET,
        supported: SUPPORTED,
        write: false,
      })
      return html.replace(PLACE, () => `<script>${outputFiles[0]!.text}</script>`)
    },
  }
}
