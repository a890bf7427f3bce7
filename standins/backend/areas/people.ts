/*
 * Binds the staff table to read-only endpoints and the position and department tables to general
 * collection endpoints, merged into one object.
 */
import { collection, readOnly } from '../collection'
import { departments, positions, showStaff, staff } from '../factory/people'

export const people = {
  ...readOnly('/company/staff', staff, { row: showStaff, search: ['realname', 'mobile'] }),
  ...collection('/company/position', positions, { search: ['name'] }),
  ...collection('/company/dep', departments, { search: ['name'], bare: true }),
}
