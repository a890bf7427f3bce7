/*
 * Gives three English titles, under the same keys as the Chinese ones.
 */
import type zh from '../zh-Hans/bar-title'

export default {
  'bar-title.entire-gongfei': 'Report whole bundle',
  'bar-title.modify-qty': 'Change quantity',
  'bar-title.investment-cooperation': 'Business cooperation',
} satisfies Record<keyof typeof zh, string>
