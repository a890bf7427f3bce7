/** Cards of the staff: whoever scans one reports work for that person. The phone app prints them, as pictures. */
import { qrCode } from '@/core/qr-code'
import { t } from '@/core/translation'
import type { Staff } from '@/services/people/staff'
import type { DrawingItem } from './label-canvas'
import type { Printer } from './print-job'

/** What stands on a card above its code. */
export function linesOf({ realname, mobile, sex }: Staff): string[] {
  return [
    `${t('staff.name')}：${realname || '--'}`,
    `${t('staff.account')}：${mobile || '--'}`,
    `${t('staff.gender')}：${Number(sex) === 1 ? t('staff.male') : t('staff.female')}`,
  ]
}

/** Nothing for somebody without an id. */
export function codeOf({ id }: Staff): string {
  return id ? qrCode(String(id), { version: 4, level: 'M', size: 500 }) : ''
}

/** Five times as large as on a small phone's screen. All lengths are pixels. */
const PAPER = { width: 815, padding: 40, longest: 3000, format: 'image/png' } as const

function itemsOf(person: Staff): DrawingItem[] {
  const lines = linesOf(person).map((text) => ({ type: 'text' as const, text, font: 65, y: 30, wraps: true }))
  return [
    { type: 'text', text: t('staff.Assistinsweeping'), font: 75, bold: true, align: 'center', y: 40, wraps: true },
    ...lines,
    { type: 'image', text: codeOf(person), width: 480, height: 480, y: 50 },
    { type: 'h', y: 50 },
  ]
}

/** What the phone app wants to know of every card's place on the paper. */
const PLACE = { width: 40, height: 80, domWidth: 60, domHeight: 80, gap: 1 }

/** One card after the other: a phone has no room for the canvases of all. How the printing went, nobody learns. */
export async function printStaffCards(people: Staff[], printer: Printer) {
  const { Bill } = await import('./label-canvas')
  const imageList: object[] = []
  for (const person of people) {
    const { src } = await new Bill(PAPER).draw(itemsOf(person))
    imageList.push({ src, ...PLACE })
  }
  sendMessageToApp('employeePrint', { imageList, printer }, (answer) => console.log('employeePrint', answer))
}
