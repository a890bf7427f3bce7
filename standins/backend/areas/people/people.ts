/** Who works in a company, in which department and as what; and what that allows. */
import { Power } from '../../../../src/store/permissions'
import { done, insist, Refusal, type Call, type Endpoints } from '../../answers'
import { collection, found, readOnly } from '../../collection'
import {
  departments,
  isOf,
  mayDo,
  membersOf,
  passwords,
  positions,
  showDepartment,
  showPosition,
  showStaff,
  staff,
  type Owned,
  type Person,
} from '../../factory/people/people'
import { now } from '../../factory/dates'
import { idsOf, type Table } from '../../table'

const STAFF = '/company/staff'
/** What can be changed of a person, with the records that the first two lead to. */
const FIELDS = { pos_id: positions, dep_id: departments, login_status: undefined }

/**
 * Throws unless the user has the right, so callers put it before their first change.
 */
function insistOnRight({ user }: Call, code = Power.ManageStaff) {
  insist(mayDo(user, code), ['没有权限', "You don't have the permission"])
}

const people: Endpoints = {
  ...readOnly(STAFF, staff, { row: showStaff, search: ['realname', 'mobile', 'username'] }),

  [`POST ${STAFF}/enterNew`](call) {
    insistOnRight(call)
    const { realname, account, pwd, sex } = call.body
    insist(realname?.trim() && account && pwd, ['请填写完整', 'Something is missing'])
    // Looks through the staff of all companies, not just the caller's, so an account name can be
    // used once overall.
    const isTaken = staff.rows.some(({ mobile }) => mobile === account)
    if (isTaken) throw new Refusal(['账号已存在', 'This account is taken'])
    // The account is stored as mobile too, and that is the field which the check above compares.
    const person = { company_id: call.user.company_id, realname, account, mobile: account, sex, avatar: [] }
    const { id } = staff.add({ ...person, login_status: 1, create_time: now() })
    // The password goes to a table of its own, linked by staff_id, so the staff record doesn't
    // hold it.
    passwords.add({ staff_id: id, pwd })
    return done(['添加成功', 'Added'])
  },

  [`POST ${STAFF}/changeStatus`](call) {
    const { field, id, status } = call.body as { field: keyof typeof FIELDS; id: unknown; status?: unknown }
    // Everybody is looked up before anything changes, so one unknown id stops the request for all.
    const named = idsOf(id).map((id) => found(staff, id))
    if (!named.length || !(field in FIELDS)) throw new Refusal(['请选择员工', 'Name at least one person'])
    // A list of applicants alone needs the right to review them; with one other person among them,
    // the right to manage staff is needed. An empty list would pass this test, but it was refused
    // above.
    const areNew = named.every(({ login_status }) => login_status === 3)
    insistOnRight(call, areNew ? Power.ReviewApplicants : Power.ManageStaff)
    insist(
      named.every((person) => isOf(person, call.user.company_id)),
      ['不是本公司员工', 'They work for somebody else'],
    )
    // An empty status or 0 becomes undefined, which takes the person out of a position or
    // department; '11' becomes 11.
    const value = Number(status) || undefined
    // Positions and departments must exist before somebody is put in them. login_status has no
    // table in FIELDS, so this step is skipped for it.
    if (value && FIELDS[field]) found<{ id: number }>(FIELDS[field], value)
    // Must stay behind all checks, so that a refusal leaves every named person as before.
    for (const person of named) Object.assign(person, { [field]: value })
    return done(['修改成功', 'Saved'])
  },

  [`GET ${STAFF}/countByStatus`]({ user }) {
    // The counts overlap: somebody at work with a photo is in the first and the third. A missing
    // or empty pic isn't counted.
    const count = (isCounted: (person: Person) => unknown) =>
      staff.rows.filter((person) => isOf(person, user.company_id) && isCounted(person)).length
    return [
      { status: '在职', count: count(({ login_status }) => login_status === 1) },
      { status: '离职', count: count(({ login_status }) => login_status === 2) },
      { status: '有人脸照', count: count(({ login_status, pic }) => login_status === 1 && pic?.length) },
    ]
  },
}

/** Departments and positions: kept by those who manage staff, and never deleted under somebody who is in them. */
function groups<Group extends Owned & { id: number; name: string }>(
  path: string,
  table: Table<Group>,
  field: 'dep_id' | 'pos_id',
  look: Parameters<typeof collection<Group>>[2],
): Endpoints {
  const kept = collection(path, table, { search: ['name'], ...look })

  // Wraps one of the general endpoints: first the right, then the check, then the original. The
  // result has a single key and must be spread after kept, or the unguarded endpoint would win.
  function guarded(name: string, check: (body: any) => void) {
    const address = `POST ${path}/${name}`
    const endpoint = (call: Call) => {
      insistOnRight(call)
      check(call.body)
      return kept[address]!(call)
    }
    return { [address]: endpoint }
  }
  // A missing name defaults to '' on create and is refused, but to '-' on edit and passes, because
  // an edit may leave the name out. A name of blanks is refused in both.
  const insistOnName = (name: string) => insist(name.trim(), ['请输入名称', 'Enter a name'])

  return {
    ...kept,
    ...guarded('create', ({ name = '' }) => insistOnName(name)),
    ...guarded('edit', ({ name = '-' }) => insistOnName(name)),
    ...guarded('del', ({ ids }) => {
      // One group that still has members stops the deletion of all those named with it.
      const isEmpty = idsOf(ids).every((id) => !membersOf(field, id).length)
      if (!isEmpty) throw new Refusal(['还有员工，不能删除', 'Somebody is still in it'])
    }),
  }
}

export const staffAndGroups: Endpoints = {
  ...people,
  ...groups('/company/position', positions, 'pos_id', { row: showPosition }),
  ...groups('/company/dep', departments, 'dep_id', { row: showDepartment, bare: true }),
}
