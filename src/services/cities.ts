/** Provinces, their cities and their areas: one tree that the back end keeps. */
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'

export interface Place {
  value: Id
  label: string
  /** The places of the next level. A province may have none. */
  children?: Place[] | null
}

export function cityTree() {
  return post<Place[]>('city/page', { tree: true })
}

/** The places that a list of ids names, top first. Where an id is missing or unknown, the first one stands in. */
export function findPlaces(tree: Place[], ids: Id[]) {
  return descend(tree, (places, level) => places.find(({ value }) => sameId(value, ids[level])))
}

/** The places at these positions, one per level. Past the end of a level, its first one stands in. */
export function placesAt(tree: Place[], positions: number[]) {
  return descend(tree, (places, level) => places[positions[level]!])
}

function descend(tree: Place[], choose: (places: Place[], level: number) => Place | undefined) {
  const chosen: Place[] = []
  for (let places: Place['children'] = tree; places?.length; places = chosen[chosen.length - 1]!.children) {
    chosen.push(choose(places, chosen.length) ?? places[0]!)
  }
  return chosen
}

/** What there is to choose from on each level once these places are chosen: nothing below the end of a branch. */
export function choices(tree: Place[], chosen: Place[]): Place[][] {
  return Array.from({ length: depth(tree) }, (_, level) => (level ? (chosen[level - 1]?.children ?? []) : tree))
}

function depth(places: Place['children']): number {
  return places?.length ? 1 + Math.max(...places.map(({ children }) => depth(children))) : 0
}
