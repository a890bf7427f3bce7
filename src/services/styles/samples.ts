/** Sample garments: pieces taken from the bundles of a cutting order, to be kept or shown. */
import type { Work } from '@/core/action'
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { nameOfDirection, nameOfStyle, type PrintJob } from '@/services/printing/print-job'
import { TSPL } from '@/services/printing/tspl'
import type { Style } from './styles'

/** What was taken from one bundle. */
export interface SampleLog {
  id?: number
  color: string
  dimension: string
  bundle_num: number | string
  /** The number of the bundle's ticket, as its code says it. */
  gongfei_no: string
  /** Pieces of the bundle, and how many of them are samples. */
  origin_num: number
  num: number
}

export interface SampleGarment extends SampledStyle {
  id: number
  orders_id: Id
  style_id: number
  style?: SampledStyle | null
  desk_no: string
  colors: string[]
  dimensions: string[]
  logs: SampleLog[]
  create_time: string
}

type SampledStyle = Partial<Pick<Style, 'name' | 'style_no' | 'style_img'>>

type Bundle = Pick<SampleLog, 'color' | 'dimension' | 'bundle_num' | 'gongfei_no' | 'num'>

export const samplesPage = listAt<SampleGarment>('/garment/sample/info/page')

export async function getSample(id: Id) {
  return (await get<SampleGarment>('/garment/sample/info/get', { id })).data
}

type NewSample = Pick<SampleGarment, 'orders_id' | 'style_id' | 'colors' | 'dimensions' | 'logs'>

/** Nothing tells these samples from others like them: after a lost answer the user decides. */
export const sampleAddition = (sample: NewSample): Work => ({
  about: 'sample',
  send: () => post('/garment/sample/info/create', sample),
  arrived: async () => undefined,
})

/** So many pieces of the first bundle of each colour and size. Where none was cut, there is nothing to take. */
export function takeSamples(bundles: Bundle[], colors: string[], dimensions: string[], num: number): SampleLog[] {
  return colors.flatMap((color) =>
    dimensions.flatMap((size) => {
      const bundle = bundles.find((one) => one.color === color && String(one.dimension) === String(size))
      if (!bundle) return []
      const { dimension, bundle_num, gongfei_no, num: origin_num } = bundle
      return { color, dimension, bundle_num, gongfei_no, origin_num, num }
    }),
  )
}

/** One label for each entry, in this order. */
export function printJob(sample: SampleGarment, entries: SampleLog[]): PrintJob {
  return {
    printer: '佳博',
    direction: nameOfDirection(false),
    offset: 2,
    style: `40*80 ${nameOfStyle('two')}`,
    print: '0',
    printNum: 1,
    color: [''],
    size: [''],
    dimension_size: [],
    colorPrint: [],
    imageList: [],
    list: entries.map((entry) => ({ ...entry, checked: true })),
    tspl: entries.map((entry) => label(sample, entry)),
  }
}

function label({ style, desk_no }: SampleGarment, { color, dimension, num, bundle_num, gongfei_no }: SampleLog) {
  const lines = [
    [t('print.style-name'), style?.name],
    [t('print.bed-no'), desk_no],
    [t('print.color'), color],
    [t('print.size'), dimension],
    [t('print.units'), num],
    [t('print.B/No'), bundle_num],
  ]
  const label = TSPL.fitted((label) => {
    label.start({ width: 40, height: 80, gap: 1 }).addHeight(1).addSpace(10, 1, 1.4)
    for (const [name, value] of lines) label.addText(10, 1, 2, `${name}:${value || ''}`)
    return label.addQrcode(10, 0, 7, gongfei_no).print(1)
  })
  return label.getCommands()
}
