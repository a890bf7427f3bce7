/**
 * Reads the assistant's answers: free text that may hold tables and JSON, and sometimes data beside it. What can't be
 * read stays text, and nothing in it is ever more than text.
 */
import { parseJson } from '@/core/json'
import { decimalNumber } from '@/core/numbers'
import { isRecord, namedByPosition, parseTable, rowOf, textOf, type AiTable, type Reader } from './tables'

export type AiContentBlock = { type: 'text'; content: string } | { type: 'table'; table: AiTable }

/** Sums of piece work, shown as they come. */
export interface AiStats {
  date?: unknown
  reportCount?: unknown
  totalNum?: unknown
  totalAmount?: unknown
  staffCount?: unknown
  gongfeiCount?: unknown
  byStaff?: { staffName?: unknown; num?: unknown; amount?: unknown }[]
  byStyle?: { styleName?: unknown; styleNo?: unknown; num?: unknown; amount?: unknown }[]
}

/** What the back end gives for a question. */
export interface AiReply {
  reply?: unknown
  data?: unknown
  tokens?: unknown
}

export interface AiAnswer {
  /** The text of all blocks. */
  content: string
  stats?: AiStats
  /** The first of the tables. */
  table?: AiTable
  tables: AiTable[]
  /** What the answer shows, in order. */
  blocks: AiContentBlock[]
  /** What the answer has cost, or 0. */
  tokens: number
}

const text = (content: string): AiContentBlock => ({ type: 'text', content })
const tableBlock = (table: AiTable): AiContentBlock => ({ type: 'table', table })

export function normalizeAiMessage({ reply, data, tokens }: AiReply): AiAnswer {
  const replyText = textOf(reply ?? '')
  let stats = isStatsData(data) ? data : undefined
  const given = stats ? [] : tablesIn(data)

  let blocks = parseContentBlocks(replyText)
  const found = stats ? undefined : tryExtractJson(replyText)
  if (isStatsData(found) && blocks.length === 1 && blocks[0]!.type === 'text') {
    stats = found
    blocks = []
  }

  blocks = compactBlocks([...blocks, ...given.map(tableBlock)])
  const tables = blocks.flatMap((block) => (block.type === 'table' ? [block.table] : []))
  const texts = blocks.flatMap((block) => (block.type === 'text' ? [block.content] : []))
  return { content: texts.join('\n\n'), stats, table: tables[0], tables, blocks, tokens: numberIn(tokens) }
}

/** The number that a value is, or spells; otherwise 0. */
export function numberIn(value: unknown) {
  return (typeof value === 'number' || typeof value === 'string' ? decimalNumber(String(value)) : undefined) ?? 0
}

export function isStatsData(value: unknown): value is AiStats {
  if (!isRecord(value)) return false
  const { byStaff, byStyle } = value
  const isSummed = ['reportCount', 'totalNum', 'totalAmount'].some((name) => name in value)
  return isSummed || (Array.isArray(byStaff) && Array.isArray(byStyle))
}

/** One table, or a list of several. */
function tablesIn(data: unknown): AiTable[] {
  const isSeveral =
    Array.isArray(data) &&
    data.length &&
    data.every((entry) => isRecord(entry) && (entry.columns || entry.headers || entry.table))
  return (isSeveral ? data : [data]).flatMap((one) => parseTable(one) ?? [])
}

/** The blocks of an answer's text: pipe tables first, then JSON in the text between them. */
export function parseContentBlocks(answer: unknown, reader: Reader = 'chat'): AiContentBlock[] {
  const blocks = splitByMarkdownTables(answer).flatMap((block) =>
    block.type === 'text' ? splitTextByJsonTables(block.content, reader) : block,
  )
  return compactBlocks(blocks)
}

const hasBar = (line?: string) => !!line?.includes('|')

/** The line under a table's headings, such as |---|:-:|. */
const isSeparator = (line: string) => hasBar(line) && /^[:\- ]+$/.test(line.trim().replace(/\|/g, ''))

