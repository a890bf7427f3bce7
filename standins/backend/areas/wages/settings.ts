/** What is set for people, and hourly wages for overtime. */
import { sameId } from '../../../../src/core/ids'
import { done, insist, type Endpoint, type Endpoints } from '../../answers'
import { found, readOnly } from '../../collection'
import { showStaff, staff } from '../../factory/people/people'
import { visibleStaff } from '../../factory/wages/earnings'
import { overtimeGroups, settingOf, settings } from '../../factory/wages/settings'
import { pageOf } from '../../query'
import { idsOf } from '../../table'
import { asAttendanceManager } from '../attendance/shifts'
import { asManager } from './wages'

const PATH = '/garment/wage/settings'
const GROUPS = '/garment/wage/group'

/**
 * These fields may not be negative; save checks them together with the wages of the custom items.
 */
const AMOUNTS = ['piecework_wage', 'basic_pay', 'five_fund', 'overtime_pay', 'atten_bonus']

/** Replaces a person's record. Only the piece wage, which some pages never send, stays. */
const save: Endpoint = ({ body, user }) => {
  const { id, company_id } = found(staff, body.staff_id)
  // The record may exist and still belong to another company, so the company is compared before
  // anything is written.
  insist(company_id === user.company_id, ['员工不存在', "This person doesn't work here"])
  // A missing amount counts as 0 and passes. Text that isn't a number becomes NaN, which fails the
  // comparison below and is refused.
  const amounts = [...AMOUNTS.map((name) => body[name]), ...(body.custom ?? []).map(({ wage }: any) => wage)]
  insist(
    amounts.every((amount) => Number(amount ?? 0) >= 0),
    ['金额不正确', 'An amount is wrong'],
  )
  // The old record is read before it is removed, to carry its piece wage over. If it had basic_pay
  // 3000 and piecework_wage 5, sending only five_fund 200 leaves 5 and 200 and no basic pay. The
  // ids are spread last, so the request can't set them to another person or company.
  const known = settingOf(id)
  if (known) settings.remove([known.id])
  settings.add({ piecework_wage: known?.piecework_wage, ...body, staff_id: id, company_id })
  return done(['保存成功', 'Saved'])
}

const staffPage: Endpoint = ({ body, user }) => {
  const people = visibleStaff(user).map((person) => ({
    ...showStaff(person),
    ...{ staff_id: person.id, cate: showStaff(person).pos?.name, wage_settings: settingOf(person.id) },
  }))
  return pageOf(people, body, ['realname', 'mobile'])
}

const settingsPage: Endpoint = ({ body, user }) => {
  // People without a setting drop out here, unlike on the staff page, which lists them all the
  // same.
  const rows = visibleStaff(user, { ids: body.filter?.id }).flatMap(({ id }) => settingOf(id) ?? [])
  // The filter's id names people, while these rows are settings. It has done its work in
  // visibleStaff and is emptied so that it isn't matched against the rows.
  return pageOf(rows, { ...body, filter: {} })
}

const saveGroup: Endpoint = ({ body: { id, group_name, overtime_hourly, staff_ids }, user: { company_id } }) => {
  // The hourly wage must arrive as a number: 0 is accepted, "25" is not.
  insist(group_name && typeof overtime_hourly === 'number' && overtime_hourly >= 0 && staff_ids?.length, [
    '请填写完整',
    'Fill in everything',
  ])
  const group = { group_name, overtime_hourly, staff_ids, company_id }
  // Creating and editing share this endpoint, and the id alone decides. An edit changes the stored
  // group in place.
  if (id) Object.assign(found(overtimeGroups, id), group)
  else overtimeGroups.add(group)
  return done(['保存成功', 'Saved'])
}

export const wageSettings: Endpoints = {
  [`POST ${PATH}/page`]: settingsPage,
  // The answer is null both for somebody the user may not see and for somebody without a setting.
  [`GET ${PATH}/get-by-staff`]: ({ body, user }) =>
    visibleStaff(user).some(({ id }) => sameId(id, body.staffId)) ? (settingOf(Number(body.staffId)) ?? null) : null,
  [`POST ${PATH}/staff-page`]: staffPage,
  [`POST ${PATH}/create`]: asManager(save),

  ...readOnly(GROUPS, overtimeGroups, {
    detail: (group) => ({
      ...group,
      staffs: group.staff_ids.flatMap((id) => {
        // A group may still list people who are no longer found; they are left out of the names.
        const person = staff.find(id)
        return person ? [{ id, realname: person.realname }] : []
      }),
    }),
  }),
  // Their pages open from the clock, for whoever manages attendance.
  [`POST ${GROUPS}/create`]: asAttendanceManager(saveGroup),
  [`PUT ${GROUPS}/edit`]: asAttendanceManager(saveGroup),
  [`DELETE ${GROUPS}/delete`]: asAttendanceManager(({ body }) => {
    // Every id is looked up before the removal starts, so an unknown one stops the call with all
    // groups still there.
    overtimeGroups.remove(idsOf(body.ids).map((id) => found(overtimeGroups, id).id))
    return done(['删除成功', 'Deleted'])
  }),
}
