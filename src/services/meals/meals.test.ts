/*
 * Checks what can be said of a meal or an order whose sending failed without an answer. Each test
 * queues the answers of post in the order of the calls: the list before sending, the failed
 * sending, then the list that arrived reads.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { t } from '@/core/translation'
import { asTyped, mealAddition, type Meal } from './meals'
import { proxyOrdering } from './orders'

const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))
beforeEach(() => post.mockReset())

const meal = (id: number, name: string) => ({ id, name }) as Meal
const [lunch, supper] = [meal(1, '午餐'), meal(2, '晚餐')]

// The last column is what arrived gives: undefined means that it can't tell, because the list
// before sending couldn't be read.
it.each<[string, before: Meal[] | undefined, now: Meal[], boolean | undefined]>([
  ['is there now', [lunch], [lunch, supper], true],
  ['is not there', [lunch], [lunch], false],
  ['was there before, too', [lunch, supper], [lunch, supper], false],
  ['is there, and nobody knows since when', undefined, [lunch, supper], undefined],
])('after a lost answer, a meal that %s', async (_what, before, now, isAdded) => {
  // The blanks around the name check that names are compared trimmed.
  const work = mealAddition(asTyped({ ...supper, name: ' 晚餐 ' }))
  if (before) post.mockResolvedValueOnce({ data: { rows: before } })
  else post.mockRejectedValueOnce(new ApiFailure({ code: 403 }))
  post.mockRejectedValueOnce(new ApiFailure())
  await expect(work.send(false)).rejects.toThrow()
  post.mockResolvedValueOnce({ data: { rows: now } })
  expect(await work.arrived!()).toBe(isAdded)
})

it('tells whoever has chosen another meal for somebody by now that the first was ordered', async () => {
  const ordering = (meal_id: number) => proxyOrdering({ staff_id: 7, meal_id, date: '2026-12-24' })
  post.mockResolvedValueOnce({ data: { rows: [] } }).mockRejectedValueOnce(new ApiFailure())
  await expect(ordering(lunch.id).send(false)).rejects.toThrow()
  // The list now holds the lunch, while the new work is for supper for the same person and day, so
  // arrived gives a text instead of true or false.
  post.mockResolvedValueOnce({ data: { rows: [{ id: 1, meal_id: lunch.id, status: 1 }] } })
  expect(await ordering(supper.id).arrived!()).toBe(t('salary.earlier-arrived'))
})
