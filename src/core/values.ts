/** Raw values as texts to show. */

/** Flags come as true, 1 or "1". Anything else is off, "0" too. */
export function isOn(flag: unknown): boolean {
  return [true, 1, '1'].includes(flag as number)
}

/** Sums of prices may miss zero by a hair. That is no "-0.00". */
function fixed(amount: number, decimals: number) {
  return amount.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')
}

/** At most 8 decimals, without trailing zeros. */
export function zero(value: number | string): string {
  const text = fixed(parseFloat(String(value)), 8)
  return text.includes('.') ? text.replace(/\.?0+$/, '') : text
}

interface MoneyOptions {
  decimals?: number
  /** Whole amounts stand without decimals. */
  isShort?: boolean
  /** The sender of an order may hide its prices. */
  isHidden?: boolean
}

/** Money with its decimals, two unless told otherwise; what isn't a number is 0. Elsewhere amounts go through `zero`. */
export function money(value: unknown, { decimals = 2, isShort, isHidden }: MoneyOptions = {}): string {
  if (isHidden) return '--'
  const amount = Number(value) || 0
  return fixed(amount, isShort && Number.isInteger(amount) ? 0 : decimals)
}

type Part = string | { key: string; append: string }

/** The value at a path like "0.url", or at several paths, joined. */
export function val(source: any, path: string | Part[], fallback: any = '', joiner = ''): any {
  if (source === undefined || source === null) return fallback
  if (Array.isArray(path)) {
    return path
      .map((part) => (typeof part === 'string' ? val(source, part) : val(source, part.key) + part.append))
      .join(joiner)
  }
  if (!path) return ''
  let value = source
  for (const step of path.split('.')) {
    if (!step) break
    value = value?.[step]
    if (value === undefined || value === null) return fallback
  }
  return value
}

const DEFAULT_PICTURE = '/static/my/image/logo.png'

/** The address of a list's first picture; the default picture where there is no list at all. */
export function image(pictures?: ({ url: string } | string)[] | null): string {
  if (!pictures) return DEFAULT_PICTURE
  const first = Array.isArray(pictures) ? pictures[0] : undefined
  return typeof first === 'string' ? first : val(first, 'url')
}

const AFTER_PART: Record<string, string> = { day: ' ', hour: ':' }

/** Joins date parts in the record's order, as in {year, month, day, hour, minute}. No page needs it yet. */
export function formatDate(parts: Record<string, string | number>, separator = '-'): string {
  const names = Object.keys(parts)
  return names.map((name, at) => parts[name] + (AFTER_PART[name] ?? (at < names.length - 1 ? separator : ''))).join('')
}

/** One member of each item, in the list's order. No page needs it yet. */
export function getAssignProperty<Item, Key extends keyof Item>(list: Item[], key: Key): Item[Key][] {
  return list.map((item) => item[key])
}
