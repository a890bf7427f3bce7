/** The columns of the report's three tables. */
import type { ScrollTableColumn } from '@/components/lists/w-scroll-table.vue'
import { locale, t } from '@/core/translation'

/**
 * Built anew at each call, so that the labels and the width of the bundle number follow the
 * language at that moment: 108 in English, 80 otherwise. The last column has no `field`, as it
 * holds actions and not a value of the record.
 */
export function recordColumns(): ScrollTableColumn[] {
  return [
    ...styleColumns(),
    { label: t('salary.bundle-number'), field: 'bundle_num', width: locale.value === 'en' ? 108 : 80 },
    { label: t('salary.Process-Name'), field: 'current_step', width: 200 },
    { label: t('salary.size'), field: 'dimension', width: 156 },
    { label: t('salary.color'), field: 'color', width: 156 },
    { label: t('quality.Number-of-registrations'), field: 'num', width: 156 },
    { label: t('quality.Number-of-repaired-items'), field: 'rework_num', width: 156 },
    { label: t('quality.Reason-for-repair'), field: 'remark', width: 156, line: 3 },
    { label: t('quality.employee'), field: 'staff_realname', width: 156 },
    { label: t('quality.Quality-Inspector'), field: 'quality_realname', width: 156 },
    { label: t('quality.status'), field: 'status_text', width: 156 },
    { label: t('salary.Scanning-Time'), field: 'create_time', width: 308 },
    { label: t('staff.operate'), type: 'operate', width: 150 },
  ]
}

/**
 * The ratio has no `field` of its own, though both numbers it needs, `total_num` and `rework_num`,
 * are in the same row. With the shared columns the widths add up to 460 + 450 = 910.
 */
export function orderColumns(): ScrollTableColumn[] {
  return [
    ...styleColumns(),
    { label: t('quality.Total-number-of-goods-cut'), field: 'total_num', width: 150 },
    { label: t('quality.Number-of-repaired-items'), field: 'rework_num', width: 150 },
    { label: t('quality.Repair-ratio'), type: 'operate', width: 150 },
  ]
}

/**
 * One row stands for a person and not a style, so the shared columns are left out.
 */
export function staffColumns(): ScrollTableColumn[] {
  return [
    { label: t('staff.name'), field: 'staff_realname', width: 150 },
    { label: t('quality.Number-of-repaired-items'), field: 'rework_num', width: 150 },
  ]
}

/**
 * Both the records and the orders begin with these, so a change of width or order here shows in
 * two tables. The serial number has no `field`, since it doesn't come from the row's data.
 */
function styleColumns(): ScrollTableColumn[] {
  return [
    { label: t('salary.serial-number'), type: 'self', width: 80 },
    { label: t('salary.Style-Name'), field: 'style_name', width: 150, line: 2 },
    { label: t('salary.Style-number'), field: 'style_no', width: 150 },
    { label: t('salary.Bed-number'), field: 'desk_no', width: 80 },
  ]
}
