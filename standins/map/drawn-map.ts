/** A map of the invented places on drawn streets. It is dragged with a finger or a mouse, and its scale is fixed. */
import { places } from './places'

export interface LngLat {
  lng: number
  lat: number
}
export type Position = LngLat | [lng: number, lat: number]

export const lngLat = (position: Position): LngLat =>
  Array.isArray(position) ? { lng: position[0], lat: position[1] } : { lng: position.lng, lat: position.lat }

/** Where a map opens that is given no centre. */
const DEFAULT_VIEW: LngLat = { lng: 120.155, lat: 30.274 }
/** One pixel of zoom 16 in metres, and a degree. */
const METRES = 2.06
const DEGREE = 111_320

const GROUND =
  'repeating-linear-gradient(90deg,#fff 0 10px,transparent 10px 180px),' +
  'repeating-linear-gradient(0deg,#fff 0 8px,transparent 8px 140px),' +
  'repeating-linear-gradient(90deg,#dfe9d8 0 45px,#eceef0 45px 90px)'

export interface Overlay {
  /** Draws itself around the pixel of its position. */
  element: HTMLElement
  position: LngLat
}

export class DrawnMap {
  readonly ground = document.createElement('div')
  private center: LngLat
  private overlays: Overlay[] = []
  private listeners: [event: string, tell: () => void][] = []

  constructor(container: string | HTMLElement, { center }: { center?: Position } = {}) {
    this.center = center ? lngLat(center) : DEFAULT_VIEW
    const host = typeof container === 'string' ? document.getElementById(container)! : container
    this.ground.style.cssText = `position:absolute;inset:0;top:0;left:0;width:100%;height:100%;overflow:hidden;
      touch-action:none;background:${GROUND}`
    if (getComputedStyle(host).position === 'static') host.style.position = 'relative'
    host.append(this.ground)
    this.ground.addEventListener('pointerdown', (event) => this.drag(event))
    for (const { name, lng, lat } of places) {
      const element = document.createElement('span')
      element.textContent = name
      element.style.cssText = `max-width:9em;overflow:hidden;white-space:nowrap;text-overflow:ellipsis;
        font-size:12px;color:#6b5a3c;text-shadow:0 0 2px #fff,0 0 2px #fff;transform:translate(-50%,4px)`
      this.add({ element, position: { lng, lat } })
    }
  }

  getCenter = () => ({ ...this.center })

  setCenter(center: Position) {
    const { lng, lat } = lngLat(center)
    const isElsewhere = lng !== this.center.lng || lat !== this.center.lat
    this.center = { lng, lat }
    this.draw()
    // As real maps do: after the move, and only when there was one.
    if (isElsewhere) setTimeout(() => this.tell('moveend'))
  }

  on(event: string, tell: () => void) {
    this.listeners.push([event, tell])
  }

  add(overlay: Overlay) {
    overlay.element.style.position = 'absolute'
    this.ground.append(overlay.element)
    this.overlays.push(overlay)
    this.draw()
  }

  plugin(_names: string | string[], ready: () => void) {
    setTimeout(ready)
  }

  destroy() {
    this.listeners = []
    this.ground.remove()
  }

  draw() {
    const { offsetWidth: width, offsetHeight: height } = this.ground
    const origin = this.pixels(DEFAULT_VIEW)
    this.ground.style.backgroundPosition = `${origin.x}px ${origin.y}px`
    for (const { element, position } of this.overlays) {
      const { x, y } = this.pixels(position)
      element.style.left = `${width / 2 + x}px`
      element.style.top = `${height / 2 + y}px`
    }
  }

  /** How far a point lies to the right of the centre, and below it. */
  private pixels({ lng, lat }: LngLat) {
    const scale = DEGREE / METRES
    return { x: (lng - this.center.lng) * scale * this.shrink(), y: (this.center.lat - lat) * scale }
  }

  /** Degrees of longitude are shorter the farther north they lie. */
  private shrink = () => Math.cos((this.center.lat * Math.PI) / 180)

  private drag(begin: PointerEvent) {
    const from = this.center
    const move = ({ clientX, clientY }: PointerEvent) => {
      const scale = METRES / DEGREE
      const lng = from.lng - ((clientX - begin.clientX) * scale) / this.shrink()
      this.center = { lng, lat: from.lat + (clientY - begin.clientY) * scale }
      this.draw()
    }
    const end = () => {
      window.removeEventListener('pointermove', move)
      if (this.center !== from) this.tell('moveend')
    }
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', end, { once: true })
  }

  private tell(event: string) {
    for (const [name, tell] of this.listeners) if (name === event) tell()
  }
}

export const metresInPixels = (metres: number) => metres / METRES
