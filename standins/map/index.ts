/** The map service: its script, and requests for places, answered as JSON or through a function of the page that asks. */
import { build } from 'esbuild'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { answerPreflight } from '../cors'
import { answerTo } from './requests'

export function mapService() {
  return async (request: IncomingMessage, response: ServerResponse) => {
    if (answerPreflight(request, response, '')) return
    const { pathname, searchParams } = new URL(request.url!, 'http://localhost')
    // `callback` is taken out, so that the answers see only the values of the request itself.
    const { callback, ...values } = Object.fromEntries(searchParams)
    // The script is built anew for each request, so a change to its source shows after a reload,
    // without a restart.
    if (pathname === '/maps') return sendScript(response, await buildScript())
    const answer = answerTo(pathname, values)
    if (!answer) return response.writeHead(404).end()
    const text = JSON.stringify(answer)
    // With `callback=show` the answer is the script `show({...})`, which a page can load through a
    // script tag.
    if (callback) return sendScript(response, `${callback}(${text})`)
    response.setHeader('Content-Type', 'application/json').end(text)
  }
}

function sendScript(response: ServerResponse, script: string) {
  response.setHeader('Content-Type', 'text/javascript; charset=utf-8').end(script)
}

async function buildScript() {
  const entryPoints = [join(import.meta.dirname, 'script.ts')]
  // With `write: false` the bundle stays in memory, and the single entry point gives the one
  // output that is read below.
  const { outputFiles } = await build({ entryPoints, bundle: true, minify: true, write: false })
  return outputFiles[0]!.text
}
