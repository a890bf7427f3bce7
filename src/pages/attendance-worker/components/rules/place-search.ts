import { onBeforeUnmount, ref, shallowRef } from 'vue'
import { sameId } from '@/core/ids'
import { toast } from '@/core/navigation'
import { findPosition, type LoadedMap } from '@/services/map/locate'
import { describePlace, findPlaces, type FoundPlace } from '@/services/map/places'
import type { Point } from '@/services/map/requests'
import { loadMapTools, pointIn, type MapTools } from '@/services/map/script'

/**
 * What a search does with the places that it finds: `jump` chooses the first and goes there, `show` chooses the first
 * where it lies around the centre, `keep` leaves the choice as it is.
 */
type Aim = 'jump' | 'show' | 'keep'

const CALM = 300

/** The place in the middle of a map, and what it could be called: what lies around it, or what a text finds. */
export function usePlaceSearch() {
  const center = shallowRef<Point>()
  const position = shallowRef<Point>()
  const radius = ref(800)
  const keyword = ref('')
  const rows = shallowRef<FoundPlace[]>([])
  const chosen = shallowRef<FoundPlace>()
  const isSearching = ref(false)
  const isLocating = ref(false)

  let web: LoadedMap | undefined
  let tools: MapTools = {}
  /** How often the user has said which place he wants. */
  let wishes = 0
  let isGone = false

  let latest = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Of the search that hasn't been answered yet. */
  let aim: Aim | undefined

  function request(next: Aim) {
    // A text that is being looked for still leads to its place.
    aim = next === 'keep' ? (aim ?? next) : next
    const number = ++latest
    clearTimeout(timer)
    isSearching.value = !!center.value
    timer = setTimeout(() => center.value && search(number, center.value), CALM)
  }

  async function search(number: number, center: Point) {
    if (web && !tools.placeSearch) tools = await loadMapTools(web.script)
    const question = { keyword: keyword.value.trim(), center, radius: radius.value }
    const found = await findPlaces(question, tools, () => number === latest)
    if (number !== latest) return
    isSearching.value = false
    take(found, !!question.keyword)
    aim = undefined
  }

  function take(found: FoundPlace[], isByText: boolean) {
    const kept = aim === 'keep' ? chosen.value : undefined
    if (kept) {
      const again = found.find(({ id, name }) => sameId(id, kept.id) && name === kept.name)
      rows.value = again ? found : [kept, ...found]
      chosen.value = again ?? kept
      return
    }
    rows.value = found
    // What a text finds may be far from the centre, whose name it then isn't.
    chosen.value = isByText && aim !== 'jump' ? undefined : found[0]
    if (aim === 'jump' && found[0]?.point) center.value = found[0].point
  }

  async function locate() {
    if (isLocating.value) return
    isLocating.value = true
    const before = wishes
    const found = await findPosition(web, (reason) => isGone || toast(reason))
    if (isGone) return
    isLocating.value = false
    const isWanted = !center.value || wishes === before
    if (found) {
      position.value = found
      if (!isWanted) return
      center.value = found
      request('show')
    } else {
      if (isWanted) request('keep')
      toast('定位失败，请开启定位权限后重试')
    }
  }

  onBeforeUnmount(() => {
    isGone = true
    latest++
    clearTimeout(timer)
  })

  return {
    center,
    position,
    radius,
    keyword,
    rows,
    chosen,
    isSearching,
    isLocating,
    locate,

    /** The map is there. */
    begin(loaded: LoadedMap) {
      web = loaded
      center.value ??= pointIn(web.map.getCenter())
      void locate()
    },

    /** The map shows another place. What it does by itself comes before the first search. */
    moveTo(point: Point, isDragged: boolean) {
      center.value = point
      if (!isDragged) return
      wishes++
      keyword.value = ''
      request('show')
    },

    searchFor(text: string) {
      keyword.value = text.trim()
      if (keyword.value) wishes++
      request(keyword.value ? 'jump' : 'show')
      if (!center.value) void locate()
    },

    choose(place: FoundPlace) {
      wishes++
      if (aim) aim = 'keep'
      chosen.value = place
      if (place.point) center.value = place.point
    },

    setRadius(metres: number) {
      radius.value = metres
      request('keep')
    },

    /** What was chosen, with its region. Nothing when the user leaves the page meanwhile. */
    async describe(center: Point) {
      const place = await describePlace(center, chosen.value, tools)
      return isGone ? undefined : place
    },
  }
}
