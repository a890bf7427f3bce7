/*
 * Runs answers and data through the parsers and compares what a user would see. `shown` and `seen`
 * turn tables and blocks into plain lists of texts, the form that `table` builds for the expected
 * side, so the keys of columns don't matter. The cases go from the blocks of a text, over tables
 * in data, to whole answers with their sums and tokens, and end with the time that huge input
 * takes and the widths of columns.
 */
import { describe, expect, it } from 'vitest'
import { normalizeAiMessage, parseContentBlocks } from './answers'
import { cellOf, formatCell, parseTable, tableColWidth, type AiTable } from './tables'

const table = (titles: string[], ...rows: unknown[][]) => [titles, ...rows]

/** What a table shows: its headings and the texts of its cells. */
const shown = ({ columns, rows }: AiTable) => [
  columns.map(({ title }) => title),
  ...rows.map((row) => columns.map(({ key }) => formatCell(cellOf(row, key)))),
]

/** What an answer shows: its texts and its tables. */
const seen = (blocks: ReturnType<typeof parseContentBlocks>) =>
  blocks.map((block) => (block.type === 'text' ? block.content : shown(block.table)))

const json = (value: unknown) => `\`\`\`json\n${JSON.stringify(value)}\n\`\`\``
/**
 * The name `totalNum` alone makes these sums: `isStatsData` looks whether it is there, so null
 * counts too.
 */
const STATS = { date: '2026-12-20', totalNum: null }

describe('an answer’s text', () => {
  // `history` is left out where both readers give the same. Bars are looked for before JSON, so
  // JSON with bars is torn into a table between two loose fences. A row is cut or filled to the
  // headings: `| 1 | 2 | 3 |` under two of them loses its 3. Sums with rows stay text in the chat,
  // where `tableIn` makes no table of sums, but become a table in the history.
  it.each<[what: string, answer: unknown, chat: unknown[], history?: unknown[]]>([
    ['a pipe table', '| Name | Qty |\r\n|---|--:|\r\n| A | 3 |', [table(['Name', 'Qty'], ['A', '3'])]],
    ['bars alone', 'a|b\nc|d', [table(['a', 'b'], ['c', 'd'])]],
    ['headings without rows', '| a |\n|---|\nnothing found', ['| a |\n|---|\nnothing found']],
    ['missing and needless cells', '| a | |\n| 1 |\n| 1 | 2 | 3 |', [table(['a', '2'], ['1', '-'], ['1', '2'])]],
    ['text around a table', 'Here:\n\n\n\n|a|\n|1|\n\nBye', ['Here:', table(['a'], ['1']), 'Bye']],
    ['records', json([{ a: 1 }, { b: 2 }]), [table(['a', 'b'], ['1', '-'], ['-', '2'])]],
    [
      'JSON with bars',
      '```json\n{"a":"x|y",\n"b":"|"}\n```',
      ['```json', table(['{"a":"x', 'y",'], ['"b":"', '"}']), '```'],
    ],
    ['JSON in a sentence', 'It is [{"a":1}].', ['It is [{"a":1}].']],
    ['another language', '```js\n[{"a":1}]\n```', ['```js\n[{"a":1}]\n```']],
    ['an open fence', '```json [{"a":1}]', ['```json [{"a":1}]']],
    ['numbers', '[1,2]', ['[1,2]']],
    ['an empty list', '[]', [table([])]],
    ['an empty record', '{}', ['{}']],
    ['blank lines', '\n \n', []],
    ['no text', 5, []],
    ['an empty list of some type', '{"type":"list","list":[]}', [table([])], ['{"type":"list","list":[]}']],
    ['sums with rows', '{"totalNum":5,"rows":[{"a":1}]}', ['{"totalNum":5,"rows":[{"a":1}]}'], [table(['a'], ['1'])]],
    ['markup', '<img src=x onerror=alert(1)> **5**', ['<img src=x onerror=alert(1)> **5**']],
  ])('%s', (_what, answer, chat, history = chat) => {
    expect(seen(parseContentBlocks(answer))).toEqual(chat)
    expect(seen(parseContentBlocks(answer, 'history'))).toEqual(history)
  })
})

