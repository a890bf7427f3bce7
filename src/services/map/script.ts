/** The map service's script: it draws maps, and finds places and positions. Here stands what pages use of it. */
import { withQuery } from '@/screen/address'
import { AMAP } from '@/core/config'
import type { Point, Regeocode } from './requests'

type Pair = [lng: number, lat: number]
export type Tell<Result> = (status: string, result?: Result) => void

export interface WebMap {
  getCenter(): unknown
  setCenter(center: Pair, immediately?: boolean): void
  on(event: 'moveend', tell: () => void): void
  add(overlay: object): void
  plugin(names: string[], ready: () => void): void
  destroy(): void
}

interface CircleOptions {
  center: Pair
  radius: number
  strokeColor: string
  strokeWeight: number
  fillColor: string
  fillOpacity: number
}

interface MarkerOptions {
  position: Pair
  content: HTMLElement
  anchor: 'center'
  zIndex: number
}

export interface PlaceSearch {
  search(keyword: string, tell: Tell<{ poiList?: unknown }>): void
  searchNearBy(keyword: string, center: Pair, radius: number, tell: Tell<{ poiList?: unknown }>): void
}

export interface Geocoder {
  getAddress(point: Pair, tell: Tell<{ regeocode?: Regeocode }>): void
}

interface Geolocation {
  getCurrentPosition(tell: Tell<{ position?: unknown }>): void
}

export interface Circle {
  setCenter(center: Pair): void
  setRadius(radius: number): void
}

export interface Marker {
  setPosition(position: Pair): void
}

export interface MapScript {
  Map: new (container: HTMLElement, options: { zoom: number; center?: Pair }) => WebMap
  Circle: new (options: CircleOptions) => Circle
  Marker: new (options: MarkerOptions) => Marker
  /** Adds what is missing of the following. */
  plugin(names: string[], ready: () => void): void
  PlaceSearch?: new (options: object) => PlaceSearch
  Geocoder?: new (options: object) => Geocoder
  Geolocation?: new (options: object) => Geolocation
  convertFrom(point: Pair, from: 'gps', tell: Tell<{ info?: string; locations?: unknown[] }>): void
}

export const pairOf = ({ lng, lat }: Point): Pair => [lng, lat]

/** A point as "lng,lat", as a record, or as one with functions that read it. A coordinate of 0 is missing. */
export function pointIn(location: any): Point | undefined {
  const [lng, lat] = (
    typeof location === 'string'
      ? location.split(',')
      : [location?.lng ?? location?.getLng?.(), location?.lat ?? location?.getLat?.()]
  ).map(parseFloat)
  return lng && lat ? { lng, lat } : undefined
}

let loading: Promise<MapScript | undefined> | undefined

/** Gives nothing when the script can't be had; the next call tries again. */
export function loadMapScript(): Promise<MapScript | undefined> {
  const host = window as { AMap?: MapScript; _AMapSecurityConfig?: object }
  if (host.AMap) return Promise.resolve(host.AMap)
  loading ??= new Promise((resolve) => {
    const { key, securityCode: securityJsCode, scriptUrl } = AMAP
    host._AMapSecurityConfig = { securityJsCode }
    const script = document.createElement('script')
    const plugin = 'AMap.PlaceSearch,AMap.Geolocation,AMap.Geocoder'
    script.src = withQuery(`${scriptUrl}/maps`, { v: '2.0', key, securityJsCode, plugin })
    script.onload = script.onerror = () => {
      loading = undefined
      if (!host.AMap) console.error(`No map came from ${scriptUrl}`)
      resolve(host.AMap)
    }
    document.head.append(script)
  })
  return loading
}

/** More than the script itself takes before it gives up. */
const PATIENCE = 12_000

/** An answer of the script, or nothing when it has none. */
export function completed<Result>(ask: (tell: Tell<Result>) => unknown): Promise<Result | undefined> {
  return new Promise((resolve) => {
    setTimeout(resolve, PATIENCE)
    ask((status, result) => resolve(status === 'complete' ? result : undefined))
  })
}

/** What the script's own geocoder says of a point, if there is one and it can tell. */
export async function geocode(geocoder: Geocoder | undefined, point: Point): Promise<Regeocode | undefined> {
  if (!geocoder) return undefined
  const said = await completed<{ regeocode?: Regeocode }>((tell) => geocoder.getAddress(pairOf(point), tell))
  return said?.regeocode
}

export interface MapTools {
  placeSearch?: PlaceSearch
  geocoder?: Geocoder
}

export async function loadMapTools(script: MapScript): Promise<MapTools> {
  if (!script.PlaceSearch || !script.Geocoder) {
    await completed((tell) => script.plugin(['AMap.PlaceSearch', 'AMap.Geocoder'], () => tell('complete')))
  }
  const { PlaceSearch, Geocoder } = script
  return {
    placeSearch: PlaceSearch && new PlaceSearch({ pageSize: 20, pageIndex: 1, city: '全国', citylimit: false }),
    geocoder: Geocoder && new Geocoder({ extensions: 'all' }),
  }
}
