/** Where the user is: the phone app says it, else the map, else the browser. */
import { askPhone, phoneReason } from '@/core/phone'
import { positionIn } from '@/services/attendance/position'
import type { Point } from './requests'
import { completed, pairOf, pointIn, type MapScript, type WebMap } from './script'

export interface LoadedMap {
  script: MapScript
  map: WebMap
}

const OPTIONS = { enableHighAccuracy: true, timeout: 10_000 }

/** `refused` is told why the phone app gives no position, also when that comes late. */
export async function findPosition(web?: LoadedMap, refused?: (reason: string) => void): Promise<Point | undefined> {
  return (await askApp(refused)) ?? (await askMap(web)) ?? (await askBrowser(web))
}

async function askApp(refused?: (reason: string) => void) {
  const tell = (answer: any) => answer?.errMsg && refused?.(phoneReason(String(answer.errMsg), ''))
  const { answer } = await askPhone('location', { patience: 3000, late: tell })
  tell(answer)
  // A position without a word on its success will do here.
  const found = positionIn({ ...Object(answer), errMsg: Object(answer).errMsg || '' })
  return typeof found === 'object' ? pointIn(found) : undefined
}

async function askMap(web?: LoadedMap) {
  const found = await completed<{ position?: unknown }>((tell) =>
    web
      ? web.map.plugin(['AMap.Geolocation'], () => {
          const options = { ...OPTIONS, convert: true, showCircle: false, showMarker: false, panToLocation: false }
          new web.script.Geolocation!(options).getCurrentPosition(tell)
        })
      : tell('none'),
  )
  return pointIn(found?.position)
}

/** What the device itself measures lies beside the streets of the map, which has a grid of its own. */
async function askBrowser(web?: LoadedMap) {
  const measured = await new Promise<Point | undefined>((resolve) => {
    if (!navigator.geolocation) return resolve(undefined)
    const take = ({ coords }: GeolocationPosition) => resolve({ lng: coords.longitude, lat: coords.latitude })
    navigator.geolocation.getCurrentPosition(take, () => resolve(undefined), { ...OPTIONS, maximumAge: 0 })
  })
  if (!measured || !web) return measured
  const converted = await completed<{ info?: string; locations?: unknown[] }>((tell) =>
    web.script.convertFrom(pairOf(measured), 'gps', tell),
  )
  return (converted?.info === 'ok' && pointIn(converted.locations?.[0])) || measured
}
