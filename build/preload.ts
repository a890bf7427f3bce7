import type { OutputBundle, OutputChunk } from 'rollup'
import type { Plugin } from 'vite'

const ENTRY_PAGE = 'src/pages/production/list.vue'

/**
 * Lets the browser fetch the code of the entry page together with the
 * application script, not after it. That is one way to the server and back that nobody waits for.
 */
export function preload(): Plugin {
  return {
    name: 'preload',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {}, chunk }) {
        const already = filesOf(bundle, chunk!)
        const filesFor = (module: string) => {
          const found = Object.values(bundle).find(
            (file) => file.type === 'chunk' && file.moduleIds.some((id) => id.endsWith(module)),
          )
          return [...filesOf(bundle, found as OutputChunk)].filter((file) => !already.has(file))
        }
        const files = JSON.stringify({
          entry: filesFor(ENTRY_PAGE),
        })
        // Before the style sheets, which every later script waits for.
        return html.replace('<link', () => `<script>(${script})(${files})</script>\n    <link`)
      },
    },
  }
}

/** Runs in the browser. */
const script = `function(files){
  var entry=/^(#\\/?(pages\\/production\\/list)?(\\?.*)?)?$/.test(location.hash);
  (entry?files.entry:[]).forEach(function(file){
    var link=document.createElement('link');
    link.href='./'+file;
    link.crossOrigin='';
    if(/css$/.test(file)){link.rel='preload';link.as='style'}else{link.rel='modulepreload'}
    document.head.appendChild(link)
  })
}`.replace(/\n\s*/g, '')

/** A chunk with all that it needs before it can run. */
function filesOf(bundle: OutputBundle, chunk: OutputChunk, files = new Set<string>()) {
  if (files.has(chunk.fileName)) return files
  files.add(chunk.fileName)
  chunk.viteMetadata?.importedCss.forEach((file) => files.add(file))
  for (const file of chunk.imports) filesOf(bundle, bundle[file] as OutputChunk, files)
  return files
}
