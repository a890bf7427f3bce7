/** The company's log: who has done what that others may want to look up. */
import { get } from '@/core/http'
import { parseJson } from '@/core/json'
import { listAt } from '@/core/paged-list'
import { LogType } from './codes'

export interface LogEntry {
  log_sub_type?: LogType | string
  /** Plain text, or the figures of one process as JSON. */
  log_title: unknown
  staff_name?: string
  create_time?: string
  desk_no?: string
  style_no?: string
  style_name?: string
  order_no?: string
  gongfei_no?: string
  bundle_num?: number | string
}

export interface LogTypeEntry {
  label: string
  value: string
}

export const operationLogPage = listAt<LogEntry>('/qv/log/page')

/** Stands for no type at all, and is never sent. */
export const ALL_TYPES = '全部'

export async function getLogTypes() {
  return (await get<LogTypeEntry[] | null>('/qv/log/type/list')).data ?? []
}

type Figures = Partial<Record<'process_name' | 'qty' | 'unit_price' | 'amount' | 'title', string | number | null>>

const isRecord = (value: unknown): value is Figures => typeof value === 'object' && !!value && !Array.isArray(value)

/** What only looks like JSON is text as well: one such entry must not hide the others. */
function readTitle(title: unknown): string | Figures {
  if (isRecord(title)) return title
  const text = String(title ?? '')
  const record: unknown = text.includes('{"') ? parseJson(text) : undefined
  return isRecord(record) ? record : text
}

/** What an entry says of its process, and in words. */
export function detailsOf({ log_title, log_sub_type: type }: Pick<LogEntry, 'log_title' | 'log_sub_type'>) {
  const title = readTitle(log_title)
  const isText = typeof title === 'string'
  const record = isText ? {} : title
  const hasFigures = !isText && type !== LogType.PriceChanged
  const figure = (value?: string | number | null) => (hasFigures ? String(value ?? '') : '') || '--'
  const hasWords = isText || type === LogType.PriceChanged || type === LogType.ReportedForOther
  return {
    process: record.process_name || '--',
    hasFigures,
    quantity: figure(record.qty),
    price: figure(record.unit_price),
    amount: figure(record.amount),
    words: hasWords ? (isText ? title : record.title || '--') : undefined,
  }
}
