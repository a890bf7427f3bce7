/** What the map service answers over its twenty places. What has no value comes as an empty list. */
import { metresBetween, places, type MapPlace } from './places'

/**
 * As many as there are places, so it cuts nothing off until the list grows.
 */
const NEAREST = 20
/** How far around a point its own places are. */
const AROUND = 1000

type Values = Record<string, string | undefined>

const orNone = (text: string) => text || []

/**
 * A city that is its own province gives the province as `cityname`. A distance of 0 is kept as
 * '0'; only a missing one becomes an empty list.
 */
function placeRow(place: MapPlace, distance?: number) {
  const { id, name, address, lng, lat, province, city, area } = place
  return {
    ...{ id, name, address: orNone(address), location: `${lng},${lat}` },
    ...{ pname: province, cityname: city || province, adname: area, distance: distance?.toString() ?? [] },
  }
}

/**
 * Without a radius no place is too far, so any valid point finds at least one. The lookup of an
 * address relies on that when it takes the first.
 */
function nearest(location: string, radius = Infinity) {
  const [lng, lat] = location.split(',').map(Number)
  return places
    .map((place) => ({ place, distance: metresBetween(place, { lng: lng!, lat: lat! }) }))
    .filter(({ distance }) => distance <= radius)
    .sort((one, other) => one.distance - other.distance)
    .slice(0, NEAREST)
}

const answers: Record<string, (values: Values) => object> = {
  '/v3/place/text': ({ keywords = '' }) => {
    const words = keywords.split(/\s+/).filter(Boolean)
    const textOf = (place: MapPlace) => place.province + place.city + place.area + place.address + place.name
    const found = places.filter((place) => words.every((word) => textOf(place).includes(word)))
    // `every` holds for an empty list of words, so a blank search would otherwise find all places.
    return { pois: words.length ? found.map((place) => placeRow(place)) : [] }
  },

  '/v3/place/around': ({ location = '', radius }) => ({
    pois: nearest(location, Number(radius) || AROUND).map(({ place, distance }) => placeRow(place, distance)),
  }),

  '/v3/geocode/regeo': ({ location = '', extensions }) => {
    // The address is that of the nearest place, however far away, while the places around stay
    // within 1000 metres and may be none.
    const { province, city, area, address } = nearest(location)[0]!.place
    const around = nearest(location, AROUND).map(({ place, distance }) => placeRow(place, distance))
    return {
      regeocode: {
        formatted_address: province + city + area + address,
        addressComponent: { province, city: orNone(city), district: area },
        ...(extensions === 'all' && { pois: around, aois: [] }),
      },
    }
  },
}

/** Nothing for a path that the service doesn't have. */
export function answerTo(path: string, values: Values): object | undefined {
  const answer = answers[path]
  if (!answer) return undefined
  // Text search needs no location. For the others this check comes before the answer is worked
  // out: a lone `120.155` would make each distance NaN, no place would pass the filter, and the
  // address lookup would fail on its missing first item.
  const isMissing = path !== '/v3/place/text' && !/^-?[\d.]+,-?[\d.]+$/.test(values.location ?? '')
  return isMissing ? { status: '0', info: 'INVALID_PARAMS' } : { status: '1', info: 'OK', ...answer(values) }
}
