/** The factory's own label templates: which rows a label has, and which values of a ticket they print. */
import { layChanges, savingChanges, savingNew } from '@/core/changes'
import { get, post, refused } from '@/core/http'
import type { Id } from '@/core/ids'
import { distinct } from '@/core/selection'
import { t, type PlainKey } from '@/core/translation'

export type RowType = 'text-single' | 'text-double' | 'qrcode' | 'qrcode-text1' | 'qrcode-text2' | 'time' | 'fixed-text'

/** A row prints the values of fields. Its labels name them, mostly by their keys in the catalogue. */
export interface LabelRow {
  type: RowType
  /** Of what kind the row was, once that has been changed in the editor. */
  was?: RowType
  /** The first field; on a row with a code, what the code says. */
  label?: string
  /** The first text beside a code. */
  label1?: string
  /** The second text. */
  label2?: string
  /** The first value. Stored rows carry one only where it is the same on every label. */
  content?: string
  content2?: string
  qrContent?: string
  fontSize?: 'normal' | 'small'
  /** Cuts the row's texts: Latin letters count 1, Chinese characters 2. A text while it is being typed. */
  maxLen?: number | string
  /** Leaves the row out where it has nothing to show. */
  noValHide?: boolean
  /** The field that the code says. */
  qrField?: string
  /** How many printer dots a cell of the code takes. */
  qrCell?: number | string
  /** Take the place of the labels where the values are looked up. */
  field?: string
  field2?: string
  hideLabel?: boolean
  hideLabel1?: boolean
  hideLabel2?: boolean
}

export interface LabelField {
  key: string
  label: string
}

/** The values of one label by the keys of their fields. */
export type LabelData = Record<string, unknown>

/** As the back end keeps it. */
export interface StoredTemplate {
  id: Id
  name: string
  /** Width and height in millimetres, as "40*60" or, from earlier days, "40x60". */
  paper?: string
  /** Fields and rows as JSON. */
  content: unknown
  target_port: number
  created_by?: string
  create_time?: string
  last_updated_by?: string
  update_time?: string
}

export interface LabelTemplate extends StoredTemplate {
  paper: string
  /** What there was to choose from when the template was saved. */
  fields: LabelField[]
  rows: LabelRow[]
}

/** The front end that these templates belong to. */
const TARGET_PORT = 0

const PATH = '/print/garmentPrintTemplate'

export function delTemplate(ids: Id | Id[]) {
  return post(`${PATH}/del`, { ids: String(ids) })
}

export async function getTemplate(id: Id): Promise<LabelTemplate> {
  const answer = await get<any>(`${PATH}/get`, { id })
  const template = (answer as any).result ?? answer.data ?? answer
  // Whoever edits an answer without a template would save nothing over it.
  if (!template.content && !template.rows) throw refused('模板数据为空')
  return readTemplate(template)
}

/** The templates for a paper. */
export async function listByPaper(paper: string): Promise<LabelTemplate[]> {
  const { data } = await post<any>(`${PATH}/list-by-paper`, { paper })
  const list: StoredTemplate[] = [data, data?.data, data?.result, data?.records].find(Array.isArray) ?? []
  const stored = list.filter((template) => String(template?.id ?? ''))
  return distinct(stored).map(readTemplate)
}

/** What the editor of a template decides. */
export type TemplateDraft = Pick<LabelTemplate, 'name' | 'paper' | 'rows'>

export function draftOf({ name, paper, rows }: TemplateDraft): TemplateDraft {
  return { name, paper, rows: rows.map(rowToKeep) }
}

/** A draft as it is sent, with all that there was to choose from. */
function bodyOf({ name, paper, rows }: TemplateDraft) {
  return { target_port: TARGET_PORT, name, paper, content: JSON.stringify({ fields: presetFields(), rows }) }
}

/** Gives the function that saves what the user has changed of a template. */
export function savingTemplate(template: LabelTemplate) {
  const { id } = template
  return savingChanges({
    loaded: draftOf(template),
    read: async () => draftOf(await getTemplate(id)),
    lay: layChanges,
    write: (draft) => post(`${PATH}/edit`, { id, ...bodyOf(draft) }),
  })
}

export const templateAddition = savingNew<TemplateDraft>({
  write: (draft) => post(`${PATH}/create`, bodyOf(draft)),
  async find({ name, paper, rows }) {
    const textOf = (rows: LabelRow[]) => JSON.stringify(rows)
    const isIt = (template: LabelTemplate) => template.name === name && textOf(template.rows) === textOf(rows)
    const template = (await listByPaper(paper)).find(isIt)
    return template && savingTemplate(template)
  },
})

export async function pageTemplates({ pageNo = 1, pageSize = 10 } = {}) {
  const query = { pageNo, pageSize, filter: { target_port: TARGET_PORT }, op: { target_port: 'EQ' } }
  const { data } = await post<any>(`${PATH}/page`, query)
  const { total = 0, rows, records = [] } = data?.result ?? data ?? {}
  return { total: total as number, rows: ((rows ?? records) as StoredTemplate[]).map(readTemplate) }
}

