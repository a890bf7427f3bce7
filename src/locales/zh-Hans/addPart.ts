/**
 * Gives the Chinese texts for finding a part by its full name or adding it.
 */
export default {
  'addPart.create': '新增',
  'addPart.search-txt': '输入部位全名',
  'addPart.search-empty': '没有找到这个部位',
  'addPart.placeholder-inp': '部位名称',
  'addPart.submit': '添加',
  'addPart.esc': '取消',
  'addPart.create-warn': '请输入部位名称',
} as const
