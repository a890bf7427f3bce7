/**
 * Gives three Chinese titles, whose keys the English file has to repeat.
 */
export default {
  'bar-title.entire-gongfei': '整扎上报',
  'bar-title.modify-qty': '修改数量',
  'bar-title.investment-cooperation': '商务合作',
} as const
