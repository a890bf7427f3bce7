import { collection, readOnly } from '../../collection'
import { departments, positions, showPosition, showStaff, staff } from '../../factory/people/people'

export const people = {
  ...readOnly('/company/staff', staff, { row: showStaff, search: ['realname', 'mobile'] }),
  ...collection('/company/position', positions, { row: showPosition, search: ['name'] }),
  ...collection('/company/dep', departments, { search: ['name'], bare: true }),
}
