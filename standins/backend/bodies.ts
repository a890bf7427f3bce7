/** Bodies as they travel: plain JSON, scrambled text, or a form with a file. */
import type { IncomingMessage } from 'node:http'
import { text } from 'node:stream/consumers'
import { decode } from '../../src/core/decode'
import { isForm, readForm } from '../storage/form'

export interface Body {
  /** Undefined when the text can't be read with any of the keys. */
  record?: any
  /** What the text was scrambled with. */
  key?: string
}

export async function readBody(request: IncomingMessage, keys: string[]): Promise<Body> {
  if (isForm(request)) {
    const { fields, file } = await readForm(request)
    return { record: { ...fields, file } }
  }
  const sent = await text(request)
  const plain = parse(sent || '{}')
  if (plain) return { record: plain }
  for (const key of keys) {
    const unscrambled = decode(sent, key)
    if (unscrambled !== false) return { record: parse(unscrambled), key }
  }
  return {}
}

/** The values of an address. Records and lists among them travel as JSON. */
export function readValues(query: URLSearchParams) {
  return Object.fromEntries([...query].map(([name, value]) => [name, parse(value) ?? value]))
}

/** The record or list that a text holds. */
function parse(json: string): object | undefined {
  if (!/^[[{]/.test(json)) return
  try {
    return JSON.parse(json)
  } catch {
    return
  }
}
