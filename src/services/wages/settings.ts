/** What is set for a person beside piece work: basic pay, bonuses and items of the factory's own. */
import { askTwice } from '@/core/ask-twice'
import { savingChanges } from '@/core/changes'
import { get, isUnanswered, post, refused, type Answer } from '@/core/http'
import type { Id } from '@/core/ids'
import { decimalNumber } from '@/core/numbers'
import { findRows, listAt } from '@/core/paged-list'
import { keyOfText, t } from '@/core/translation'
import { zero } from '@/core/values'
import type { Staff } from '@/services/people/staff'
import type { Amount } from './earnings'

export interface WageSetting {
  staff_id: Id
  remark?: string | null
  piecework_wage?: Amount
  basic_pay?: Amount
  five_fund?: Amount
  overtime_pay?: Amount
  atten_bonus?: Amount
  custom?: { name: string; wage: Amount }[] | null
}

/** One of the staff with what is set for him. */
export interface WageStaff extends Staff {
  staff_id: number
  cate?: string
  wage_settings?: WageSetting | null
}

export const wageStaffPage = listAt<WageStaff>('/garment/wage/settings/staff-page')

/** Nothing where nothing was ever set. */
export async function getWageSetting(staffId: Id) {
  return (await get<WageSetting | null>('/garment/wage/settings/get-by-staff', { staffId })).data ?? undefined
}

/** The same, as a list of one. */
export async function findWageSetting(staffId: Id): Promise<WageSetting | undefined> {
  const query = { pageNo: 1, pageSize: 10, filter: { id: staffId } }
  return (await findRows<WageSetting>('/garment/wage/settings/page', query)).rows[0]
}

/** The amounts that every person has, in the order in which they are edited. */
const FIXED = {
  piecework_wage: 'salary.piece-rate-wage',
  basic_pay: 'salary.basic-salary',
  five_fund: 'salary.Insurance-and-Housing-Fund',
  overtime_pay: 'salary.overtime-pay',
  atten_bonus: 'salary.Perfect-Attendance-Award',
} as const
type FixedItem = keyof typeof FIXED

const FOR_ONE = Object.keys(FIXED) as FixedItem[]
/** Piece work is everybody's own. */
const FOR_SEVERAL = FOR_ONE.filter((item) => item !== 'piecework_wage')

/** One amount: a fixed item, or one of the factory's own with its name. */
export interface WageItem {
  fixed?: FixedItem
  name?: string
  wage: Amount
}

/** What is set for a person, as it is edited. */
export interface WageDraft {
  remark: string
  items: WageItem[]
}

export const nameOfItem = ({ fixed, name }: WageItem) => (fixed ? t(FIXED[fixed]) : (name ?? ''))

export function draftOf(setting: Partial<WageSetting> = {}, fixed = FOR_ONE): WageDraft {
  return {
    remark: setting.remark ?? '',
    items: [
      ...fixed.map((item) => ({ fixed: item, wage: setting[item] ?? 0 })),
      ...(setting.custom ?? []).map(({ name, wage }) => ({ name, wage: wage ?? '' })),
    ],
  }
}

/**
 * What is edited for people chosen together. Of one person, that is what is set; several get the names of all their
 * items, and no amounts.
 */
export function draftForAll(settings: (WageSetting | undefined)[]): WageDraft {
  if (settings.length === 1) return draftOf(settings[0], FOR_SEVERAL)
  const names = new Set(settings.flatMap((setting) => setting?.custom ?? []).map(({ name }) => name))
  const titles = FOR_SEVERAL.map((item) => FIXED[item])
  const custom = [...names].filter((name) => !keyOfText(name, titles)).map((name) => ({ name, wage: '' }))
  return draftOf({ custom }, FOR_SEVERAL)
}

/** The number that stands for an amount, or empty text where there is none. */
const numberOf = (wage: Amount) => decimalNumber(String(wage)) ?? ''

