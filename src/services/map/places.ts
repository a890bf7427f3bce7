/** Places that the map service knows: by a text, or around a point. */
import { withQuery } from '@/screen/address'
import type { HandOver } from '@/core/hand-over'
import type { Id } from '@/core/ids'
import { amapWebRequest, pointText, type Point, type Regeocode } from './requests'
import {
  extractRegionFromAddressComponent,
  fetchRegionByCoords,
  regeocodeAt,
  resolveCityIds,
  textOf,
  type Region,
} from './regions'
import { completed, geocode, pairOf, pointIn, type MapTools } from './script'

export interface FoundPlace {
  id: Id
  name: string
  address: string
  point?: Point
  /** In metres, from where the search began. */
  distance?: number
  region: Region
}

interface Question {
  /** Empty for what lies around the centre. */
  keyword: string
  center: Point
  /** In metres. */
  radius: number
}

/** A place that has no name on the map. */
const HERE = '当前位置'

function placeOf(poi: any, index: number): FoundPlace {
  const region = { province: textOf(poi.pname), city: textOf(poi.cityname), area: textOf(poi.adname) }
  return {
    id: textOf(poi.id) || index,
    name: textOf(poi.name),
    // A city that is a province has its name twice.
    address: textOf(poi.address) || [...new Set(Object.values(region))].join(''),
    point: pointIn(poi.location),
    distance: Number(poi.distance) || undefined,
    region,
  }
}

const placesIn = (pois: unknown) => (Array.isArray(pois) ? pois.map(placeOf) : [])

/** The script's own list comes wrapped, or plain. */
const placesOf = (result?: { poiList?: any }) => placesIn(result?.poiList?.pois ?? result?.poiList)

async function askForPlaces(path: string, values: object) {
  const address = withQuery(path, { ...values, page_size: 20 })
  const answer = await amapWebRequest<{ status?: string; pois?: unknown }>(address)
  return answer?.status === '1' ? placesIn(answer.pois) : []
}

/** What is around a point, or at least the point itself. */
function placesAround(center: Point, regeocode?: Regeocode): FoundPlace[] {
  if (!regeocode) return []
  const places = placesIn(regeocode.pois)
  if (places.length) return places
  const [quarter] = placesIn(regeocode.aois)
  return [
    {
      id: 'current',
      name: quarter?.name || HERE,
      address: textOf(regeocode.formatted_address),
      point: center,
      region: extractRegionFromAddressComponent(regeocode.addressComponent),
    },
  ]
}

type Way = (question: Question, tools: MapTools) => Promise<FoundPlace[]>

const BY_TEXT: Way[] = [
  async ({ keyword }, { placeSearch }) =>
    placesOf(placeSearch && (await completed((tell) => placeSearch.search(keyword, tell)))),
  ({ keyword, center }) =>
    askForPlaces('/v3/place/text', { keywords: keyword, location: pointText(center), citylimit: false }),
]

/** However small the radius is, the user wants to see what there is. */
const AROUND: Way[] = [
  async ({ center, radius }, { placeSearch }) => {
    const wide = Math.max(radius, 500)
    return placesOf(
      placeSearch && (await completed((tell) => placeSearch.searchNearBy('', pairOf(center), wide, tell))),
    )
  },
  async ({ center }, { geocoder }) => placesAround(center, await geocode(geocoder, center)),
  ({ center, radius }) =>
    askForPlaces('/v3/place/around', { location: pointText(center), radius: Math.max(radius, 1000) }),
  async ({ center }) => placesAround(center, await regeocodeAt(center)),
]

/** Asks one way after the other until something is found, or until nobody wants to know any more. */
export async function findPlaces(question: Question, tools: MapTools, isWanted = () => true): Promise<FoundPlace[]> {
  for (const ask of question.keyword ? BY_TEXT : AROUND) {
    const places = isWanted() ? await ask(question, tools) : []
    if (places.length) return places
  }
  return []
}

/** As short as people say it. */
export function formatDistance(metres: unknown): string {
  const distance = Number(metres) || 0
  return distance < 1000 ? `${Math.round(distance)}m` : `${(distance / 1000).toFixed(1)}km`
}

/** The place at a point for whoever asked for one, under the name that was chosen for it. */
export async function describePlace(
  center: Point,
  chosen: FoundPlace | undefined,
  { geocoder }: MapTools,
): Promise<HandOver['selectedLocation']> {
  const region: Region = { province: '', city: '', area: '', ...chosen?.region }
  if (!region.province || !region.city || !region.area) {
    const around = await fetchRegionByCoords(center, geocoder)
    for (const level of ['province', 'city', 'area'] as const) region[level] ||= around[level]
  }
  const { lng, lat } = center
  const name = chosen?.name || HERE
  return { name, address: chosen?.address ?? '', lng, lat, ...region, ...(await resolveCityIds(region)) }
}
