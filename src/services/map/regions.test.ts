/*
 * Checks how names from the map become places and ids of the back end, and how a point becomes a
 * city line. The city tree and fetch are both faked, and their answers are queued in the order in
 * which the calls use them up. The tree is kept in the module between calls, so the test of the
 * ids depends on the order of its steps.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { Place } from '@/services/cities'
import { cityLineAt, findCityNode, normalizeRegionName, resolveCityIds } from './regions'

const { cityTree } = vi.hoisted(() => ({ cityTree: vi.fn() }))
vi.mock('@/services/cities', () => ({ cityTree }))

const node = (value: number, label?: string, ...children: Place[]) => ({ value, label, children }) as Place

/**
 * The first node has no label, and the last province has a single city whose name differs from its
 * own: both are special cases of the search.
 */
const TREE = [
  node(1),
  node(2, '浙江省', node(21, '杭州市', node(211, '西湖区')), node(22, '宁波市')),
  node(3, '广西壮族自治区', node(31, '南宁市')),
  node(4, '上海市', node(41, '市辖区', node(411, '浦东新区'))),
]

const fetching = vi.spyOn(globalThis, 'fetch')
const answer = (content: object) => new Response(JSON.stringify(content))

beforeEach(() => {
  cityTree.mockReset()
  fetching.mockReset()
})

it.each([
  ['广西壮族自治区', '广西'],
  ['内蒙古自治区', '内蒙古'],
  ['香港特别行政区', '香港'],
  ['恩施土家族苗族自治州', '恩施土家族苗族'],
  ['西湖区', '西湖区'],
  [[], ''],
])('shortens %s to %s', (name, short) => expect(normalizeRegionName(name)).toBe(short))

// A missing label would count as an empty text, which every name contains, so 西藏自治区 would find
// node 1 if such nodes weren't left out. 海门 finds 6 although 5 comes first, because 海门市 shortens
// to exactly 海门, while 海门镇 only contains it.
it.each([
  ['no name finds nothing', '', undefined],
  ['a place without a name is no match', '西藏自治区', undefined],
  ['a longer name in the list', '广西', 3],
  ['an equal name before a similar one', '海门', 6],
])('finds a place: %s', (_, name, value) => {
  expect(findCityNode([...TREE, node(5, '海门镇'), node(6, '海门市')], name)?.value).toBe(value)
})

it('asks for the tree until it has come once, and finds the ids of each level that is known', async () => {
  const ids = (province: string, city: string, area: string) => resolveCityIds({ province, city, area })
  const none = { province_id: '', city_id: '', area_id: '' }
  expect(await ids('', '杭州市', '')).toEqual(none)
  expect(cityTree).not.toHaveBeenCalled()

  cityTree.mockRejectedValueOnce({ code: 500 }).mockResolvedValueOnce({ data: TREE })
  // Both calls share one pending request and so one failure. The next call asks again, which makes
  // two requests in all.
  expect(await Promise.all([ids('浙江省', '', ''), ids('上海市', '', '')])).toEqual([none, none])
  expect(await ids('浙江省', '杭州市', '滨江区')).toEqual({ province_id: 2, city_id: 21, area_id: '' })
  // No city here is called 上海市, so the province's only city is taken. 浙江省 has two, so the unknown
  // 温州市 below gets no id.
  expect(await ids('上海市', '上海市', '浦东新区')).toEqual({ province_id: 4, city_id: 41, area_id: 411 })
  expect(await ids('浙江省', '温州市', '')).toEqual({ province_id: 2, city_id: '', area_id: '' })
  expect(cityTree).toHaveBeenCalledTimes(2)
})

// An empty text for the city gives way to the province, but an empty list doesn't: it counts as a
// value and is then written as nothing.
it.each([
  [{ province: '浙江省', city: '杭州市', district: '萧山区' }, '杭州市萧山区'],
  [{ province: '浙江省', city: '', district: [] }, '浙江省'],
  [{ province: '上海市', city: [], district: '浦东新区' }, '浦东新区'],
])('writes the city line of %o', async (addressComponent, line) => {
  fetching.mockResolvedValue(answer({ status: '1', regeocode: { addressComponent } }))
  expect(await cityLineAt({ lng: 120.2, lat: 30.1 })).toBe(line)
  expect(String(fetching.mock.calls[0]![0])).toMatch(/\/v3\/geocode\/regeo\?key=&location=120.2%2C30.1&output=json$/)
})

it('has no city line without a point, an answer or a success', async () => {
  fetching.mockRejectedValueOnce(new TypeError()).mockResolvedValueOnce(answer({ status: '0' }))
  expect(await cityLineAt({ lng: 0, lat: 30 })).toBeUndefined()
  expect(fetching).not.toHaveBeenCalled()
  expect(await cityLineAt({ lng: 120, lat: 30 })).toBeUndefined()
  expect(await cityLineAt({ lng: 120, lat: 30 })).toBeUndefined()
})
