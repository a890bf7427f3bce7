import { computed, ref, shallowRef, type Ref } from 'vue'
import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { CheckinWay } from '@/services/attendance/clock-group'
import { radiusOf } from '@/services/attendance/clock-in'
import type { ClockPlace } from '@/services/attendance/days'
import type { AttendanceRule } from '@/services/attendance/groups'
import type * as Networks from '@/services/attendance/networks'
import { getDistance } from '@/services/attendance/distance'
import { findPosition, type Position } from '@/services/attendance/position'

/** How many metres away somebody counts as long as nobody knows where he is. */
const UNKNOWN = 900

/** Where the phone is, or in which network, and whether the group clocks in there. */
export function useSurroundings(way: Ref<CheckinWay | undefined>, group: Ref<AttendanceRule | null | undefined>) {
  const position = shallowRef<Position>()
  const city = ref('')
  const noPosition = ref('')
  const found = shallowRef<Networks.FoundNetworks>()
  /** Its code comes for those who clock in by Wi-Fi. */
  const networks = shallowRef<typeof Networks>()
  const reading = ref(0)

  const rule = computed((): Partial<AttendanceRule> => group.value ?? {})
  const distance = computed(() => (position.value ? getDistance(position.value, rule.value.address ?? {}) : UNKNOWN))
  const network = computed(() => found.value?.networks[0])
  const isInPlace = computed(() => {
    if (way.value === CheckinWay.OfficeWifi) {
      return !!network.value && networks.value!.isOfficeNetwork(rule.value, network.value)
    }
    return way.value !== CheckinWay.Place || distance.value <= radiusOf(rule.value)
  })

  const wifiTip = computed(() => {
    if (!found.value) return t('attendance.getting-wifi')
    if (found.value.error) return found.value.error
    if (!network.value) return t('attendance.wifi-not-connected')
    return t('attendance.wifi-not-in-range', { ssid: network.value.ssid || t('attendance.unknown-wifi') })
  })
  const placeTip = computed(() =>
    position.value
      ? t('attendance.distance-to-point', { n: Math.round(distance.value) })
      : noPosition.value || t('attendance.refresh-location'),
  )

  function arriveAt(point: Position) {
    position.value = point
    void nameCity(point).catch(() => {})
  }

  /** The map's code comes when there is a point to name. */
  async function nameCity(point: Position) {
    const { cityLineAt } = await import('@/services/map/regions')
    const line = await cityLineAt(point)
    if (line !== undefined && position.value === point) city.value = line
  }

  /**
   * Resolves false when the phone doesn't say where it is, which the user has then been told. It may leave a question
   * unanswered when the next one comes: what that has found counts for both.
   */
  async function look(): Promise<boolean> {
    if (way.value === CheckinWay.Place) {
      const before = position.value
      const answer = await findPosition(arriveAt)
      if (typeof answer !== 'string') arriveAt(answer)
      else if (position.value === before) {
        noPosition.value = answer
        toast(answer)
        return false
      }
    } else if (way.value === CheckinWay.OfficeWifi) {
      networks.value ??= await import('@/services/attendance/networks')
        // Some browsers never ask again for a file that got lost: so it has a second name.
        .catch(() => import('@/services/attendance/networks?again' as '@/services/attendance/networks'))
        .catch(() => undefined)
      if (!networks.value) return false
      const before = found.value
      const answer = await networks.value.findNetworks((late) => (found.value = late))
      if (!answer.error || found.value === before) found.value = answer
    } else {
      found.value = undefined
    }
    return true
  }

  return {
    isInPlace,
    wifiTip,
    /** The city and the area around the phone, once they are known. */
    city,
    isReading: computed(() => reading.value > 0),

    /** What to say below the clock. */
    tip: computed(() => {
      if (way.value === CheckinWay.Place) return isInPlace.value ? t('attendance.in-checkin-range') : placeTip.value
      return isInPlace.value ? t('attendance.connected-company-wifi') : wifiTip.value
    }),

    async read() {
      reading.value++
      await look()
      reading.value--
    },

    /** Looks once more before a punch. Gives nothing where it can't be made, which the user has then been told. */
    async findPlace(): Promise<ClockPlace | undefined> {
      if (!(await look())) return
      const isWifi = way.value === CheckinWay.OfficeWifi
      if (!isInPlace.value) return void toast(isWifi ? wifiTip.value : t('attendance.not-within-range'))
      if (isWifi) return { lng: '', lat: '', mac: network.value!.bssid, ssid: network.value!.ssid }
      return { lng: String(position.value!.lng), lat: String(position.value!.lat), mac: '' }
    },
  }
}
