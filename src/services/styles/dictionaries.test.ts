/*
 * Checks that the colour dictionary is read to its end whatever page size the server allows, and
 * how a style's colours are ordered.
 */
import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import { coloursOf, listColours, type Colour } from './dictionaries'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))

/**
 * Even ids are the system's own. With 50 rows a page, 205 colours take five requests, the last for
 * five rows.
 */
const colours = Array.from({ length: 205 }, (_, at): Colour => ({ id: at, name: `色${at}`, is_sys: at % 2 ? 0 : 1 }))

it.each([1000, 50])('has the whole colour dictionary, where a page can have %i rows', async (most) => {
  vi.mocked(post).mockImplementation(async (_, { pageNo, pageSize }: any) => {
    const size = Math.min(pageSize, most)
    return { msg: '', data: { rows: colours.slice((pageNo - 1) * size, pageNo * size), total: colours.length } }
  })
  expect((await listColours()).rows).toEqual(colours)
})

it('ticks all colours of a style, each once: the system’s first, and last those that the dictionary lacks', () => {
  const given = ['色3', '没有', '色4', '色2', '色3'].map((name) => ({ name }))
  // A second entry named 色4, put first, must not make that colour appear twice.
  const twice = { id: 300, name: '色4', is_sys: 0 } as const
  expect(coloursOf(given, [twice, ...colours]).map(({ name }) => name)).toEqual(['色4', '色2', '色3', '没有'])
})
