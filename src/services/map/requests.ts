/** Requests to the map service. None of them fails: without a usable answer they give nothing. */
import { withQuery } from '@/screen/address'
import { AMAP } from '@/core/config'

export interface Point {
  lng: number
  lat: number
}

export const pointText = ({ lng, lat }: Point) => `${lng},${lat}`

/** What has no value comes as an empty list. */
export interface AddressComponent {
  province?: unknown
  city?: unknown
  district?: unknown
}

export interface Regeocode {
  addressComponent?: AddressComponent
  formatted_address?: unknown
  pois?: unknown
  aois?: unknown
}

const PATIENCE = 10_000

/** Asks by a script that calls back, so that the service need not know this site. The path may have a query. */
export function amapWebRequest<Answer>(path: string): Promise<Answer | undefined> {
  return new Promise((resolve) => {
    const callback = `amap_cb_${Date.now()}_${Math.floor(Math.random() * 10_000)}`
    const callbacks = window as unknown as Record<string, (answer?: Answer) => void>
    const script = document.createElement('script')
    const timer = setTimeout(() => end(), PATIENCE)

    function end(answer?: Answer) {
      clearTimeout(timer)
      delete callbacks[callback]
      script.remove()
      resolve(answer)
    }
    callbacks[callback] = end
    script.onerror = () => end()
    script.src = withQuery(AMAP.serviceUrl + path, { key: AMAP.key, output: 'JSON', callback })
    document.body.append(script)
  })
}

/** Asks without a script, where the service lets this site read its answers. */
export async function fetchFromMap<Answer>(path: string, values: object): Promise<Answer | undefined> {
  try {
    const answer = await fetch(withQuery(AMAP.serviceUrl + path, { key: AMAP.key, ...values, output: 'json' }))
    return await answer.json()
  } catch {
    return undefined
  }
}
