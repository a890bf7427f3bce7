/** The back end writes ids as numbers here and as digit texts there. */
export type Id = number | string

/** Whether two ids name the same record: 5 and "5" do, a missing or empty one names none. */
export function sameId(one?: Id | null, other?: Id | null): boolean {
  return one !== undefined && one !== null && one !== '' && String(one) === String(other)
}
