/** What the map service's script puts into a page, as far as pages use it. Its answers are those of the requests. */
import { DrawnMap, lngLat, metresInPixels, type LngLat, type Overlay, type Position } from './drawn-map'

type Tell = (status: 'complete' | 'no_data' | 'error', result?: object) => void

/** At the factory's gate, where the phone is, too. */
const HERE: LngLat = { lng: 120.2849, lat: 30.1872 }

/**
 * The script's own address is known only while it first runs, since `document.currentScript` is
 * null in later callbacks. So it is read here once, and the relative paths in `ask` lead to the
 * server that the script came from.
 */
const service = new URL('.', (document.currentScript as HTMLScriptElement).src)

/**
 * Ends in `tell` and not in a rejection, which is why callers can drop the promise with `void`. A
 * failed request, an answer that isn't JSON or a `read` that throws gives 'error'; a `read`
 * without a result gives 'no_data'.
 */
async function ask(
  path: string,
  values: Record<string, string>,
  tell: Tell,
  read: (answer: any) => object | undefined,
) {
  try {
    const answer = await fetch(new URL(`${path}?${new URLSearchParams(values)}`, service))
    const result = read(await answer.json())
    tell(result ? 'complete' : 'no_data', result)
  } catch {
    tell('error')
  }
}

/**
 * The order of the numbers is the order in which `lngLat` creates its properties: with `lng`
 * first, `HERE` becomes "120.2849,30.1872".
 */
const textOf = (position: Position) => Object.values(lngLat(position)).join()

function placesIn({ pois }: { pois: { location: string; distance: unknown }[] }) {
  const rows = pois.map((poi) => {
    const [lng, lat] = poi.location.split(',').map(Number) as [number, number]
    // A distance of "350" becomes 350. A missing one gives NaN and thus `undefined`, and so does
    // 0.
    return { ...poi, location: { lng, lat }, distance: Number(poi.distance) || undefined }
  })
  return rows.length ? { info: 'OK', poiList: { pois: rows, count: rows.length } } : undefined
}

class PlaceSearch {
  search(keywords: string, tell: Tell) {
    void ask('v3/place/text', { keywords }, tell, placesIn)
  }
  searchNearBy(_keywords: string, center: Position, radius: number, tell: Tell) {
    void ask('v3/place/around', { location: textOf(center), radius: String(radius) }, tell, placesIn)
  }
}

class Geocoder {
  getAddress(position: Position, tell: Tell) {
    const values = { location: textOf(position), extensions: 'all' }
    void ask('v3/geocode/regeo', values, tell, ({ regeocode }) => regeocode && { info: 'OK', regeocode })
  }
}

class Geolocation {
  getCurrentPosition(tell: Tell) {
    // The timer hands its extra arguments on to `tell`, so the position comes after 100 ms and
    // never within the call itself.
    setTimeout(tell, 100, 'complete', { position: HERE })
  }
}

class Marker implements Overlay {
  readonly element = document.createElement('div')
  position: LngLat

  constructor({ position, content }: { position: Position; content: HTMLElement }) {
    this.position = lngLat(position)
    this.element.style.cssText = 'z-index:1;transform:translate(-50%,-50%)'
    this.element.append(content)
  }
}

interface CircleOptions {
  center: Position
  radius: number
  strokeColor: string
  fillColor: string
  fillOpacity: number
}

class Circle implements Overlay {
  readonly element = document.createElement('div')
  position: LngLat

  constructor({ center, radius, strokeColor, fillColor, fillOpacity }: CircleOptions) {
    this.position = lngLat(center)
    // With `border-box` the 2px border lies inside the width, so the circle's outer edge is at the
    // radius. Clicks go through to what lies below.
    this.element.style.cssText = `box-sizing:border-box;border:2px solid ${strokeColor};border-radius:50%;
      transform:translate(-50%,-50%);pointer-events:none`
    // The fill is an element of its own because its opacity would otherwise fade the border too.
    const fill = document.createElement('div')
    fill.style.cssText = `height:100%;border-radius:50%;background:${fillColor};opacity:${fillOpacity}`
    this.element.append(fill)
    this.setRadius(radius)
  }

  setRadius(radius: number) {
    this.element.style.width = this.element.style.height = `${2 * metresInPixels(radius)}px`
  }
}

/** Overlays are moved through the map that they are on. */
class WebMap extends DrawnMap {
  override add(overlay: Overlay) {
    super.add(overlay)
    const move = (position: Position) => {
      overlay.position = lngLat(position)
      this.draw()
    }
    // An overlay has these two methods only once it has been added. Both are the same function,
    // which has to draw again because setting `position` alone moves nothing on the screen.
    Object.assign(overlay, { setCenter: move, setPosition: move })
  }
}

Object.assign(window, {
  AMap: {
    ...{ Map: WebMap, Marker, Circle, PlaceSearch, Geocoder, Geolocation },
    // Everything is already there, so the names don't matter; `ready` still runs only after the
    // calling code is through.
    plugin: (_names: string | string[], ready: () => void) => setTimeout(ready),
    convertFrom: (position: Position, _from: string, tell: Tell) =>
      setTimeout(tell, 0, 'complete', { info: 'ok', locations: [lngLat(position)] }),
  },
})
