/*
 * Checks printed labels by drawing them in a real browser and reading them back. The drawing
 * modules are bundled in memory and put into a page, where they hang on the global `labels`; the
 * test process itself imports nothing but their types. Tickets take two paths: `drawTickets` gives
 * pictures, while `makeLabels` gives printer commands that `drawLabel` turns into SVG. `readLabel`
 * then has to find the ticket's number in the code of either. The last test goes below both and
 * looks at single pixels of what `Bill` draws.
 */
import { build } from 'esbuild'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { Bill, Drawing, DrawingItem } from '../../src/services/printing/label-canvas'
import type { LabelStyle, PAPERS, Paper, STYLES } from '../../src/services/printing/print-job'
import type { TicketPrint } from '../../src/services/printing/ticket-labels'
import type { LabelRow } from '../../src/services/printing/label-templates'
import type { drawTickets } from '../../src/services/printing/ticket-pictures'
import type { makeLabels } from '../../src/services/printing/make-labels'
import type { Ticket } from '../../src/services/orders/tickets'
import type { drawLabel } from '../../standins/phone/label'
import { newPage, open, useBrowser } from './browser'
import { readLabel } from './read-label'

/** What draws labels, in a browser without the pages that print them. */
declare const labels: {
  Bill: typeof Bill
  drawTickets: typeof drawTickets
  makeLabels: typeof makeLabels
  drawLabel: typeof drawLabel
  PAPERS: typeof PAPERS
  STYLES: typeof STYLES
  chooseLanguage(): void
  t(key: string): string
}

/**
 * The build starts once, when the module loads, and the tests share its promise. `write: false`
 * keeps the result in memory, where `openLabels` takes it from `outputFiles`. The loop at the end
 * of the entry registers the texts as soon as the script runs. `import.meta.env` becomes an empty
 * object, since reading a setting from an undefined one would throw in an iife.
 */
const script = build({
  stdin: {
    contents: `
      export { Bill } from '@/services/printing/label-canvas'
      export { drawTickets } from '@/services/printing/ticket-pictures'
      export { makeLabels } from '@/services/printing/make-labels'
      export { PAPERS, STYLES } from '@/services/printing/print-job'
      export { drawLabel } from './standins/phone/label'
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
  loader: { '.css': 'empty' },
  ...{ bundle: true, write: false, format: 'iife', globalName: 'labels', logLevel: 'error' },
})

useBrowser()

/**
 * Opens a page that can draw labels. The script has to be in the page before anything is
 * evaluated, as `labels` does not exist until then, and the texts of both languages are registered
 * by the time `chooseLanguage` runs.
 */
async function openLabels(lang = 'zh') {
  // Our own script comes along, which the document's rules would keep out.
  const page = await open('/', { lang }, await newPage({ bypassCSP: true }))
  await page.addScriptTag({ content: (await script).outputFiles[0]!.text })
  await page.evaluate(() => labels.chooseLanguage())
  return page
}

/**
 * Two bundles with the numbers GF35-1 and GF35-2. The cast stands for the fields of a ticket that
 * are left out here.
 */
const tickets = [1, 2].map((bundle_num) => ({
  ...{ color: '藏青', dimension: 'XL', num: 20, bundle_num, gongfei_no: `GF35-${bundle_num}` },
})) as Ticket[]

/**
 * The offset of 3 comes back as the `gap` of each picture in the first test.
 */
const settings: TicketPrint['settings'] = { isReversed: false, offset: 3, print: '0', printNum: 1 }
const print = {
  ...{ settings, paper: '40*60' as Paper, style: 'one' as LabelStyle },
  order: { company: '恒锦制衣', style: { name: '连帽卫衣', style_no: 'A-1024' }, order_no: 'CD35', desk_no: 12 },
  ...{ parts: [], remark: '加急', pieces: 40, bundles: 2 },
}

// Each language draws two styles on three papers for two tickets, so twelve codes are read. A text
// across a code would make it unreadable, which is why reading is the proof.
it.each(['zh', 'en'])('draws tickets whose codes no text covers (%s)', async (lang) => {
  const page = await openLabels(lang)
  for (const style of ['one', 'two'] as LabelStyle[]) {
    for (const [size, width, height] of [
      ['40*60', '40', '60'],
      ['40*80', '40', '80'],
      ['76*130', '76', '130'],
    ] as [Paper, string, string][]) {
      // The function runs inside the page and sees nothing of this module, so tickets and settings
      // go along as an argument.
      const images = await page.evaluate(({ tickets, print }) => labels.drawTickets(tickets, print), {
        tickets,
        print: { ...print, settings: { ...settings, isReversed: true }, paper: size, style },
      })
      // There is one picture for each ticket, in the order of the tickets. `toMatchObject` lets
      // further fields pass, such as `src`.
      expect(images).toMatchObject([1, 2].map((no) => ({ width, height, no, dimension: 'XL', domWidth: 320, gap: 3 })))
      for (const { src, no } of images) {
        // Replacing the whole body leaves a single `#label`, so the picture before it cannot be
        // read by mistake.
        await page.evaluate((src) => (document.body.innerHTML = `<img id="label" src="${src}">`), src)
        expect(await readLabel(page.locator('#label')), `${style} ${size}`).toBe(`GF35-${no}`)
      }
    }
  }
})

