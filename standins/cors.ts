import type { IncomingMessage, ServerResponse } from 'node:http'

/** Lets pages of other servers in, with these headers of theirs. Says whether permission was all they asked for. */
export function answerPreflight(request: IncomingMessage, response: ServerResponse, headers: string) {
  response.setHeader('Access-Control-Allow-Origin', '*')
  if (request.method !== 'OPTIONS') return false
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE')
  response.setHeader('Access-Control-Allow-Headers', headers)
  response.writeHead(204).end()
  return true
}
