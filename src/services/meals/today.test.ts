/*
 * Checks the canteen's three views of one meal: names, groups by department and the text to send
 * on. They share one lunch that mixes valid, cancelled and proxy orders.
 */
import { beforeEach, expect, it } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import type { Eater, MealToday } from './meals'
import { byDepartment, eatersOf, orderText } from './today'

beforeEach(chooseLanguage)

/**
 * No department gives a null `dep`, while an empty text gives a department with an empty name.
 * byDepartment tells these apart; orderText writes no prefix for either.
 */
const eater = (realname: string, department?: string, status: unknown = 1, create_by?: number) => ({
  staff: { realname },
  dep: department === undefined ? null : { name: department },
  status,
  create_by,
})
const meal = (name: string, ...staffs: Eater[]) => ({ id: 1, name, staffs }) as MealToday

const lunch = meal(
  '午餐',
  eater('李桂兰', '缝制一组'),
  eater('何小军', '裁剪车间', 2),
  eater('袁师成'),
  eater('张春梅', '缝制一组', '1', 1),
  eater('白永强', '', 1),
)

it('counts only orders that hold', () => expect(eatersOf(lunch)).toEqual(['李桂兰', '袁师成', '张春梅', '白永强']))

it('groups people by department, as these first come up', () => {
  expect(byDepartment(lunch)).toEqual([
    { name: '缝制一组', people: ['李桂兰', '张春梅'] },
    { name: '裁剪车间', people: [] },
    { name: '未分配部门', people: ['袁师成'] },
    { name: '', people: ['白永强'] },
  ])
})

// Breakfast has no list of orders and is dropped. Dinner has one cancelled order, which is enough
// to keep its heading.
it('writes down all orders', () => {
  expect(orderText([{ ...meal('早餐'), staffs: null }, lunch, meal('晚餐', eater('何小军', '裁剪车间', 2))])).toBe(
    `>>>>>午餐<<<<<
缝制一组-李桂兰  X 1
袁师成  X 1
缝制一组-张春梅  X 1（代订）
白永强  X 1
>>>>>晚餐<<<<<
`,
  )
})