// Twelve tickets report 5 and 10: progress comes after every fifth one, and the last two bring no
// call. The number that fails has 198 characters. Its rejection is caught in the page and handed
// back as a word, because otherwise `evaluate` itself would throw and the counts would be lost.
it('shows how far it is, and fails on a number that no code holds', async () => {
  const page = await openLabels()
  const [drawn, failure] = await page.evaluate(
    async ({ tickets, print }) => {
      const drawn: number[] = []
      await labels.drawTickets(Array(12).fill(tickets[0]), print, (count) => drawn.push(count))
      const endless = { ...tickets[0]!, gongfei_no: 'GF'.repeat(99) }
      return [drawn, await labels.drawTickets([endless], print).catch(() => 'failed')]
    },
    { tickets, print },
  )
  expect([drawn, failure]).toEqual([[5, 10], 'failed'])
})

/** Everything as long as it gets. */
const longest = {
  ...print,
  order: {
    company: '恒锦制衣有限公司',
    style: { name: '秋冬新款加厚连帽中长款白鸭绒羽绒服（可拆卸毛领，防风防泼水面料）', style_no: 'YR2315-A' },
    ...{ order_no: 'CD260815-03', desk_no: 145 },
  },
  ...{ parts: ['前片', '后片', '袖子', '领子', '口袋'], remark: '加急先做前片', pieces: 12800 },
}

/** The factory's own label, for the paper with the least room. */
const template = {
  size: '40*60' as Paper,
  rows: [
    { type: 'text-single', label: 'print.style-name' },
    { type: 'text-single', label: 'print.order-no' },
    { type: 'text-double', label: 'print.total-units', label2: 'print.total-B/No' },
    { type: 'qrcode-text2', label: 'quality.gongfei', label1: 'print.B/No', label2: 'print.units' },
    { type: 'text-single', label: 'quality.gongfei' },
    { type: 'text-single', label: 'print.part' },
  ] satisfies LabelRow[],
}