const cellsOf = (line: string) =>
  line
    .trim()
    .replace(/^\|/, '')
    .replace(/\|$/, '')
    .split('|')
    .map((cell) => cell.trim())

/** Tables drawn with bars, and the text around them. */
export function splitByMarkdownTables(answer: unknown): AiContentBlock[] {
  if (typeof answer !== 'string' || !answer) return []
  const lines = answer.split(/\r?\n/)
  const blocks: AiContentBlock[] = []
  let pending: string[] = []
  function flush() {
    const content = tidy(pending.join('\n'))
    if (content) blocks.push(text(content))
    pending = []
  }

  for (let at = 0; at < lines.length;) {
    let end = at
    while (hasBar(lines[end])) end++
    const start = at + (end > at + 1 && isSeparator(lines[at + 1]!) ? 2 : 1)
    if (start < end) {
      const columns = namedByPosition(cellsOf(lines[at]!).map((title) => title || null))
      const rows = lines.slice(start, end).map((line) => {
        const cells = cellsOf(line)
        return rowOf(
          columns,
          columns.map((_, at) => cells[at] ?? ''),
        )
      })
      flush()
      blocks.push(tableBlock({ title: '', columns, rows }))
      at = end
    } else pending.push(lines[at++]!)
  }
  flush()
  return blocks.length ? blocks : [text(answer)]
}

const FENCE = '```'

/** The first fenced block from a place on: where it begins and ends, and what it holds, without the word "json". */
function fencedBlock(answer: string, from = 0) {
  const start = answer.indexOf(FENCE, from)
  const end = start < 0 ? -1 : answer.indexOf(FENCE, start + FENCE.length)
  if (end < 0) return
  const inner = answer.slice(start + FENCE.length, end).replace(/^json/i, '')
  return { start, end: end + FENCE.length, inner: inner.trim() }
}

/** JSON that is a table, fenced or filling a piece of the text, and the text around it. */
export function splitTextByJsonTables(answer: unknown, reader: Reader = 'chat'): AiContentBlock[] {
  if (typeof answer !== 'string' || !answer) return []
  const blocks: AiContentBlock[] = []
  let from = 0
  for (let block = fencedBlock(answer); block; block = fencedBlock(answer, from)) {
    const { start, end, inner } = block
    pushPlainOrJsonTable(blocks, answer.slice(from, start), reader)
    const table = inner && tableIn(inner, reader)
    blocks.push(table ? tableBlock(table) : text(answer.slice(start, end)))
    from = end
  }
  pushPlainOrJsonTable(blocks, answer.slice(from), reader)
  return blocks.length ? blocks : [text(answer)]
}

/** Appends a piece of text, as a table where it is nothing but one. */
export function pushPlainOrJsonTable(blocks: AiContentBlock[], piece: string, reader: Reader = 'chat') {
  const content = piece.trim()
  if (!content) return
  const table = /^[{[]/.test(content) && tableIn(content, reader)
  blocks.push(table ? tableBlock(table) : text(content))
}

function tableIn(json: string, reader: Reader) {
  const value = parseJson(json)
  if (reader === 'history' || !isStatsData(value)) return parseTable(value, reader)
}

/** The JSON of an answer's first fenced block or, without one, of the whole answer. */
export function tryExtractJson(answer: string): unknown {
  const content = fencedBlock(answer)?.inner ?? answer.trim()
  return /^[{[]/.test(content) ? parseJson(content) : undefined
}

/** Lines further apart than a blank line come nearer. */
const tidy = (content: string) => content.replace(/\n{3,}/g, '\n\n').trim()

/** Joins neighbouring texts, and drops what is empty. */
export function compactBlocks(blocks: (AiContentBlock | undefined)[]): AiContentBlock[] {
  const kept: AiContentBlock[] = []
  for (const block of blocks) {
    const last = kept[kept.length - 1]
    if (block?.type === 'table' && block.table) kept.push(block)
    if (block?.type !== 'text') continue
    const content = tidy(block.content)
    if (content && last?.type === 'text') last.content += `\n\n${content}`
    else if (content) kept.push(text(content))
  }
  return kept
}
