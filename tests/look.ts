/** Takes pictures of every page whose route has one of the words: filled, empty, failed and with large text, a page to a line. */
import { mkdirSync, rmSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { serveBuild } from '../standins/serve'
import { everyPage, faultsOf, visitAll, type Look, type State } from './every-page'

const FOLDER = 'test-results/look'
const STATES: State[] = ['filled', 'empty', 'failed', 'large-text', 'large-lengths']
/** Each state in two languages. */
const IN_A_ROW = STATES.length * 2

/**
 * A page is taken when any one of the words occurs in its address; without words none matches, and
 * the sheet stays empty.
 */
const words = process.argv.slice(2)
const { address: server, server: listening } = await serveBuild('node_modules/.look')
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const addresses = (await everyPage(browser, server)).filter((address) => words.some((word) => address.includes(word)))

// Emptied first, so that no picture of an earlier run stays among the new ones; force lets this
// pass when there is no folder yet.
rmSync(FOLDER, { recursive: true, force: true })
mkdirSync(FOLDER, { recursive: true })
const pictures = new Map<string, string>()
const look: Look = async (visit, address, lang, state) => {
  // What a page says of its failure is no fault.
  const faults = state === 'empty' || state === 'failed' ? [] : await faultsOf(visit, address)
  for (const fault of faults) console.log(`${address} (${lang}, ${state}) ${fault}`)
  // For example, /pages/shop/list?id=1 in state empty and language en becomes
  // shop-list.2-empty.en. The number makes the names sort in the order of STATES, not by the
  // alphabet.
  const name = `${address.replace(/^\/pages\/|\?.*/g, '').replaceAll('/', '-')}.${STATES.indexOf(state) + 1}-${state}.${lang}`
  const picture = await visit.page.screenshot({ path: `${FOLDER}/${name}.png` })
  pictures.set(name, picture.toString('base64'))
}
await visitAll(browser, server, addresses, look, STATES)

/**
 * Five states in two languages make 10 × 385 = 3850 pixels, which leaves each picture 375 beside
 * its margins of 5 on both sides.
 */
const sheet = await browser.newPage({ viewport: { width: IN_A_ROW * 385, height: 800 } })
/**
 * Sorting goes by name, whatever order the pictures were added in, so those of one page stand
 * together.
 */
const figures = [...pictures]
  .sort()
  .map(
    ([name, picture]) =>
      `<figure><figcaption>${name}</figcaption><img src="data:image/png;base64,${picture}"></figure>`,
  )
await sheet.setContent(`
  <style>body { display: flex; flex-wrap: wrap; margin: 0; background: #bbb } figure { margin: 5px }</style>
  ${figures.join('')}`)
// The height of 800 is no limit here: fullPage takes in all rows.
await sheet.screenshot({ path: `${FOLDER}/sheet.png`, fullPage: true })
console.log(`${pictures.size} pictures, all of them in ${FOLDER}/sheet.png`)
await browser.close()
listening.close()
