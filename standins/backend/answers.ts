/** What endpoints are given, and what they may answer. */
import type { Person } from './factory/people/people'

/** A message in both languages. */
export type Text = [chinese: string, english: string]

export interface Call {
  /** The sent record; on a GET the values of the address. */
  body: any
  /** Who is signed in. */
  user: Person
  token: string
  /** In the language of whoever asks. */
  translate(text: Text): string
}

/** What it returns is the answer's data, or an `Answer` when there is more to say. */
export type Endpoint = (call: Call) => unknown

/** Endpoints by method and address. */
export type Endpoints = Record<string, Endpoint>

export class Answer {
  constructor(readonly parts: { msg?: Text; data?: unknown; totalCount?: number; extend?: object }) {}
}

export function done(msg: Text, data?: unknown) {
  return new Answer({ msg, data })
}

/** Thrown by an endpoint that doesn't do what it was asked. */
export class Refusal extends Error {
  constructor(
    readonly text: Text,
    readonly code = 500,
    readonly data: unknown = null,
  ) {
    super(text[1])
  }
}

/** The real back end may take what this one would refuse. While this is on, it does too: pages must not rely on it. */
export const judgement = { takesEverything: false }

/** Refuses what makes no sense, unless everything is taken. */
export function insist(makesSense: unknown, text: Text, code?: number) {
  if (!makesSense && !judgement.takesEverything) throw new Refusal(text, code)
}
