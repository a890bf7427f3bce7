/** The label templates that the factory has made for itself. */
import type { LabelRow, StoredTemplate } from '../../../../src/services/printing/label-templates'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'

/**
 * The list is reversed before it is stored: 样衣吊牌 becomes the first row and 裁床工菲标签 the last. A
 * template added at the end of the list therefore comes before all others and shifts their places.
 */
export const labelTemplates = new Table<StoredTemplate & { id: number }>(() =>
  [
    template('裁床工菲标签', '40*80', '沈建华', 46, [
      { type: 'text-single', label: 'print.style-name', maxLen: 19 },
      { type: 'text-double', label: 'print.color', label2: 'print.size', fontSize: 'small' },
      { type: 'qrcode-text2', label1: 'print.B/No', label2: 'print.units' },
      { type: 'text-single', label: 'print.part', fontSize: 'small', noValHide: true },
      { type: 'time', fontSize: 'small' },
    ]),
    template('缝制一组小标', '40*60', '王秀英', 21, [
      { type: 'text-single', label: 'print.style-no', fontSize: 'small' },
      { type: 'qrcode' },
      { type: 'text-double', label: 'print.B/No', label2: 'print.size', fontSize: 'small' },
      { type: 'text-single', label: 'custom.Remarks', fontSize: 'small', noValHide: true },
    ]),
    template('外发大标', '76*130', '吴志明', 8, [
      { type: 'text-single', label: 'print.company-name' },
      { type: 'text-single', label: 'print.style-name' },
      { type: 'text-single', label: 'print.style-no' },
      { type: 'text-double', label: 'print.bed-no', label2: 'print.B/No' },
      { type: 'text-double', label: 'print.color', label2: 'print.size' },
      { type: 'qrcode-text2', label1: 'print.units', label2: 'quality.gongfei' },
      { type: 'fixed-text', content: '请核对数量后签收', fontSize: 'small' },
    ]),
    // Made when papers were still written with a letter.
    template('样衣吊牌', '40x80', '沈建华', 120, [
      { type: 'text-single', label: 'print.style-no' },
      { type: 'text-single', label: 'print.color' },
      { type: 'text-single', label: 'print.size' },
    ]),
  ].reverse(),
)

/**
 * Turns the printed rows into a stored record. `by` counts as both author and last editor, and the
 * last change lies halfway between creation and today: a template made 46 days ago was updated 23
 * days ago.
 */
function template(
  name: string,
  paper: string,
  by: string,
  days: number,
  printed: LabelRow[],
): NewRow<StoredTemplate & { id: number }> {
  // Both `qrcode` and `qrcode-text2` match the prefix and get the same label and code content, so
  // the lists above needn't repeat them. The texts beside the code, `label1` and `label2`, are
  // kept, and other rows pass unchanged.
  const rows = printed.map((row) =>
    row.type.startsWith('qrcode') ? { ...row, label: 'quality.gongfei', qrField: 'quality.gongfei' } : row,
  )
  // Fields and rows are stored together as one JSON text, so whoever reads `content` has to parse
  // it first.
  return {
    name,
    paper,
    content: JSON.stringify({ fields: FIELDS, rows }),
    target_port: 0,
    created_by: by,
    create_time: daysAgo(days),
    last_updated_by: by,
    update_time: daysAgo(days / 2),
  }
}

/**
 * Each template stores this whole list, including keys that none of its rows print, such as
 * print.order-no. It is declared after its use in `template`, so the rows may only be made once
 * the module has been evaluated; earlier, reading it would throw.
 */
const FIELDS = [
  { key: 'print.company-name', label: '公司名称' },
  { key: 'print.style-name', label: '款名' },
  { key: 'print.style-no', label: '款号' },
  { key: 'print.color', label: '颜色' },
  { key: 'print.print-date', label: '打印日期' },
  { key: 'print.bed-no', label: '床次' },
  { key: 'print.order-no', label: '裁床编号' },
  { key: 'print.B/No', label: '扎号' },
  { key: 'print.size', label: '尺码' },
  { key: 'print.units', label: '数量' },
  { key: 'print.total-units', label: '总件数' },
  { key: 'print.total-B/No', label: '总扎数' },
  { key: 'quality.gongfei', label: '工菲' },
  { key: 'custom.Remarks', label: '备注' },
  { key: 'print.part', label: '部位' },
]
