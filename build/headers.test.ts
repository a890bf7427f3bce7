import { expect, it } from 'vitest'
import { headersFor } from './headers'
import { pages } from './pages'

const MAP = {
  VITE_AMAP_SCRIPT_URL: 'https://script.example.com/v2',
  VITE_AMAP_SERVICE_URL: 'https://places.example.com',
  VITE_AMAP_HOSTS: 'https://*.tiles.example.com',
}
const SERVER = { VITE_SERVER_URL: 'https://api.example.com/fast/', VITE_LINKED_SERVERS: 'https://api.example.com' }
const { handler } = pages().transformIndexHtml as { handler: (html: string, build: object) => string }
const DOCUMENT = handler('<script>start()</script>', { bundle: {} })
/**
 * The same for each build, though its folder has another name. The second must stay as it is: by it the next release
 * opens where the server still sends these lines.
 */
const OWN =
  "'sha256-DIm7WJS6ZKDYe5qFLPy+h4JFI9Bol5QmYC57mt3Fb00=' 'sha256-orkxw1ptlnQ8O/untoBy/JuIxaiWSGMwi8tKIpx7jms='"

it.each([
  ['no map', SERVER, OWN, 'https://api.example.com'],
  ['a map on the same server', { ...SERVER, VITE_AMAP_SCRIPT_URL: '/map' }, OWN, 'https://api.example.com'],
  [
    'a map elsewhere',
    { ...SERVER, ...MAP },
    `${OWN} https://script.example.com https://places.example.com https://*.tiles.example.com`,
    'https://api.example.com https://script.example.com https://places.example.com https://*.tiles.example.com',
  ],
])('lets nothing but the settings’ servers in: %s', (_, settings, scripts, connections) => {
  const policy = headersFor(DOCUMENT, settings)['Content-Security-Policy']!.split('; ')
  expect(policy).toContain(`script-src 'self' ${scripts}`)
  expect(policy).toContain(`connect-src 'self' data: blob: ${connections}`)
})
