import { loadEnv, type Plugin, type ProxyOptions } from 'vite'
import { ATTACH_TO_PHONE, createStandIns, isInPhone } from '.'

/** Pages and the phone ask this server, whatever back end there is. */
const SERVER_URL = '/fast/'

/** Serves the stand-ins beside the front end while it is developed. */
export function standIns(): Plugin {
  let hasBackEnd = false
  return {
    name: 'stand-ins',
    apply: 'serve',
    config(_config, { mode }) {
      const { BACK_END } = loadEnv(mode, process.cwd(), 'BACK_END')
      hasBackEnd = !!BACK_END
      return BACK_END ? { server: { proxy: { [SERVER_URL]: wayTo(BACK_END) } } } : {}
    },
    configResolved({ env }) {
      // A build with the same settings asks its back end directly, and uploads to its own storage.
      env.VITE_SERVER_URL = SERVER_URL
      if (!hasBackEnd) env.VITE_STATIC_HOST = ''
    },
    configureServer(server) {
      const answer = createStandIns({ hasBackEnd, settings: server.config.env })
      const { printUrls } = server
      server.printUrls = () => {
        const { port } = server.config.server
        server.config.logger.info(`  ➜  Phone:   http://localhost:${port}/phone/ (with all pages)`)
        printUrls()
        server.config.logger.info(`  ➜  Gallery: http://localhost:${port}/#/gallery`)
      }
      server.middlewares.use((request, response, next) => {
        if (!answer(request, response)) next()
      })
    },
    transformIndexHtml: {
      order: 'post',
      handler: (_html, { originalUrl }) =>
        isInPhone(originalUrl) ? [{ tag: 'script', children: ATTACH_TO_PHONE, injectTo: 'head-prepend' }] : [],
    },
  }
}

/** It may let only pages of its own in: what comes from here looks like one, and its cookies fit this server. */
function wayTo(address: string): ProxyOptions {
  return {
    // It may be named with its path or without.
    target: address.replace(/\/fast(\/com)?\/?$/, ''),
    changeOrigin: true,
    headers: { origin: new URL(address).origin },
    cookieDomainRewrite: '',
    cookiePathRewrite: '/',
  }
}
