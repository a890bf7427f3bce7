import { build } from 'esbuild'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { Bill, Drawing, DrawingItem } from '../../src/services/printing/label-canvas'
import type { Paper } from '../../src/services/printing/print-job'
import type { TicketPrint } from '../../src/services/printing/ticket-labels'
import type { drawTickets } from '../../src/services/printing/ticket-pictures'
import type { Ticket } from '../../src/services/orders/tickets'
import { open, useBrowser } from './browser'
import { readLabel } from './read-label'

/** What draws labels, in a browser without the pages that print them. */
declare const labels: {
  Bill: typeof Bill
  drawTickets: typeof drawTickets
  chooseLanguage(): void
  t(key: string): string
}

const script = build({
  stdin: {
    contents: `
      export { Bill } from '@/services/printing/label-canvas'
      export { drawTickets } from '@/services/printing/ticket-pictures'
      export { chooseLanguage, t } from '@/core/translation'
      import { addTexts } from '@/core/texts'
      import zh from '@/locales/zh-Hans'
      import en from '@/locales/en'
      for (const key in zh) addTexts({ [key]: [zh[key], en[key]] })`,
    resolveDir: '.',
  },
  alias: { '@': './src', vant: './node_modules/vant' },
  resolveExtensions: ['.ts', '.mjs', '.js'],
  define: { 'import.meta.env': '{}' },
  ...{ bundle: true, write: false, format: 'iife', globalName: 'labels', logLevel: 'error' },
})

useBrowser()

async function openLabels(lang = 'zh') {
  const page = await open('/', { lang })
  await page.addScriptTag({ content: (await script).outputFiles[0]!.text })
  await page.evaluate(() => labels.chooseLanguage())
  return page
}

const tickets = [1, 2].map((bundle_num) => ({
  ...{ color: '藏青', dimension: 'XL', num: 20, bundle_num, gongfei_no: `GF35-${bundle_num}` },
})) as Ticket[]

const print = {
  order: { company: '恒锦制衣', style: { name: '连帽卫衣', style_no: 'A-1024' }, order_no: 'CD35', desk_no: 12 },
  ...{ parts: [], remark: '加急', pieces: 40, bundles: 2 },
}

it.each(['zh', 'en'])('draws tickets whose codes no text covers (%s)', async (lang) => {
  const page = await openLabels(lang)
  for (const style of ['one', 'two']) {
    for (const [size, width, height] of [
      ['40*60', '40', '60'],
      ['40*80', '40', '80'],
      ['76*130', '76', '130'],
    ] as [Paper, string, string][]) {
      const images = await page.evaluate(
        ({ tickets, print, size, style }) => {
          const job = { direction: labels.t('producemng.reverse'), offset: 3 } as TicketPrint['job']
          const choice = { size, style: labels.t(`producemng.style-${style}`) }
          return labels.drawTickets(tickets, { ...print, job, choice })
        },
        { tickets, print, size, style },
      )
      expect(images).toMatchObject([1, 2].map((no) => ({ width, height, no, dimension: 'XL', domWidth: 320, gap: 3 })))
      for (const { src, no } of images) {
        await page.evaluate((src) => (document.body.innerHTML = `<img id="label" src="${src}">`), src)
        expect(await readLabel(page.locator('#label')), `${style} ${size}`).toBe(`GF35-${no}`)
      }
    }
  }
})

it('shows how far it is, and fails on a number that no code holds', async () => {
  const page = await openLabels()
  const [drawn, failure] = await page.evaluate(
    async ({ tickets, print }) => {
      const choice = { size: '40*60' as Paper, style: labels.t('producemng.style-one') }
      const all = { ...print, choice, job: { direction: '', offset: 2 } as TicketPrint['job'] }
      const drawn: number[] = []
      await labels.drawTickets(Array(12).fill(tickets[0]), all, (count) => drawn.push(count))
      const endless = { ...tickets[0]!, gongfei_no: 'GF'.repeat(99) }
      return [drawn, await labels.drawTickets([endless], all).catch(() => 'failed')]
    },
    { tickets, print },
  )
  expect([drawn, failure]).toEqual([[5, 10], 'failed'])
})

/** A black picture. */
const black = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9"/></svg>')}`
const picture = { type: 'image', text: black, width: 20, height: 20 } as const
const broken = { ...picture, text: 'data:image/png;base64,none' }
const wide = { type: 'text', font: '22', text: '宽'.repeat(40) } as const

/** Draws the items and says how high the label is, and where on it something black begins and ends. */
function draw(page: Page, items: DrawingItem[], rotate = false) {
  return page.evaluate(
    async ({ items, rotate }) => {
      const { src, width, height }: Drawing = await new labels.Bill().draw(items, rotate)
      const image = Object.assign(new Image(), { src })
      await image.decode()
      const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
      context.drawImage(image, 0, 0)
      const { data } = context.getImageData(0, 0, width, height)
      const dark = [...Array(width * height).keys()].filter((at) => data[at * 4]! < 128)
      const columns = dark.map((at) => at % width).sort((one, other) => one - other)
      const rows = dark.map((at) => Math.floor(at / width))
      return { height, x: [columns[0], columns[columns.length - 1]], y: [rows[0], rows[rows.length - 1]] }
    },
    { items, rotate },
  )
}

it('places what it draws', async () => {
  const page = await openLabels()
  const nothing = [undefined, undefined]
  const cases: [DrawingItem[], boolean, number, unknown, unknown][] = [
    [[], false, 1, nothing, nothing],
    [[picture], false, 21, [150, 169], [1, 20]],
    [[{ ...picture, x: 1, y: 9 }], false, 30, [7, 26], [10, 29]],
    [[{ ...picture, x: 1, y: 9 }], true, 30, [293, 312], [0, 19]],
    [
      [
        { type: 'h', y: 40 },
        { ...picture, y: -30 },
      ],
      false,
      31,
      [150, 169],
      [11, 30],
    ],
    [
      [
        { ...picture, x: 8, abs: true },
        { type: 'h', y: 30 },
      ],
      false,
      31,
      [8, 27],
      [1, 20],
    ],
    // What follows a broken picture is where it would be below a whole one.
    [[broken, picture], false, 41, [150, 169], [21, 40]],
    [[{ type: 'line', y: 4 }], false, 8, [6, 311], [5, 7]],
    [[{ type: 'unknown' } as never, picture], false, 21, [150, 169], [1, 20]],
  ]
  for (const [items, rotate, height, x, y] of cases) {
    expect(await draw(page, items, rotate), JSON.stringify(items)).toEqual({ height, x, y })
  }

  // A text is squeezed between the margins, and columns go down as far as their highest text.
  const { x } = await draw(page, [wide])
  expect([x[0]! >= 6, x[1]! < 314]).toEqual([true, true])
  const heightOf = async (...items: DrawingItem[]) => (await draw(page, items)).height
  const line = await heightOf(wide)
  const texts = { font: 22, text: ['', wide.text] as [string, string] }
  expect(await heightOf({ ...texts, type: 'halfText' })).toBe(line)
  expect(await heightOf({ ...texts, type: 'lrText' })).toBe(line)
  expect(await heightOf({ ...texts, type: 'lcrText', text: ['', '', wide.text] })).toBe(line)
  expect(await heightOf({ ...wide, type: 'lineText' })).toBe(line)
  expect(await heightOf({ ...wide, abs: true })).toBe(1)
})