describe('data', () => {
  // Without a `table`, `parseTable` must give undefined. The case with `__proto__` goes through
  // `JSON.parse`, which makes it a property like others, while an object literal would set the
  // prototype.
  it.each<[what: string, data: unknown, table?: unknown[]]>([
    ['rows of cells', [['a', null], [1], 'x'], table(['a', '2'], ['1', '-'], ['-', '-'])],
    [
      'columns and rows',
      { headers: ['a', { field: 'b', label: 'B' }, null], data: [{ b: 0 }, [1, false, 3], null] },
      table(['a', 'B', '3'], ['-', '0', '-'], ['1', 'false', '3'], ['-', '-', '-']),
    ],
    ['two columns of one name', { cols: ['n', 'n'], rows: [[1, 2]] }, table(['n', 'n'], ['1', '2'])],
    ['a table in JSON in a table', { table: '{"table":[{"a":{"b":[1]}}]}' }, table(['a'], ['{"b":[1]}'])],
    [
      'names that all objects know',
      JSON.parse('[{"__proto__":1},{"constructor":2}]'),
      table(['__proto__', 'constructor'], ['1', '-'], ['-', '2']),
    ],
    ['columns without rows', { columns: ['a'] }],
    ['rows that are none', { rows: 5 }],
    ['a number', 5],
    ['broken JSON', '[{'],
  ])('%s', (_what, data, expected) => {
    const found = parseTable(data)
    expect(found && shown(found)).toEqual(expected)
  })

  // A title beside a nested `table` is not handed down to it, as the last case shows.
  it.each([
    ['Line 3', { title: '', name: 'Line 3', columns: ['a'], rows: [] }],
    ['Line 3', { type: 'list', title: 'Line 3', list: [{ a: 1 }] }],
    ['', { title: 'Line 3', table: [{ a: 1 }] }],
  ])('has the title "%s"', (title, data) => expect(parseTable(data)).toMatchObject({ title }))
})

describe('a whole answer', () => {
  // Sums in the reply become `stats` only when the blocks come down to a single text, and then the
  // sentences around them go too. Beside a table there are two blocks, so the sums stay as text.
  // In a list of tables, the entry with columns but no rows adds nothing.
  it.each<[what: string, answer: object, seen: unknown[], stats?: object]>([
    ['sums alone', { reply: JSON.stringify(STATS) }, [], STATS],
    ['sums between sentences', { reply: `Look:\n${json(STATS)}\nBye` }, [], STATS],
    ['sums beside a table', { reply: `|a|\n|1|\n${json(STATS)}` }, [table(['a'], ['1']), json(STATS)]],
    ['sums as data', { reply: '|a|\n|1|', data: STATS }, [table(['a'], ['1'])], STATS],
    [
      'tables as data',
      { reply: 'Both:', data: [{ columns: ['a'], rows: [[1]] }, { columns: ['b'] }, { table: [['c'], [2]] }] },
      ['Both:', table(['a'], ['1']), table(['c'], ['2'])],
    ],
    ['nothing', { reply: null, data: null }, []],
  ])('%s', (_what, answer, expected, stats) => {
    const found = normalizeAiMessage(answer)
    expect(seen(found.blocks)).toEqual(expected)
    expect(found.stats).toEqual(stats)
    expect(found.content).toBe(expected.filter((block) => typeof block === 'string').join('\n\n'))
  })

  it.each([
    ['12', 12],
    [7.5, 7.5],
    ['many', 0],
    [undefined, 0],
  ])('has cost %j tokens', (tokens, expected) => expect(normalizeAiMessage({ tokens }).tokens).toBe(expected))

  // The 20,000 fenced blocks stay quick because each search begins where the last block ended, not
  // at the start of the text.
  it.each([
    ['open fences and blanks', '```'.repeat(9) + ' '.repeat(200_000)],
    ['thousands of fences', '```x```'.repeat(20_000)],
    ['lists in lists', '['.repeat(100_000) + ']'.repeat(100_000)],
    ['thousands of rows', '| 李桂兰 | 5 |\n'.repeat(2000)],
  ])('is read at once, be it %s', (_what, reply) => {
    const start = performance.now()
    const { tables } = normalizeAiMessage({ reply })
    // Reading the cells and measuring a column count towards the time too.
    tables.forEach((table) => (shown(table), tableColWidth(table, 0)))
    // A moment, or minutes if it ever goes over the text again and again.
    expect(performance.now() - start).toBeLessThan(4000)
  })
})

// From 7 to 10 digits the width grows by 42 rpx, 14 for each.
it.each([
  ['-', 140],
  ['1234567', 146],
  ['1234567890', 188],
  ['一二三四五六七八九十', 280],
  ['**total**', 140],
])('%s gets %i rpx', (cell, width) => {
  const found = parseTable([[''], [cell]])
  expect(tableColWidth(found, 0)).toBe(width)
  // The table has one column; asking for a second still gives 140.
  expect(tableColWidth(found, 1)).toBe(140)
})
