import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { pagePath, pageTable } from '../../src/screen/page-table'
import { MENU } from './menu'

it('opens every page that no other page leads to', () => {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(vue|ts)$/.test(file) && !/\.test\.ts$|page-table/.test(file))
    .map((file) => ({ path: `/${file}`, text: readFileSync(`src/${file}`, 'utf8') }))
  const inMenu = Object.values(MENU).flatMap((pages) => Object.values(pages).map((page) => `/pages/${page}`))
  const names = (path: string) => new RegExp(`${path}(?![\\w/-])`)

  const lost = pageTable.map(pagePath).filter((path) => {
    if (!existsSync(`src${path}.vue`)) return false
    const name = names(path)
    return (
      !inMenu.some((page) => name.test(page)) && !sources.some((s) => s.path !== `${path}.vue` && name.test(s.text))
    )
  })
  expect(lost).toEqual([])
})
