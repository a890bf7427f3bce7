import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

type Settings = Record<string, string | undefined>

/** The header lines that a server should send along with the host document. */
export function headersFor(html: string, settings: Settings): Record<string, string> {
  const scripts = [...html.matchAll(/<script>([^]*?)<\/script>/g)].map(([, text]) => {
    return `'sha256-${createHash('sha256').update(text!).digest('base64')}'`
  })
  const map = mapHostsOf(settings)
  const servers = serversOf(settings)
  const others = linksNameAny(settings) ? ['https:'] : []
  const policy = {
    'default-src': "'self'",
    'script-src': ["'self'", ...scripts, ...map].join(' '),
    'style-src': "'self' 'unsafe-inline'",
    'img-src': ["'self' data: blob: https:", ...servers].join(' '),
    'media-src': ["'self' blob: https:", ...servers].join(' '),
    'connect-src': ["'self' data: blob:", ...others, ...new Set([...servers, ...map])].join(' '),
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

/** The map service answers through scripts, too. */
function mapHostsOf({ VITE_AMAP_SCRIPT_URL = '', VITE_AMAP_SERVICE_URL = '', VITE_AMAP_HOSTS = '' }: Settings) {
  return new Set([...originsOf([VITE_AMAP_SCRIPT_URL, VITE_AMAP_SERVICE_URL]), ...listOf(VITE_AMAP_HOSTS)])
}

/** Back ends and storage. They are always named: one in the factory's own network may speak plain HTTP. */
function serversOf({ VITE_SERVER_URL = '', VITE_STATIC_HOST = '', VITE_LINKED_SERVERS = '' }: Settings) {
  return new Set(originsOf([VITE_SERVER_URL, VITE_STATIC_HOST, ...listOf(VITE_LINKED_SERVERS)]))
}

/** Then any server that speaks HTTPS will do. */
const linksNameAny = ({ VITE_LINKED_SERVERS = '' }: Settings) => !listOf(VITE_LINKED_SERVERS).length

const listOf = (setting: string) => setting.split(/[\s,]+/).filter(Boolean)

/** Those of other servers: an address without one is the document's own. */
const originsOf = (addresses: string[]) =>
  addresses.filter((address) => /^https?:/.test(address)).map((address) => new URL(address).origin)

/** Says after a build which lines these are. */
export function headers(): Plugin {
  let settings: Settings = {}
  let document = ''
  return {
    name: 'headers',
    apply: 'build',
    enforce: 'post',
    configResolved({ env }) {
      settings = env
    },
    writeBundle(_options, bundle) {
      const file = bundle['index.html']
      if (file?.type === 'asset') document = String(file.source)
    },
    // Below the list of all files, where somebody sees it.
    closeBundle() {
      if (!document) return
      const lines = Object.entries(headersFor(document, settings)).map((line) => line.join(': '))
      this.info(
        'These lines belong to this build and go along with each release. Let the server send them with index.html:\n' +
          lines.join('\n'),
      )
      if (linksNameAny(settings)) {
        this.info('Warning: VITE_LINKED_SERVERS is empty, so links may name any server for people to sign in to.')
      }
    },
  }
}
