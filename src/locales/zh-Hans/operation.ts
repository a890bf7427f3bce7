/**
 * Gives the Chinese texts of the operation log: search, filters and the details of an entry.
 */
export default {
  'operation.navBar': '操作日志',
  'operation.search': '请输入关键词',
  'operation.sevenday': '近7天',
  'operation.type': '操作类型',
  'operation.all': '全部',
  'operation.time': '时间',
  'operation.crop-no': '裁床编号',
  'operation.gf-no': '工菲号',
  'operation.content': '内容',
} as const
