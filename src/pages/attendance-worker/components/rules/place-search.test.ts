/*
 * Drives the place picker on a mounted page under fake timers, so that the wait before a search
 * and the order of answers are in the test's hands. The mocked map services give fixed points:
 * without a text the search finds gate and shop, with one it finds mill and dock. Tests act on the
 * picker, let time run with `settle`, then compare centre, choice and rows.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { LoadedMap } from '@/services/map/locate'
import type { FoundPlace } from '@/services/map/places'
import type { Point } from '@/services/map/requests'
import { onPage } from '../../../../../tests/page'
import { usePlaceSearch } from './place-search'

/**
 * `vi.mock` is moved above the imports, so the functions that its factories use have to be made
 * there too.
 */
const { findPosition, findPlaces, describePlace } = vi.hoisted(() => ({
  findPosition: vi.fn(),
  findPlaces: vi.fn(),
  describePlace: vi.fn(async () => ({})),
}))
vi.mock('@/services/map/locate', () => ({ findPosition }))
vi.mock('@/services/map/places', () => ({ findPlaces, describePlace }))
vi.mock('@/services/map/script', () => ({ loadMapTools: async () => ({}), pointIn: (point: Point) => point }))

const START = { lng: 120, lat: 30 }
const HOME = { lng: 120.1, lat: 30.1 }
const FAR = { lng: 121, lat: 31 }

const place = (id: string, point: Point) => ({ id, name: id, point }) as FoundPlace
const gate = place('gate', HOME)
const shop = place('shop', { lng: 120.11, lat: 30.1 })
const mill = place('mill', FAR)
const dock = place('dock', { lng: 122, lat: 29 })

beforeEach(() => {
  vi.useFakeTimers()
  findPosition.mockReset().mockResolvedValue(HOME)
  findPlaces.mockReset().mockImplementation(async ({ keyword }) => (keyword ? [mill, dock] : [gate, shop]))
})
afterEach(() => void vi.useRealTimers())

/**
 * Longer than the 300 ms that a search waits; the async variant also lets promises resolve between
 * timers.
 */
const settle = () => vi.advanceTimersByTimeAsync(1000)
/** Ends when the test says so. */
function later<Value>() {
  let end!: (value: Value) => void
  // `promise` has to stand before `end`: the executor runs at once and sets `end`, which the
  // object reads after that.
  return { promise: new Promise<Value>((resolve) => (end = resolve)), end }
}

/**
 * Leaves the picker at HOME with gate chosen and no search open, so that a test's own search is
 * the next one.
 */
async function opened() {
  const { result: picker, wrapper } = onPage(usePlaceSearch)
  picker.begin({ map: { getCenter: () => START } } as unknown as LoadedMap)
  expect(picker.center.value).toEqual(START)
  await settle()
  return { picker, wrapper }
}

it('begins where the user is, and goes to what his text finds', async () => {
  const { picker } = await opened()
  expect([picker.center.value, picker.chosen.value]).toEqual([HOME, gate])
  picker.searchFor(' mill ')
  await settle()
  expect([picker.center.value, picker.chosen.value]).toEqual([FAR, mill])
})

it.each<[string, (picker: ReturnType<typeof usePlaceSearch>) => void, Point]>([
  ['dragged the map', (picker) => picker.moveTo(FAR, true), FAR],
  ['searched', (picker) => picker.searchFor('mill'), FAR],
  ['chosen a place', (picker) => picker.choose(shop), shop.point!],
])('stays where it is when the position comes after the user has %s', async (_, act, point) => {
  const { picker } = await opened()
  const position = later<Point>()
  // `locate` notes the count of wishes before it waits. The act raises it, so START becomes the
  // position but not the centre.
  findPosition.mockReturnValue(position.promise)
  void picker.locate()
  act(picker)
  await settle()
  const { value: chosen } = picker.chosen
  position.end(START)
  await settle()
  expect([picker.position.value, picker.center.value, picker.chosen.value]).toEqual([START, point, chosen])
})

it('keeps the chosen place and the map when the radius changes, also where it isn’t found again', async () => {
  const { picker } = await opened()
  picker.searchFor('mill')
  await settle()
  picker.choose(dock)
  picker.setRadius(300)
  await settle()
  expect(findPlaces.mock.lastCall![0]).toEqual({ keyword: 'mill', center: dock.point, radius: 300 })
  expect([picker.center.value, picker.chosen.value]).toEqual([dock.point, dock])
  findPlaces.mockResolvedValue([mill])
  // Dock is missing from this answer, so it is put in front of the rows and stays chosen.
  picker.setRadius(200)
  await settle()
  expect([picker.rows.value, picker.chosen.value]).toEqual([[dock, mill], dock])
})

it('still goes to the place of a text whose search the radius has interrupted', async () => {
  const { picker } = await opened()
  picker.searchFor('mill')
  // The radius asks with `keep`, but the unanswered `jump` outlives it, so the one search that
  // runs still moves the map.
  picker.setRadius(300)
  await settle()
  expect([picker.center.value, picker.chosen.value]).toEqual([FAR, mill])
})

it('gives the user’s own position no name from a text that stands in the search box', async () => {
  const { picker } = await opened()
  picker.searchFor('mill')
  await settle()
  // The box still says mill, so the search around HOME finds mill and dock, which needn't lie
  // there.
  await picker.locate()
  await settle()
  expect([picker.center.value, picker.rows.value, picker.chosen.value]).toEqual([HOME, [mill, dock], undefined])
})

it('lists what the latest question has found, and keeps a choice that was made meanwhile', async () => {
  const { picker } = await opened()
  const [early, late] = [later<FoundPlace[]>(), later<FoundPlace[]>()]
  findPlaces.mockReturnValueOnce(early.promise).mockReturnValueOnce(late.promise)
  picker.searchFor('mill')
  await settle()
  picker.moveTo(START, true)
  expect(picker.keyword.value).toBe('')
  await settle()
  // The newer question is answered first; the early answer then carries an old number and is
  // dropped.
  late.end([shop, gate])
  early.end([mill])
  await settle()
  expect([picker.rows.value, picker.center.value, picker.isSearching.value]).toEqual([[shop, gate], START, false])

  const slow = later<FoundPlace[]>()
  findPlaces.mockReturnValueOnce(slow.promise)
  picker.searchFor('mill')
  await settle()
  // Choosing turns the open `jump` into `keep`, so mill is listed below gate and the map doesn't
  // move to it.
  picker.choose(gate)
  slow.end([mill])
  await settle()
  expect([picker.center.value, picker.chosen.value]).toEqual([HOME, gate])
})

it('searches once for quick changes, and does nothing more when the page is left', async () => {
  const { picker, wrapper } = await opened()
  findPlaces.mockClear()
  for (const radius of [100, 200, 300]) picker.setRadius(radius)
  await settle()
  expect(findPlaces).toHaveBeenCalledTimes(1)
  picker.setRadius(400)
  const described = picker.describe(HOME)
  // Leaving clears the timer that radius 400 has set, so the count stays at 1, and `describe`
  // drops its answer.
  wrapper.unmount()
  expect(await described).toBeUndefined()
  await settle()
  expect(findPlaces).toHaveBeenCalledTimes(1)
})
