import { tickets } from './back-end'
import { ask } from './dialogs'
import { element } from './element'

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

async function offerTickets(choices: HTMLElement, pick: (code: string) => void) {
  for (const { gongfei_no, bundle_num, color, dimension, num } of await tickets()) {
    const about = ` ${bundle_num} · ${color} ${dimension} · ${num}`
    const onclick = () => pick(gongfei_no)
    choices.append(element('button', { type: 'button', onclick }, element('b', {}, gongfei_no), about))
  }
}
