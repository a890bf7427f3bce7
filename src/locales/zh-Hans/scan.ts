/**
 * Gives the Chinese texts for reporting work by scanning a ticket or typing its number.
 * 'scan.bar-rightText' and 'bar-title.entire-gongfei' have the same words for a whole bundle, so a
 * change of wording has to be made in both places.
 */
export default {
  'scan.bar-title': '扫码上报',
  'scan.bar-rightText': '整扎上报',
  'scan.receiver-gongfei': '承接工菲',

  'scan.dept-name': '部门',
  'scan.style-name': '款名',
  'scan.style-no': '款号',
  'scan.size': '尺码',
  'scan.color': '颜色',
  'scan.bundle-no': '扎号',
  'scan.table-no': '床次',
  'scan.gongfei-no': '工菲号',
  'scan.qty': '数量',
  'scan.qty-unit-pcs': '件',
  'scan.outsourcing-company-table-no': '发出方床次',
  'scan.remember': '记住工序',

  'scan.select-all': '全选',
  'scan.view-details': '上报明细',
  'scan.confirm': '确认上报',
  'scan.constraint-choose-at-least-one-option': '请至少选择一道工序',
  'scan.constraint-qty-not-equels-zero': '数量要大于 0',
  'scan.gongfei-finished-warning': '这扎已全部完成，不能再上报',

  'scan.manual-entry': '手动输入',
  'scan.manual-entry-placeholder': '请输入工菲号',
  'scan.entry': '查找',
} as const
