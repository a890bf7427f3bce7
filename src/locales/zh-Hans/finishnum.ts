/**
 * Gives two Chinese texts, for finished work and unfinished pieces.
 */
export default {
  'finishnum.summary': '完成汇总',
  'finishnum.unfinished': '未完成件数',
} as const
