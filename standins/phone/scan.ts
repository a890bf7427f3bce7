import { session, tickets } from './back-end'
import { ask } from './dialogs'
import { element } from './element'
import { openView } from './web-views'

/** Instead of a camera: a code is typed, or picked from the factory's bundle tickets. */
export function scan() {
  const code = element('input', { ariaLabel: 'Code', placeholder: 'Type a code, or pick a ticket' })
  const choices = element('div', { className: 'codes' })
  void offerTickets(choices, (picked) => (code.value = picked))
  return ask('Scan a code', [code, choices], {
    Scan: () => ({ data: code.value }),
    Refuse: () => ({ data: '' }),
    'No answer': () => undefined,
  })
}

/** The phone app's own scan: a bundle's label leads to the page where work on it is reported. */
export async function scanLabel() {
  const code = (await scan())?.data
  if (!code) return
  openView(`/pages/my/phoneScanning/phoneScanning?no=${encodeURIComponent(code)}&staff_id=${session.staffId}`)
}

async function offerTickets(choices: HTMLElement, pick: (code: string) => void) {
  for (const { gongfei_no, bundle_num, color, dimension, num } of await tickets()) {
    const about = ` ${bundle_num} · ${color} ${dimension} · ${num}`
    const onclick = () => pick(gongfei_no)
    choices.append(element('button', { type: 'button', onclick }, element('b', {}, gongfei_no), about))
  }
}
