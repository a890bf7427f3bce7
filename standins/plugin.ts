import type { Plugin } from 'vite'
import { ATTACH_TO_PHONE, createStandIns, isInPhone } from '.'

/** Serves the stand-ins beside the front end while it is developed. */
export function standIns(): Plugin {
  return {
    name: 'stand-ins',
    apply: 'serve',
    configureServer(server) {
      const answer = createStandIns()
      const { printUrls } = server
      server.printUrls = () => {
        printUrls()
        const { port } = server.config.server
        server.config.logger.info(`  ➜  Phone:   http://localhost:${port}/phone/`)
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
