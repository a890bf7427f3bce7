import { expect, it, vi } from 'vitest'
import { asTyped, isMealAdded, type Meal } from './meals'

const backend = vi.hoisted(() => ({ rows: [] as unknown[] }))
vi.mock('@/core/http', async (original) => ({
  ...(await original<object>()),
  post: async () => ({ data: { rows: backend.rows } }),
}))

const meal = (id: number, name: string) => ({ id, name }) as Meal
const [lunch, supper] = [meal(1, '午餐'), meal(2, '晚餐')]

it.each<[string, listed: Meal[] | undefined, now: Meal[], boolean | undefined]>([
  ['is there now', [lunch], [lunch, supper], true],
  ['is not there', [lunch], [lunch], false],
  ['was there before, too', [lunch, supper], [lunch, supper], undefined],
  ['is there, and nobody knows since when', undefined, [lunch, supper], undefined],
])('after a lost answer, a meal that %s', async (_what, listed, now, isAdded) => {
  backend.rows = now
  expect(await isMealAdded(asTyped({ ...supper, name: ' 晚餐 ' }), listed)).toBe(isAdded)
})