/** What can't be read counts as a template without rows. */
function readTemplate(template: StoredTemplate): LabelTemplate {
  const { fields, rows, paper } = parse(template.content)
  return {
    ...template,
    paper: String(template.paper || paper || '40*60').replace(/x/g, '*'),
    fields: listOf<LabelField | string>(fields).map((field) => {
      const { key, label } = typeof field === 'string' ? { key: field, label: '' } : field
      return { key, label: label || key }
    }),
    rows: listOf<LabelRow>(rows),
  }
}

function parse(content: unknown): Record<string, unknown> {
  try {
    return (typeof content === 'string' ? JSON.parse(content) : content) ?? {}
  } catch {
    return {}
  }
}

function listOf<T>(value: unknown): T[] {
  return Array.isArray(value) ? value : []
}

/** All fields, with the names that they go by in templates without keys. */
const FIELD_NAMES: Record<string, string> = {
  'print.company-name': '公司名称',
  'print.style-name': '款式名称',
  'print.style-no': '款号',
  'print.color': '颜色',
  'print.print-date': '打印时间',
  'print.bed-no': '床次',
  'print.order-no': '裁床号',
  'print.B/No': '扎号',
  'print.size': '尺码',
  'print.units': '数量',
  'print.total-units': '总数量',
  'print.total-B/No': '总扎数',
  'quality.gongfei': '工菲',
  'custom.Remarks': '备注',
  'print.part': '部位',
}

/** What a row can print, named in the current language. */
export function presetFields(): LabelField[] {
  return Object.keys(FIELD_NAMES).map((key) => ({ key, label: captionOf(key) }))
}

/** How a label reads: keys and well-known names in the current language, any other text as it stands. */
export function captionOf(label = ''): string {
  if (label === '__fixed__') return '固定文本'
  const key = label.includes('.') ? label : Object.keys(FIELD_NAMES).find((key) => FIELD_NAMES[key] === label)
  if (!key) return label
  const text = t(key as PlainKey)
  return text === key ? (FIELD_NAMES[key] ?? key) : text
}

export function hasCode({ type }: LabelRow) {
  return type === 'qrcode' || type === 'qrcode-text1' || type === 'qrcode-text2'
}

/** What each kind of row prints, besides what all of them have. */
const USED: Record<RowType, (keyof LabelRow)[]> = {
  'text-single': ['label', 'field'],
  'text-double': ['label', 'label2', 'field', 'field2'],
  qrcode: ['label', 'qrField', 'qrCell'],
  'qrcode-text1': ['label', 'qrField', 'qrCell', 'label1'],
  'qrcode-text2': ['label', 'qrField', 'qrCell', 'label1', 'label2'],
  time: [],
  'fixed-text': ['content'],
}

/**
 * A row as its editor shows it: without what it held when it was of another kind. Numbers are typed as texts, and what
 * is empty isn't kept.
 */
export function rowToKeep(row: LabelRow): LabelRow {
  const { type, was = type, label, fontSize, maxLen, noValHide = false } = row
  const kept: LabelRow = { type, fontSize, noValHide, content: '' }
  for (const name of USED[type] ?? Object.keys(row)) Object.assign(kept, { [name]: row[name] })
  if (kept.qrCell) kept.qrCell = Number(kept.qrCell)
  if (String(maxLen ?? '')) kept.maxLen = Number(maxLen)
  if (!hasCode(kept)) {
    // Fields get their values with each ticket. Beside any other text stands what it is on all labels.
    const keys = keysOf(kept)
    if (kept.label && !keys.content) kept.content = row.content
    if (kept.label2 && !keys.content2) kept.content2 = row.content2
  }
  // The time may have a name of its own. A field was chosen for another kind of row.
  if (type === 'time' && was === type && label && !keyIn(label)) kept.label = label
  return kept
}

/** The fields that a row prints. A value without one is the row's own. */
export function keysOf(row: LabelRow) {
  const { label, label1, label2, field, field2, qrField } = row
  if (hasCode(row)) return { content: label1, content2: label2, qrContent: qrField || keyIn(label) }
  return { content: field || keyIn(label), content2: field2 || keyIn(label2), qrContent: qrField }
}

function keyIn(label = '') {
  return label.includes('.') && label !== 'print.time' && label !== 'print.space' ? label : undefined
}

/** Something to show for every field that the template offers or prints. */
export function sampleData({ fields, rows = [] }: { fields: LabelField[]; rows?: LabelRow[] }): LabelData {
  const printed = rows.flatMap((row) => {
    const { content, content2, qrContent } = keysOf(row)
    return [
      { key: content, label: hasCode(row) ? row.label1 : row.label },
      { key: content2, label: row.label2 },
      { key: qrContent, label: row.label },
    ]
  })
  const data: LabelData = {}
  for (const { key, label } of [...fields, ...printed]) {
    if (key) data[key] ??= `${captionOf(label) || key}示例`
  }
  return data
}
