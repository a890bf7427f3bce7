/** The phone app around the front end: a page with a phone's frame in it, and everything the phone app answers. */
import { build } from 'esbuild'
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'

/**
 * Serves the page. It is bundled for every request, which takes less time than to notice that a file has changed. The key
 * scrambles bodies before a login has brought one of its own; the password is everybody's, if there is such a one.
 */
export function phone(
  builtInKey: string,
  password: string,
): (request: IncomingMessage, response: ServerResponse) => void {
  return async (_request, response) => {
    try {
      const page = await buildPage(builtInKey, password)
      response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page)
    } catch (error) {
      response.writeHead(500, { 'Content-Type': 'text/plain; charset=utf-8' }).end(String(error))
    }
  }
}

async function buildPage(builtInKey: string, password: string) {
  const inFolder = (file: string) => join(import.meta.dirname, file)
  const [html, styles, script] = await Promise.all([
    readFile(inFolder('page.html'), 'utf8'),
    readFile(inFolder('page.css'), 'utf8'),
    build({
      entryPoints: [inFolder('phone.ts')],
      define: { BUILT_IN_KEY: JSON.stringify(builtInKey), PASSWORD: JSON.stringify(password) },
      bundle: true,
      format: 'esm',
      sourcemap: 'inline',
      write: false,
    }),
  ])
  return html
    .replace('</head>', () => `<style>${styles}</style></head>`)
    .replace('</body>', () => `<script type="module">${script.outputFiles[0]!.text}</script></body>`)
}
