/** Page addresses: a path and a query of name=value pairs. Values are encoded and read here and nowhere else. */
import type { PageAddress } from './page-table'

export type Query = Record<string, string>

function parseQuery(text: string): Query {
  const query: Query = {}
  for (const pair of text.replace(/^\?/, '').split('&')) {
    if (!pair) continue
    const at = pair.indexOf('=')
    query[decode(at < 0 ? pair : pair.slice(0, at))] = at < 0 ? '' : decode(pair.slice(at + 1))
  }
  return query
}

function buildQuery(values: Record<string, unknown>) {
  return Object.keys(values)
    .filter((name) => values[name] !== undefined && values[name] !== null)
    .map((name) => `${encodeURIComponent(name)}=${encodeURIComponent(textOf(values[name]))}`)
    .join('&')
}

/** Joins values to an address that may already have a query. */
export function withQuery(address: PageAddress, values: Record<string, unknown>): PageAddress
export function withQuery(address: string, values: Record<string, unknown>): string
export function withQuery(address: string, values: Record<string, unknown>) {
  const query = buildQuery(values)
  return query ? address + (address.includes('?') ? '&' : '?') + query : address
}

export function splitAddress(address: string): { path: string; query: Query } {
  const at = address.indexOf('?')
  const path = at < 0 ? address : address.slice(0, at)
  return { path: path.startsWith('/') ? path : `/${path}`, query: at < 0 ? {} : parseQuery(address.slice(at)) }
}

/** The same address with every value encoded once, however it came. */
export function encodedOnce(address: string) {
  const { path, query } = splitAddress(address)
  return withQuery(path, query)
}

function textOf(value: unknown) {
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** A text whose percent signs decode to nothing is taken as it stands. */
function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The product's own pictures lie beside the document, which may be served from any folder. */
export function ownFile(address: string) {
  return address.replace(/^\/static\//, './static/')
}
