/** Cycles: shifts that repeat day by day in the same order. */
import { readHandOver, type HandedShift } from '@/core/hand-over'

/** The shifts that were chosen last. They stay for the next page that asks. */
export function chosenShifts(): HandedShift[] {
  const list = readHandOver('acceptDataFromOpenedPage')?.list
  return Array.isArray(list) ? list : []
}

const LONGEST = 31

/** A typed number of days as a cycle can have it. */
export function cycleLength(typed: string): number {
  return Math.min(LONGEST, Math.max(1, Math.floor(Number(typed)) || 1))
}
