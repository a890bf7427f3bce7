import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

type Settings = Record<string, string | undefined>

/** The header lines that a server should send along with the host document. */
export function headersFor(html: string, settings: Settings): Record<string, string> {
  const scripts = [...html.matchAll(/<script>([^]*?)<\/script>/g)].map(([, text]) => {
    return `'sha256-${createHash('sha256').update(text!).digest('base64')}'`
  })
  const policy = {
    'default-src': "'self'",
    'script-src': ["'self'", ...scripts].join(' '),
    'style-src': "'self' 'unsafe-inline'",
    'img-src': "'self' data: blob: https:",
    'connect-src': ["'self' data: blob:", ...serversOf(settings)].join(' '),
    'object-src': "'none'",
    'base-uri': "'none'",
    'frame-ancestors': "'self'",
  }
  return {
    'Content-Security-Policy': Object.entries(policy)
      .map((rule) => rule.join(' '))
      .join('; '),
    'X-Content-Type-Options': 'nosniff',
    'Referrer-Policy': 'same-origin',
    'Cache-Control': 'no-cache',
  }
}

/** Back ends and storage. Where links may name any server, any that speaks HTTPS will do. */
function serversOf({ VITE_SERVER_URL = '', VITE_STATIC_HOST = '', VITE_LINKED_SERVERS = '' }: Settings) {
  const linked = VITE_LINKED_SERVERS.split(/[\s,]+/).filter(Boolean)
  const own = [VITE_SERVER_URL, VITE_STATIC_HOST, ...linked].filter((address) => /^https?:/.test(address))
  return linked.length ? new Set(own.map((address) => new URL(address).origin)) : ['https:']
}

/** Says after a build which lines these are. */
export function headers(): Plugin {
  let settings: Settings = {}
  return {
    name: 'headers',
    apply: 'build',
    enforce: 'post',
    configResolved({ env }) {
      settings = env
    },
    writeBundle(_options, bundle) {
      const document = bundle['index.html']
      if (document?.type !== 'asset') return
      const lines = Object.entries(headersFor(String(document.source), settings)).map((line) => line.join(': '))
      this.info(`Let the server send with index.html:\n${lines.join('\n')}`)
    },
  }
}
