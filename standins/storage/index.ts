/** The object storage: takes a form upload under a policy of the back end, and serves what it holds. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { answerPreflight } from '../cors'
import { files, keep, usePolicy } from './files'
import { isForm, readForm } from './form'

export function createStorage() {
  return {
    async handle(request: IncomingMessage, response: ServerResponse) {
      if (answerPreflight(request, response, 'Accept, Appverion, Port')) return
      if (request.method === 'POST') {
        response.writeHead(await store(request)).end()
        return
      }
      const file = files.get(request.url!.slice(1).split('?')[0]!)
      if (!file) return response.writeHead(404).end()
      response.writeHead(200, { 'Content-Type': file.type, 'Cache-Control': 'max-age=31536000, immutable' })
      response.end(file.content)
    },
  }
}

/** The HTTP status of an upload. */
async function store(request: IncomingMessage) {
  if (!isForm(request)) return 400
  const { fields, file, endsWithFile } = await readForm(request)
  if (!file || !endsWithFile || !usePolicy(fields)) return 403
  keep(fields.key!, file)
  return 200
}
