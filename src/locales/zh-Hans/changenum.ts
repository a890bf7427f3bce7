/**
 * Gives two Chinese notices and the units for lay and bundle, which are empty in English.
 */
export default {
  'changenum.pselectbed': '请先选择床次',
  'changenum.not-find': '没有找到这张工菲',
  'changenum.chuang': '床',
  'changenum.zha': '扎',
} as const
