/**
 * Gives the Chinese notice that at most 6 calendar months can be chosen.
 */
export default {
  'date.toast': '最多可选 6 个自然月',
} as const
