/** Takes a picture of every page whose route has one of the words, and puts all of them on one sheet. */
import { mkdirSync, rmSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { serveBuild } from '../standins/serve'
import { everyPage, faultsOf, visitAll } from './every-page'

const FOLDER = 'test-results/look'
const IN_A_ROW = 6

const words = process.argv.slice(2)
const { address: server, server: listening } = await serveBuild('node_modules/.look')
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const addresses = (await everyPage(browser, server)).filter((address) => words.some((word) => address.includes(word)))

rmSync(FOLDER, { recursive: true, force: true })
mkdirSync(FOLDER, { recursive: true })
const pictures = new Map<string, string>()
await visitAll(browser, server, addresses, async (visit, address, lang) => {
  for (const fault of await faultsOf(visit, address)) console.log(`${address} (${lang}) ${fault}`)
  const name = `${address.replace(/^\/pages\/|\?.*/g, '').replaceAll('/', '-')}.${lang}`
  const picture = await visit.page.screenshot({ path: `${FOLDER}/${name}.png` })
  pictures.set(name, picture.toString('base64'))
})

const sheet = await browser.newPage({ viewport: { width: IN_A_ROW * 385, height: 800 } })
const figures = [...pictures]
  .sort()
  .map(
    ([name, picture]) =>
      `<figure><figcaption>${name}</figcaption><img src="data:image/png;base64,${picture}"></figure>`,
  )
await sheet.setContent(`
  <style>body { display: flex; flex-wrap: wrap; margin: 0; background: #bbb } figure { margin: 5px }</style>
  ${figures.join('')}`)
await sheet.screenshot({ path: `${FOLDER}/sheet.png`, fullPage: true })
console.log(`${pictures.size} pictures, all of them in ${FOLDER}/sheet.png`)
await browser.close()
listening.close()
