/*
 * Starts and ends sessions, and tells who somebody is. Both ways of signing in look for a row of
 * the staff table and answer with a new session; the one by password adds the same record that
 * `userInfo` gives later. The endpoints are in two groups because only those of the first can be
 * called before there is a session.
 */
import { done, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { isPasswordOf, powerOf, showStaff, staff, type Person } from '../../factory/people/people'
import { companies, companyOf } from '../../factory/outsourcing/companies'
import { isReseller } from '../../factory/referral/referral'
import { endSession, startSession } from '../../sessions'

const login: Endpoint = ({ body }) => {
  // Closing an account sets another status and leaves the row, so the status has to be compared as
  // well.
  const person = staff.rows.find(({ mobile, login_status }) => mobile === String(body.mobile) && login_status === 1)
  if (!person || !isPasswordOf(person, body.pwd))
    throw new Refusal(['手机号或密码错误', 'Wrong mobile number or password'])
  return done(['登录成功', 'Signed in'], { ...startSession(person), user: userInfo(person) })
}

/** WeChat's codes can't be had here, so a staff member's mobile number stands for one. */
const thirdLogin: Endpoint = ({ body }) => {
  const person = staff.rows.find(({ mobile }) => mobile === String(body.code))
  // The refusal itself has code 500; the 404 travels in its data.
  if (!person) throw new Refusal(['微信登录已失效', 'The WeChat login has expired'], 500, { code: 404 })
  return { ...startSession(person), user_id: person.id, nick_name: person.realname }
}

function userInfo(person: Person) {
  const company = {
    ...companyOf(person.company_id),
    sn: companies.find(person.company_id)?.sn,
    address: '杭州市萧山区经济技术开发区',
  }
  // The company is given twice, within the user and beside it. `pic` and `company` come after the
  // spread, so they win over fields of the same name.
  return {
    power: powerOf(person),
    user: { ...showStaff(person), pic: person.avatar, company },
    company,
    mobile: person.mobile,
    distributor: isReseller(person) ? 1 : 0,
  }
}

/** The only addresses that answer somebody who isn't signed in. */
export const withoutLogin: Endpoints = {
  'POST /index/login': login,
  'POST /admin/user/userLogin': login,
  'POST /index/thirdLogin': thirdLogin,
}

export const signIn: Endpoints = {
  'POST /index/logout': ({ token }) => {
    endSession(token)
    return done(['已退出登录', 'Signed out'])
  },
  'POST /admin/user/userInfo': ({ user }) => userInfo(user),
}
