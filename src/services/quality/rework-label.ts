/** The label that goes with pieces to be reworked, on paper of 40 × 60 mm. */
import { t } from '@/core/translation'
import type { PrintJob, Printer } from '@/services/printing/print-job'
import { TSPL } from '@/services/printing/tspl'
import type { Rework } from './reworks'

/**
 * In millimetres. The job's offset and the label's own GAP command both take it from here, so they
 * can't drift apart.
 */
const GAP = 2

/**
 * The commands are complete before the job reaches a printer: `tspl` holds one text for the one
 * record in `list`.
 */
export function reworkPrintJob(rework: Partial<Rework>, printer: Printer): PrintJob {
  return {
    printer,
    direction: '正向',
    offset: GAP,
    style: '40*60 样式1',
    print: '0',
    printNum: 1,
    color: [],
    size: [],
    colorPrint: [],
    imageList: [],
    list: [rework],
    tspl: [reworkLabel(rework)],
  }
}

/**
 * The calls run in the order of the lines on paper, and each line's place follows from those
 * before it. Fields may be missing: a caption then stands alone, while a missing company leaves no
 * line at all.
 */
export function reworkLabel(rework: Partial<Rework>): string {
  const { company, style, gongfei, color, dimension, desk_no, bundle_num, num, remark } = rework
  // Only null and undefined become empty; a quantity of 0 is still printed as 0.
  const named = (name: string, value?: string | number) => `${name}:${value ?? ''}`
  const label = TSPL.fitted((label) =>
    label
      .start({ width: 40, height: 60, gap: GAP })
      .addHeight(1)
      .addText(10, 1, 1, company?.name ?? '')
      .addText(10, 1, 1, named(t('salary.Style-Name'), style?.name))
      .addText(10, 1, 1, named(t('quality.serial-number'), style?.style_no))
      .addText(10, 1, 1, named(t('salary.color'), color))
      .addHalfText(10, 1, 1, named(t('salary.Bed-number'), desk_no), named(t('salary.bundle-number'), bundle_num))
      .addHalfText(10, 1, 1, named(t('salary.size'), dimension), named(t('salary.quantitys'), num))
      .addQrcode(10, 1, 4, gongfei?.gongfei_no)
      .addText(10, 1, 1, named(t('quality.gongfei'), gongfei?.gongfei_no))
      .addText(10, 1, 1, named(t('schedule.remark'), remark))
      .print(1),
  )
  return label.getCommands()
}
