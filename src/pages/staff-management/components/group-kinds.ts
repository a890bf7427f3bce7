/** Departments and positions have the same pages. Here stands in what these differ. */
import { t, type PlainKey } from '@/core/translation'
import type { PageAddress } from '@/screen'
import { departments, positions } from '@/services/people/groups'

interface Texts {
  title: PlainKey
  none: PlainKey
  add: PlainKey
  enterNew: PlainKey
  enterName: PlainKey
  remove: PlainKey
}

export interface GroupKind {
  service: typeof departments | typeof positions
  /** By this people belong to one. */
  field: 'dep_id' | 'pos_id'
  picture: 'frame' | 'staff-setting'
  page: PageAddress
  texts: Texts
  counted: (people: number) => string
  /** Whether the dialog for a new one keeps what was typed. */
  keepsName?: boolean
  /** What the pages that open from one must know besides its id. */
  asEditor: object
  asChooser: object
}

export const DEPARTMENT: GroupKind = {
  service: departments,
  field: 'dep_id',
  picture: 'frame',
  page: '/pages/staff-management/frame-detail',
  keepsName: true,
  asEditor: {},
  asChooser: { type: 'frame' },
  texts: {
    title: 'staff.department',
    none: 'staff.nodepartment',
    add: 'staff.adddepartment',
    enterNew: 'staff.enterdepartmentname',
    enterName: 'staff.enterdepartmentname',
    remove: 'staff.deldepartment',
  },
  counted: (people) => `共${people}人`,
}

export const POSITION: GroupKind = {
  service: positions,
  field: 'pos_id',
  picture: 'staff-setting',
  page: '/pages/staff-management/role-detail',
  asEditor: { auth: 1 },
  asChooser: { type: 'role' },
  texts: {
    title: 'staff.permission',
    none: 'staff.noroles',
    add: 'staff.addrolegroup',
    enterNew: 'staff.enterrolegroup',
    enterName: 'staff.enterrolename',
    remove: 'staff.removerole',
  },
  counted: (people) => t('model.total') + people + t('model.person'),
}
