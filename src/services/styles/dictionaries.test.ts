import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import { knownColours, listColours, type Colour } from './dictionaries'

vi.mock('@/core/http', () => ({ post: vi.fn() }))

const colours = Array.from({ length: 205 }, (_, at): Colour => ({ id: at, name: `色${at}`, is_sys: at % 2 ? 0 : 1 }))

it.each([1000, 50])('has the whole colour dictionary, where a page can have %i rows', async (most) => {
  vi.mocked(post).mockImplementation(async (_, { pageNo, pageSize }: any) => {
    const size = Math.min(pageSize, most)
    return { msg: '', data: { rows: colours.slice((pageNo - 1) * size, pageNo * size), total: colours.length } }
  })
  expect((await listColours()).rows).toEqual(colours)
})

it('ticks the colours of a style that the dictionary has, each once, the system’s first', () => {
  const given = ['色3', '没有', '色4', '色2', '色3'].map((name) => ({ name }))
  expect(knownColours(colours, given).map(({ name }) => name)).toEqual(['色4', '色2', '色3'])
})
