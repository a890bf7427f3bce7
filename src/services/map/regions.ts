/** In which province, city and area a point lies: by name as the map says it, and by the ids of the back end. */
import { withQuery } from '@/screen/address'
import type { Id } from '@/core/ids'
import { cityTree, type Place } from '@/services/cities'
import { amapWebRequest, fetchFromMap, pointText, type AddressComponent, type Point, type Regeocode } from './requests'
import { geocode, type Geocoder } from './script'

/** Each is empty when it isn't known. */
export interface Region {
  province: string
  city: string
  area: string
}

interface RegionIds {
  province_id: Id
  city_id: Id
  area_id: Id
}

export interface RegeoAnswer {
  /** "1" is a success. */
  status?: string
  regeocode?: Regeocode
}

/** A text of the map service, which writes an empty list where it has none. */
export const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** The city and the area around a point in one text, or nothing when the map service can't tell. */
export async function cityLineAt(point: Point): Promise<string | undefined> {
  if (!point.lng || !point.lat) return undefined
  const answer = await fetchFromMap<RegeoAnswer>('/v3/geocode/regeo', { location: pointText(point) })
  if (answer?.status !== '1' || !answer.regeocode) return undefined
  const { province, city, district } = answer.regeocode.addressComponent ?? {}
  return [city || province, district].map(textOf).join('')
}

/** What lies at a point and around it. */
export async function regeocodeAt(point: Point): Promise<Regeocode | undefined> {
  const path = withQuery('/v3/geocode/regeo', { location: pointText(point), extensions: 'all' })
  const answer = await amapWebRequest<RegeoAnswer>(path)
  return answer?.status === '1' ? answer.regeocode : undefined
}

/** The names at a point. The map's own geocoder, where there is one, is asked first. */
export async function fetchRegionByCoords(point?: Point, geocoder?: Geocoder): Promise<Region> {
  if (!point) return extractRegionFromAddressComponent()
  const regeocode = (await geocode(geocoder, point)) ?? (await regeocodeAt(point))
  return extractRegionFromAddressComponent(regeocode?.addressComponent)
}

/** Some provinces are a city themselves. */
export function extractRegionFromAddressComponent(component?: AddressComponent): Region {
  const province = textOf(component?.province)
  return { province, city: textOf(component?.city) || province, area: textOf(component?.district) }
}

let tree: Promise<Place[]> | undefined

/** The back end's provinces, asked for once. After a failure there are none, and the next call asks again. */
export function fetchCityTree(): Promise<Place[]> {
  tree ??= cityTree().then(
    ({ data }) => data ?? [],
    () => {
      tree = undefined
      return []
    },
  )
  return tree
}

/** The longest one that ends a name is found first. */
const SUFFIX = /(壮族|回族|维吾尔)?自治区$|特别行政区$|自治[州县]$|地区$|[省市盟]$/

export const normalizeRegionName = (name: unknown) => textOf(name).replace(SUFFIX, '').trim()

/** The place that a name means. An equal name goes before one that only contains it, or is contained. */
export function findCityNode(nodes: Place[] | null | undefined, name: string): Place | undefined {
  if (!name) return undefined
  const short = normalizeRegionName(name)
  const named = (nodes ?? []).filter(({ label }) => normalizeRegionName(label))
  return (
    named.find(({ label }) => label === name) ??
    named.find(({ label }) => normalizeRegionName(label) === short) ??
    named.find(({ label }) => label.includes(name) || name.includes(normalizeRegionName(label)))
  )
}

export async function resolveCityIds({ province, city, area }: Region): Promise<RegionIds> {
  const provinceNode = province ? findCityNode(await fetchCityTree(), province) : undefined
  const cities = provinceNode?.children ?? []
  const cityNode = findCityNode(cities, city || province) ?? (cities.length === 1 ? cities[0] : undefined)
  const areaNode = findCityNode(cityNode?.children, area)
  return { province_id: provinceNode?.value ?? '', city_id: cityNode?.value ?? '', area_id: areaNode?.value ?? '' }
}
