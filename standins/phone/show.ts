/** Shows what the real phone app would hand to a printer, to a messenger or to a screen of its own. */
import { ask } from './dialogs'
import { element } from './element'
import { drawLabel } from './label'

export function show(title: string, params: object, drawings: Node[] = []) {
  const pictures = JSON.stringify(params).match(/data:image\/[^"]+/g) ?? []
  return ask(title, [...drawings, ...pictures.map((src) => element('img', { src })), asText(params)], {
    Done: () => ({ data: true }),
    'No answer': () => undefined,
  })
}

/** Labels come as pictures, or as command texts for the printer. */
export function showPrint({ tspl = [], ...job }: { tspl?: string[] }) {
  return show('Print', job, tspl.map(drawLabel))
}

export function asText(params: object) {
  const text = JSON.stringify(params, (_name, value) => (/^data:/.test(value) ? 'data:…' : value), 2)
  return element('pre', {}, text)
}
