/*
 * Runs findPlaces with fake map tools and a fake amapWebRequest, so that each test decides which
 * way of asking finds something. The ways are tried in order until one gives places, and the tests
 * check the result as well as who was asked. The rest of the requests module stays real.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { findPlaces, formatDistance } from './places'
import type { MapTools } from './script'

/**
 * Vitest lifts vi.mock above the imports, so its factory needs a mock that is hoisted as well.
 */
const { amapWebRequest } = vi.hoisted(() => ({ amapWebRequest: vi.fn() }))
vi.mock('./requests', async (original) => ({ ...(await original<object>()), amapWebRequest }))
// Without void the hook would return the mock, and Vitest calls a function returned by beforeEach
// as a cleanup.
beforeEach(() => void amapWebRequest.mockReset().mockResolvedValue({ status: '1', pois: [] }))

const center = { lng: 120.2, lat: 30.1 }
const region = { province: '浙江省', city: '杭州市', area: '萧山区' }
const gate = { id: 'B1', name: '东门', address: [], pname: '浙江省', cityname: '杭州市', adname: '萧山区' }
const addressComponent = { province: '浙江省', city: '杭州市', district: '萧山区' }
const paths = () => amapWebRequest.mock.calls.map(([path]) => decodeURIComponent(path))

it('reads the script’s places and those of the requests alike', async () => {
  const search = vi.fn((_keyword, tell) =>
    tell('complete', { poiList: { pois: [{ ...gate, location: { getLng: () => 120.3, getLat: () => 30.2 } }] } }),
  )
  const found = { id: 'B1', name: '东门', address: '浙江省杭州市萧山区', point: { lng: 120.3, lat: 30.2 }, region }
  const tools = { placeSearch: { search, searchNearBy: search } }
  expect(await findPlaces({ keyword: '东门', center, radius: 800 }, tools)).toEqual([found])
  expect(amapWebRequest).not.toHaveBeenCalled()

  // The second place has gaps: a longitude of 0 gives no point, an empty list gives no distance,
  // and for want of an id its index 1 is taken.
  amapWebRequest.mockResolvedValue({
    status: '1',
    pois: [
      { ...gate, location: '120.3,30.2', distance: '856' },
      { location: '0,30.2', distance: [], address: '3 号大街' },
    ],
  })
  expect(await findPlaces({ keyword: '东门', center, radius: 800 }, {})).toEqual([
    { ...found, distance: 856 },
    { id: 1, name: '', address: '3 号大街', region: { province: '', city: '', area: '' } },
  ])
})

it('asks for a text in two ways and no others', async () => {
  const search = vi.fn((_keyword, tell) => tell('no_data'))
  const tools: MapTools = { placeSearch: { search, searchNearBy: search }, geocoder: { getAddress: search } }
  expect(await findPlaces({ keyword: '东门 仓库', center, radius: 800 }, tools)).toEqual([])
  // One mock serves as text search, nearby search and geocoder, so a single call proves that a
  // text doesn't fall through to the ways meant for a point.
  expect(search).toHaveBeenCalledTimes(1)
  expect(paths()).toEqual(['/v3/place/text?keywords=东门 仓库&location=120.2,30.1&citylimit=false&page_size=20'])
})

it('looks around in a circle that is never too small to find something, and names at least the point itself', async () => {
  const searchNearBy = vi.fn((_keyword, _center, _radius, tell) => tell('error'))
  const tools: MapTools = { placeSearch: { search: vi.fn(), searchNearBy } }
  amapWebRequest.mockImplementation(async (path: string) =>
    path.includes('regeo') ? { status: '1', regeocode: { addressComponent, aois: [], formatted_address: '某地' } } : {},
  )
  const here = [{ id: 'current', name: '当前位置', address: '某地', point: center, region }]
  expect(await findPlaces({ keyword: '', center, radius: 300 }, tools)).toEqual(here)
  // The radius of 300 is raised to 500 for the script, and to 1000 for the request that follows
  // once the script has found nothing.
  expect(searchNearBy.mock.calls[0]!.slice(0, 3)).toEqual(['', [120.2, 30.1], 500])
  expect(paths()).toEqual([
    '/v3/place/around?location=120.2,30.1&radius=1000&page_size=20',
    '/v3/geocode/regeo?location=120.2,30.1&extensions=all',
  ])

  amapWebRequest.mockClear()
  const geocoder: MapTools['geocoder'] = {
    getAddress: (_point, tell) => tell('complete', { regeocode: { addressComponent, aois: [{ name: '工业园' }] } }),
  }
  expect(await findPlaces({ keyword: '', center, radius: 300 }, { geocoder })).toMatchObject([{ name: '工业园' }])
  expect(amapWebRequest).not.toHaveBeenCalled()
})

// The limit of 1000 is compared before rounding, so 999.6 still counts as metres and becomes
// 1000m.
it.each([
  [856, '856m'],
  [999.6, '1000m'],
  [1000, '1.0km'],
  [1234, '1.2km'],
  ['?', '0m'],
])('writes a distance of %s as %s', (metres, text) => expect(formatDistance(metres)).toBe(text))
