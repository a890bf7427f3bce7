/** How far it is to where a group clocks in. */

/** Twice the earth's radius, in metres. */
const DIAMETER = 12_756_274

interface Point {
  lng?: unknown
  lat?: unknown
}

const radians = (degrees: unknown) => ((Number(degrees) || 0) * Math.PI) / 180

/** Metres between two points, in degrees. A coordinate that is missing is 0. */
export function getDistance(one: Point, other: Point): number {
  const [lat1, lat2] = [radians(one.lat), radians(other.lat)]
  const half = (difference: number) => Math.sin(difference / 2) ** 2
  const longitudes = radians(one.lng) - radians(other.lng)
  return DIAMETER * Math.asin(Math.sqrt(half(lat1 - lat2) + Math.cos(lat1) * Math.cos(lat2) * half(longitudes)))
}
