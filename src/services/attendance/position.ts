/** Where the phone is. */
import { askPhone, phoneReason } from '@/core/phone'
import { t } from '@/core/translation'

export interface Position {
  lng: number
  lat: number
}

/** The phone's position in degrees, or why it isn't known. `late` gets one that comes after the time for an answer. */
export async function findPosition(late?: (position: Position) => unknown): Promise<Position | string> {
  const { answer, isSilent } = await askPhone('location', {
    late(answer) {
      const found = positionIn(answer)
      if (typeof found === 'object') late?.(found)
    },
  })
  return isSilent ? t('attendance.location-timeout') : positionIn(answer)
}

/** A success says so by an empty `errMsg`. */
export function positionIn(answer: unknown): Position | string {
  const { errMsg, latitude, lat, longitude, lng } = Object(answer)
  const position = { lng: degrees(longitude ?? lng), lat: degrees(latitude ?? lat) }
  const isFound = errMsg === '' && !isNaN(position.lng) && !isNaN(position.lat)
  return isFound ? position : phoneReason(typeof errMsg === 'string' ? errMsg : '', t('attendance.location-fail'))
}

const degrees = (value: unknown) => (String(value ?? '').trim() ? Number(value) : NaN)
