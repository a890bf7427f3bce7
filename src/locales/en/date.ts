/*
 * Gives the English notice about the longest period; its 6 is plain text, to be changed by hand in
 * both languages.
 */
import type zh from '../zh-Hans/date'

export default {
  'date.toast': 'Choose 6 calendar months at most',
} satisfies Record<keyof typeof zh, string>