/** What all items come to, rounded to cents at every step. Not known as long as one of them has no amount. */
export function totalOfItems(items: WageItem[]): string {
  const total = items.reduce((sum, { wage }) => Number((sum + (decimalNumber(String(wage)) ?? NaN)).toFixed(2)), 0)
  return total ? zero(total) : '0.00'
}

/** By what tells them apart: own items that share a name have an order. */
function byKey(items: WageItem[]) {
  const result = new Map<string, WageItem>()
  for (const item of items) {
    let key = item.fixed ?? `:${item.name}`
    while (result.has(key)) key += ':'
    result.set(key, item)
  }
  return result
}

/** The back end may give "3000" back as a number, or with decimals. */
const isSameWage = (one?: WageItem, other?: WageItem) => !!one && !!other && numberOf(one.wage) === numberOf(other.wage)

/** What is set now, with what the user has changed between `before` and `after`. */
export function layDraft(before: WageDraft, after: WageDraft, now: WageDraft): WageDraft {
  const [old, own, present] = [byKey(before.items), byKey(after.items), byKey(now.items)]
  const items = [...own].flatMap(([key, item]) => {
    const current = present.get(key)
    if (isSameWage(old.get(key), item)) return current ?? []
    return isSameWage(current, item) ? current! : item
  })
  const others = [...present].filter(([key]) => !old.has(key) && !own.has(key)).map(([, item]) => item)
  return { remark: after.remark === before.remark ? now.remark : after.remark, items: [...items, ...others] }
}

/** Replaces all that was set for the person. */
function setWage(staff_id: Id, { remark, items }: WageDraft) {
  const fixed = items.flatMap(({ fixed, wage }) => (fixed ? [[fixed, wage]] : []))
  const custom = items.flatMap(({ fixed, name = '', wage }) => (fixed ? [] : { name, wage }))
  const setting: WageSetting = { staff_id, remark, ...Object.fromEntries(fixed), ...(custom.length && { custom }) }
  return post('/garment/wage/settings/create', setting)
}

/** What is set for a person now, of the fixed items only those that a draft has. */
async function readLike({ items }: WageDraft, staffId: Id, find = getWageSetting) {
  const fixed = items.flatMap(({ fixed }) => fixed ?? [])
  return draftOf(await find(staffId), fixed)
}

/** Gives the function that saves what has been changed for one person. `find` is what the draft was loaded with. */
export const wageSaver = (staffId: Id, loaded: WageDraft, find = getWageSetting) =>
  savingChanges({
    loaded,
    read: () => readLike(loaded, staffId, find),
    lay: layDraft,
    write: (draft) => setWage(staffId, draft),
  })

/** Sets the same for several people, one after the other, up to the first failure. It can be sent again. */
export async function setWages(staffIds: Id[], draft: WageDraft) {
  if (!staffIds.length) throw refused(t('salary.Select-employees'))
  // What is typed meanwhile reaches nobody.
  const sent: WageDraft = JSON.parse(JSON.stringify(draft))
  let answer: Answer<unknown>
  for (const id of staffIds) answer = await setWage(id, sent).catch((failure) => findOut(failure, id, sent))
  return answer!
}

/**
 * Without an answer, what is set now tells whether it has arrived. If not, it is sent once more: should both arrive, they
 * set the same.
 */
async function findOut(failure: unknown, staffId: Id, draft: WageDraft): Promise<Answer<unknown>> {
  if (!isUnanswered(failure)) throw failure
  const inShort = ({ remark, items }: WageDraft) =>
    JSON.stringify([remark, ...items.map(({ fixed, name, wage }) => [fixed ?? name, numberOf(wage)])])
  try {
    const now = await askTwice(() => readLike(draft, staffId))
    if (inShort(now) !== inShort(draft)) return await setWage(staffId, draft)
    return { msg: t('app.has-arrived'), data: undefined }
  } catch (again) {
    throw isUnanswered(again) ? refused(t('app.not-sent')) : again
  }
}
