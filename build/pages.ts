import { readdirSync } from 'node:fs'
import type { Plugin, Rolldown } from 'vite'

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
      for (const path of readdirSync('src/pages', { recursive: true, encoding: 'utf8' })) {
        const file = path.replaceAll('\\', '/')
        if (!file.endsWith('.vue') || /^system\/|\/components\//.test(file)) continue
        const name = `pages/${file.replace('.vue', '')}`
        this.emitFile({ type: 'chunk', id: `src/${name}.vue`, name, preserveSignature: 'allow-extension' })
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle }) {
        const built: typeof window.built = { folder: `./${FOLDER}/`, server, ...sharedFiles(bundle!) }
        // What changes with each build is data: the script that reads it keeps its hash in the server's header lines.
        const data = `<script type="application/json">${JSON.stringify(built)}</script>`
        // Behind the start-up script: the first questions to the back end need not wait for it.
        return html
          .replace('</script>', () => `</script>\n    ${data}<script>${READ_DATA}</script>`)
          .replace(/(<script[^]*?<\/script>)|<!--[^]*?-->|\s*\n\s*/g, (_, script?: string) => script ?? '\n')
      },
    },
  }
}

/**
 * Runs in the browser. Where the server still sends the header lines of an earlier release, the browser keeps the
 * start-up script out, but not this one: it fetches the other as a file, which runs before the application while the
 * cards already show. So its text may not change, nor may what it names. If the file doesn't come, not in 20 seconds or
 * not whole, it offers to try again.
 */
const READ_DATA =
  '(self.fetchOpenedPage||(({folder})=>{' +
  'const file=folder+"start.js";' +
  'document.write(`<script defer src="${file}"><\\/script>`);' +
  'const offer=()=>{' +
  'if(self.fetchOpenedPage)return;' +
  'const sketch=document.querySelector(".sketch");' +
  'sketch.innerHTML="<header></header><button>点击重试 / Try again</button>";' +
  'sketch.onclick=()=>fetch(file,{cache:"reload"}).then(answer=>answer.text()).then(()=>location.reload())' +
  '};' +
  'onload=offer;' +
  'setTimeout(offer,20000)' +
  '}))(JSON.parse(document.currentScript.previousElementSibling.text))'

/** What each page needs beside its own file and the application script. */
function sharedFiles(bundle: Rolldown.OutputBundle) {
  const nameOf = (file: string) => file.slice(FOLDER.length + 1, -'.js'.length)
  const importsOf = (file: string) => {
    const chunk = bundle[file]
    return chunk?.type === 'chunk' ? chunk.imports : []
  }
  const needs = Object.keys(bundle)
    .filter((file) => file.startsWith(`${FOLDER}/pages/`) && file.endsWith('.js'))
    .map((page) => {
      const files = new Set(importsOf(page))
      for (const file of files) for (const further of importsOf(file)) files.add(further)
      const names = [...files].map(nameOf).filter((name) => name !== 'base')
      return { page: nameOf(page).replace('pages/', ''), names }
    })
  // Every visit loads this table: most files are named by their numbers, and alike pages stand together.
  const numberOf = (name: string) => Number(/^shared(\d+)$/.exec(name)?.[1] ?? NaN)
  const all = [...new Set(needs.flatMap(({ names }) => names))]
  const named = all.filter((name) => isNaN(numberOf(name)))
  const numbered = 1 + Math.max(...all.map((name) => numberOf(name) || 0))
  const placeOf = (name: string) => numberOf(name) || numbered + named.indexOf(name)
  const markOf = (name: string) => String.fromCharCode(' '.charCodeAt(0) + placeOf(name))
  const pages = needs.map(({ page, names }) => [page, names.map(markOf).sort().join('')]).sort()
  return { numbered, named, pages: Object.fromEntries(pages) }
}
