/*
 * Runs the reading and saving of permissions against a small back end held in `kept`, which the
 * mocked `get` reads and `post` updates. Tests change `kept` between loading and saving or let
 * single requests fail, then compare what is stored.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { departments } from './groups'
import { departmentsOf, editPermissions, isAllowed, withWishes } from './permission-editing'

const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

/** The back end's departments. 29 and "3" are none of the permissions that there are. */
let kept: { id: number; name: string; app_power: unknown[] }[]
const powers = () => kept.map(({ app_power }) => app_power)
const wish = (...wishes: [code: number, isWanted: boolean][]) => new Map(wishes)

beforeEach(() => {
  kept = [
    { id: 5, name: '缝制', app_power: [25, 4, 29, '3'] },
    { id: 6, name: '裁剪', app_power: [4, 2] },
  ]
  // Gives a copy, as a network would; otherwise callers would hold the stored record itself.
  get.mockImplementation(async (_path, { id }) => ({ data: structuredClone(kept.find((group) => group.id === id)) }))
  post.mockImplementation(async (_path, group) => {
    kept = kept.map((other) => (other.id === group.id ? group : other))
    return { msg: 'Saved' }
  })
})

it.each([
  ['their records', [{ id: 8, dep_id: 6 }]],
  ['strangers, since it does not know the filter', [{ id: 9, dep_id: 5 }]],
])('finds the departments of people where the staff list gives %s', async (_, rows) => {
  // The single record serves the second case, where the list gives only strangers. Its department
  // is the text '6', which must still match the number 6.
  get.mockResolvedValue({ data: { id: 8, dep_id: '6' } })
  post.mockImplementation(async (path) => ({ data: path.includes('staff') ? { rows } : kept }))
  expect(await departmentsOf(['8'])).toMatchObject([{ id: 6 }])
})

it('changes in every department only what was tapped, over what others have changed meanwhile', async () => {
  const { groups, save } = await editPermissions(departments, [5, 6])
  expect([4, 25, 3].map((code) => isAllowed(groups, code))).toEqual([true, undefined, false])
  // Somebody else renames department 6 and allows 19 after loading; saving must keep both.
  kept[1] = { id: 6, name: '裁剪车间', app_power: [4, 2, 19] }
  await save(withWishes(groups, wish([4, false], [10, true])))
  expect(kept).toEqual([
    { id: 5, name: '缝制', app_power: [10, 25] },
    { id: 6, name: '裁剪车间', app_power: [2, 19, 10] },
  ])
})

it('knows after a lost answer what was saved, and takes back what the user takes back', async () => {
  const { groups, save } = await editPermissions(departments, [6])
  const work = post.getMockImplementation()!
  // The change is stored, but its answer and the next read both fail, so this save can't tell that
  // it worked.
  post.mockImplementationOnce(async (...request) => {
    await work(...request)
    get.mockRejectedValueOnce(new ApiFailure())
    throw new ApiFailure()
  })
  await expect(save(withWishes(groups, wish([10, true])))).rejects.toBeInstanceOf(ApiFailure)
  expect(powers()[1]).toEqual([2, 4, 10])
  // The groups as first loaded lack 10. Compared with what was loaded, that would be no change;
  // compared with what was last tried, it takes 10 back.
  await save(groups)
  expect(powers()[1]).toEqual([2, 4])
})

it('takes back also what was saved before another department was refused', async () => {
  const { groups, save } = await editPermissions(departments, [5, 6])
  const work = post.getMockImplementation()!
  // Departments are saved in turn: 5 goes through, then 6 is refused.
  post.mockImplementationOnce(work).mockRejectedValueOnce(new ApiFailure({ code: 500 }))
  await expect(save(withWishes(groups, wish([10, true])))).rejects.toMatchObject({ code: 500 })
  await save(groups)
  expect(powers()).toEqual([
    [4, 25],
    [2, 4],
  ])
})
