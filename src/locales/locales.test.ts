/*
 * Checks what the types can't tell about the texts: that both languages use the same placeholders,
 * and that certain titles differ from each other within each language.
 */
import { expect, it } from 'vitest'
import en from './en'
import zh from './zh-Hans'

/**
 * Only the set of names counts, as word order differs between languages: '{b} of {a}, {a}' gives
 * '{a}' and '{b}'. A text without placeholders makes match return null, from which Set makes an
 * empty set.
 */
const placeholders = (text: string) => [...new Set(text.match(/\{\w+\}/g))].sort()

it('wants the same values in both languages', () => {
  const keys = Object.keys(zh) as (keyof typeof zh)[]
  // The lists are compared as text, because two arrays are never equal by !==. Comparing the keys
  // left over with an empty list makes a failure name them.
  expect(keys.filter((key) => String(placeholders(zh[key])) !== String(placeholders(en[key])))).toEqual([])
})

/** Pages tell these apart by their texts. */
it.each([
  [
    'titles of the batch page',
    [
      'producemng.batch-Lock-the-cutting-table',
      'producemng.batch-UnLock-the-cutting-table',
      'producemng.batch-del-the-cutting-table',
      'producemng.batch-complete-the-cutting-table',
      'producemng.batch-canelcomplete-the-cutting-table',
    ],
  ],
] as const)('gives different %s', (_, keys) => {
  // A set drops repeats, so if two of the five titles were the same, its size would be 4 and the
  // test would fail.
  for (const texts of [zh, en]) expect(new Set(keys.map((key) => texts[key])).size).toBe(keys.length)
})
