/** Serves a finished build beside the stand-ins, as a web server would: compressed, and kept by the browser. */
import { readFile } from 'node:fs/promises'
import { createServer, type RequestListener } from 'node:http'
import { createSecureServer, type SecureServerOptions } from 'node:http2'
import type { AddressInfo, Server } from 'node:net'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import { headersFor } from '../build/headers'
import { ATTACH_TO_PHONE, createStandIns, isInPhone } from '.'

/**
 * A charset here also marks a type as text to be compressed. Images, and files of types that
 * aren't listed, go out as they are.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
}

/** Resolves when the server listens, on any free port. With a certificate it speaks HTTPS, and HTTP/2 as most do. */
export async function serveBuild(
  folder: string,
  certificate?: SecureServerOptions,
): Promise<{ address: string; server: Server }> {
  const answer = createStandIns()
  const serve: RequestListener = async (request, response) => {
    if (answer(request, response)) return
    const path = new URL(request.url!, 'http://localhost').pathname
    // The query is already gone here, so `/?phone=1` reads index.html just as `/` does.
    const file = join(folder, normalize(path === '/' ? '/index.html' : path))
    try {
      let body: string | Buffer = await readFile(file)
      if (isInPhone(request.url)) {
        // The script goes first in the head, so that it runs before the page's own ones. It must
        // be in the body before `headersFor` is called, which gets the page as it will be sent.
        body = body.toString().replace('<head>', `<head><script>${ATTACH_TO_PHONE}</script>`)
      }
      const type = TYPES[extname(file)] ?? 'application/octet-stream'
      response.setHeader('Content-Type', type)
      if (file.endsWith('.html')) {
        for (const line of Object.entries(headersFor(String(body), process.env))) response.setHeader(...line)
      }
      if (path.startsWith('/assets/')) response.setHeader('Cache-Control', 'max-age=31536000, immutable')
      if (!/charset/.test(type)) return response.end(body)
      response.setHeader('Content-Encoding', 'gzip')
      response.end(await promisify(gzip)(body))
    } catch {
      // A path that can't be read as a file, such as a folder, ends here just as a missing one
      // does.
      response.writeHead(404).end()
    }
  }
  // `allowHTTP1` also lets in clients that don't speak HTTP/2.
  const server = certificate
    ? createSecureServer({ ...certificate, allowHTTP1: true }, serve as never)
    : createServer(serve)
  // Port 0 makes the system choose a free one, which `address()` can tell only once the server
  // listens.
  await new Promise<void>((listening) => server.listen(0, 'localhost', listening))
  const { port } = server.address() as AddressInfo
  return { address: `${certificate ? 'https' : 'http'}://localhost:${port}`, server }
}