// Both languages are drawn upright and reversed, and both get a bundle count of two digits and one
// of three. The same figure serves as the bundle's own number, so 105 has to fit in two places.
it.each([
  ['zh', false, 105],
  ['zh', true, 16],
  ['en', false, 16],
  ['en', true, 105],
])('prints every code and every number whole (%s, reversed: %s, %d bundles)', async (lang, isReversed, bundles) => {
  const page = await openLabels(lang)
  const ticket = {
    color: '雾霾蓝拼米白',
    dimension: 'XXXL',
    num: 1280,
    bundle_num: bundles,
    gongfei_no: 'GF260815-105',
  }
  // Faults are collected as texts instead of thrown, so one run names every label that went wrong.
  const faults = await page.evaluate(
    async ({ ticket, print, template }) => {
      document.body.innerHTML = ''
      const { order, pieces, bundles, settings } = print
      const faults: string[] = []

      // Draws one label and notes its faults. It is defined in here because the page cannot call
      // functions of the test module.
      async function draw(name: string, print: TicketPrint, own?: typeof template) {
        const { tspl } = await labels.makeLabels([ticket as Ticket], print, { printer: '佳博', template: own })
        const label = labels.drawLabel(tspl[0]!) as SVGSVGElement
        // The id is the key under which the code is kept later: "40*60 one" becomes "40-60-one".
        label.id = name.replace(/\W/g, '-')
        // The label has to be in the document before `getBBox` can measure its texts.
        document.body.append(label)

        const paper = label.viewBox.baseVal
        const texts = [...label.querySelectorAll('text')]
        // Captions with the value that must follow each of them, uncut.
        const numbers = {
          ...{ 'producemng.print-order-no': order.order_no, 'print.order-no': order.order_no },
          ...{ 'print.style-no': order.style.style_no, 'print.bed-no': order.desk_no, 'print.B/No': ticket.bundle_num },
          ...{ 'print.units': ticket.num, 'print.total-units': pieces, 'print.total-B/No': bundles },
          ...{ 'print.size': ticket.dimension, 'quality.gongfei': ticket.gongfei_no },
        }
        for (const text of texts) {
          const line = text.textContent!
          // Two captions may read the same in a language, so a line is right if it matches any of
          // those it begins with. A bundle number cut from 105 to 10 still has its caption but
          // equals no value, and is a fault. Lines under other captions, such as the parts, are
          // not compared.
          const caption = Object.entries(numbers).filter(([key]) => line.startsWith(`${labels.t(key)}:`))
          if (caption.length && !caption.some(([key, value]) => line === `${labels.t(key)}:${value}`)) {
            faults.push(`${name}: ${line}`)
          }
          // The last dots of a letter's place are white.
          const { x, y, width, height } = text.getBBox()
          const size = parseFloat(text.getAttribute('font-size')!)
          // A text of size 24 may reach 2 dots beyond the right edge and 6 below the bottom.
          const isInside = x + width <= paper.width + size / 12 && y + height <= paper.height + size / 4
          if (!isInside) faults.push(`${name}: ${line} beyond the paper`)
        }
      }
      for (const paper of labels.PAPERS) {
        for (const style of labels.STYLES) await draw(`${paper} ${style}`, { ...print, paper, style })
      }
      // The template is drawn on the paper that `print` brings along, 40*60.
      await draw('template', { ...print, settings }, template)
      return faults
    },
    { ticket, print: { ...longest, bundles, settings: { ...settings, isReversed } }, template },
  )
  expect(faults).toEqual([])

  const codes: Record<string, string | undefined> = {}
  for (const label of await page.locator('svg').all()) {
    // A label without a path carries no code to read and is passed over.
    if (await label.locator('path').count()) codes[(await label.getAttribute('id'))!] = await readLabel(label)
  }
  // Without this count, a label that lost its code would go unnoticed, as the next line judges
  // only those that were read.
  expect(Object.keys(codes)).toHaveLength(13)
  expect(Object.entries(codes).filter(([, code]) => code !== ticket.gongfei_no)).toEqual([])
})

/** A black picture. */
const black = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9"/></svg>')}`
const picture = { type: 'image', text: black, width: 20, height: 20 } as const
/**
 * This has the size of a whole picture but no image data that can be decoded.
 */
const broken = { ...picture, text: 'data:image/png;base64,none' }
const wide = { type: 'text', font: '22', text: '宽'.repeat(40) } as const

/** Draws the items and says how high the label is, and where on it something black begins and ends. */
function draw(page: Page, items: DrawingItem[], rotate = false) {
  // The drawing comes back as an image and is copied to a canvas, because only there can its
  // pixels be read. If nothing is dark, both ends are undefined.
  return page.evaluate(
    async ({ items, rotate }) => {
      const { src, width, height }: Drawing = await new labels.Bill().draw(items, rotate)
      const image = Object.assign(new Image(), { src })
      await image.decode()
      const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
      context.drawImage(image, 0, 0)
      const { data } = context.getImageData(0, 0, width, height)
      // Each pixel has four bytes and its red one is enough for black on white. A transparent
      // pixel has red 0 and would count as dark, so an empty drawing passes only with a filled
      // background.
      const dark = [...Array(width * height).keys()].filter((at) => data[at * 4]! < 128)
      // Pixels are found row by row, so the rows are in order already and the columns are not.
      // Numbers need the comparison, or 150 would come before 20.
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
  // Each case holds the items, whether they are turned, the height, and the first and last dark
  // column and row. Drawing starts at row 1, so a picture 20 high fills rows 1 to 20 and the label
  // is 21 high. On 320 columns it is centred from (320 - 20) / 2 = 150. With `x: 1` it starts at
  // 7, one past the margin of 6. Turned around, columns 7 to 26 become 319 - 26 = 293 to 319 - 7 =
  // 312. An `abs` item adds no height.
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
  // The height of one squeezed line is the measure for the rest: empty columns beside the long
  // text must not change it, and an `abs` text leaves the label as low as an empty one.
  const line = await heightOf(wide)
  const texts = { font: 22, text: ['', wide.text] as [string, string] }
  expect(await heightOf({ ...texts, type: 'halfText' })).toBe(line)
  expect(await heightOf({ ...texts, type: 'lrText' })).toBe(line)
  expect(await heightOf({ ...texts, type: 'lcrText', text: ['', '', wide.text] })).toBe(line)
  expect(await heightOf({ ...wide, type: 'lineText' })).toBe(line)
  expect(await heightOf({ ...wide, abs: true })).toBe(1)
  expect(await heightOf({ ...wide, wraps: true })).toBeGreaterThan(line)
})
