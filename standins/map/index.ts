/** The map service: requests for places, answered as JSON or through a function of the page that asks. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { answerPreflight } from '../cors'
import { answerTo } from './requests'

export function mapService() {
  return (request: IncomingMessage, response: ServerResponse) => {
    if (answerPreflight(request, response, '')) return
    const { pathname, searchParams } = new URL(request.url!, 'http://localhost')
    const { callback, ...values } = Object.fromEntries(searchParams)
    const answer = answerTo(pathname, values)
    if (!answer) return response.writeHead(404).end()
    const text = JSON.stringify(answer)
    response.setHeader('Content-Type', callback ? 'text/javascript; charset=utf-8' : 'application/json')
    response.end(callback ? `${callback}(${text})` : text)
  }
}
