import { posix } from 'node:path'
import type { Plugin } from 'vite'

/**
 * Puts styles into the file of code that they belong to. A page is then half as many files, and nothing keeps the
 * browser from drawing while style sheets are on their way.
 */
export function styles(): Plugin {
  return {
    name: 'styles',
    apply: 'build',
    enforce: 'post',
    transformIndexHtml: {
      order: 'post',
      handler: (html) => html.replace(/\s*<link rel="stylesheet"[^>]*>/g, ''),
    },
    generateBundle(_options, bundle) {
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== 'chunk') continue
        const files = chunk.viteMetadata!.importedCss
        const text = [...files].map((file) => fromDocument(file, String((bundle[file] as { source: string }).source)))
        if (text.length) chunk.code = `(${addStyles})(${JSON.stringify(text.join(''))});${chunk.code}`
        files.clear()
      }
      for (const file of Object.keys(bundle)) if (file.endsWith('.css')) delete bundle[file]
    },
  }
}

/** Runs in the browser. */
const addStyles = `s=>{const e=document.createElement("style");e.textContent=s;document.head.append(e)}`

/** A sheet names pictures from its own place, the document from another. */
function fromDocument(sheet: string, text: string) {
  return text.replace(/url\((["']?)(?!data:|["'#/]|\w+:)/g, `url($1./${posix.dirname(sheet)}/`)
}
