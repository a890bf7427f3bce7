/** How a list loads its pages. */
export interface UpSettings {
  /** Further pages load at the end of the list. */
  use: boolean
  /** The first page loads by itself. */
  auto: boolean
  onScroll: boolean
  page: ListPage
  /** A shorter list doesn't say that there is nothing more. */
  noMoreSize: number
  empty: { tip: string }
}

export interface ListPage {
  /** The number of the page loaded last. */
  num: number
  size: number
}

export const UP_SETTINGS: UpSettings = {
  use: true,
  auto: true,
  onScroll: true,
  page: { num: 0, size: 10 },
  noMoreSize: 5,
  empty: { tip: '暂无相关数据' },
}

export type Changes<T> = { [Key in keyof T]?: T[Key] extends object ? Changes<T[Key]> : T[Key] }

/** The record with changes at any depth. */
export function changed<T extends object>(record: T, changes: Changes<T>): T {
  const result: any = { ...record }
  for (const [name, change] of Object.entries(changes)) {
    result[name] = isRecord(result[name]) && isRecord(change) ? changed(result[name], change) : change
  }
  return result
}

function isRecord(value: unknown): value is object {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
