/*
 * Follows page paths through the source texts, from the menu's entries and the shared code on, and
 * fails with the list of existing pages that nothing reached.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { pagePath, pageTable } from '../../src/screen/page-table'
import { MENU } from './menu'

it('leads to every page, from its entries on', () => {
  const read = (file: string) => readFileSync(`src/${file}`, 'utf8')
  const isPage = (file: string) => file.startsWith('pages/') && !file.includes('/components/')
  const shared = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => /\.(vue|ts)$/.test(file) && !/\.(test|demo)\.|page-table|first-read/.test(file) && !isPage(file))
    .map(read)
  const entries = Object.values(MENU).flatMap((pages) => Object.values(pages).map((page) => `/pages/${page}`))

  let known = [...entries, ...shared].join('\n')
  let lost = pageTable.map(pagePath).filter((path) => existsSync(`src${path}.vue`))
  // Each round searches only the pages found in the round before, and stops when it finds no more.
  // Pages that merely lead to each other therefore stay lost. The lookahead keeps
  // "/pages/out/index" from being found in "/pages/out/index-old".
  for (let found = lost; found.length;) {
    found = lost.filter((path) => new RegExp(`${path}(?![\\w/-])`).test(known))
    lost = lost.filter((path) => !found.includes(path))
    known = found.map((path) => read(`${path.slice(1)}.vue`)).join('\n')
  }
  expect(lost, 'No page leads there: add an entry to MENU').toEqual([])
})
