/** Tutorials and agreements, and what people do with their own account. */
import { randomInt } from 'node:crypto'
import { Answer, done, insist, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { ABOUT, AGREEMENTS, articles } from '../../factory/account/articles'
import { pageOf } from '../../query'
import { endSession } from '../../sessions'
import { Table } from '../../table'

/** The codes that were sent to close an account, the latest one for each person. */
const codes = new Table<{ id: number; staff_id: number; code: string }>(() => [])

/** No phone gets this text message, so the answer tells the code. */
const sendCode: Endpoint = ({ body: { type, mobile }, user, translate }) => {
  insist(type === 'signout' && mobile === user.mobile, ['手机号不正确', 'Wrong mobile number'])
  const code = String(randomInt(100_000, 1_000_000))
  codes.remove(codes.rows.filter(({ staff_id }) => staff_id === user.id).map(({ id }) => id))
  codes.add({ staff_id: user.id, code })
  return new Answer({ msg: [code, code], data: translate(['已发送', 'Sent']) })
}

const closeAccount: Endpoint = ({ body, user, token }) => {
  const sent = codes.rows.find(({ staff_id }) => staff_id === user.id)
  if (!sent || sent.code !== String(body.code)) throw new Refusal(['验证码错误', 'Wrong code'])
  codes.remove([sent.id])
  user.login_status = 2
  endSession(token)
  return done(['账号已注销', 'Account closed'])
}

export const ownAccount: Endpoints = {
  'POST /garment/article/info/page': ({ body }) => pageOf(articles.rows, body, ['name', 'subtitle']),
  'GET /garment/article/info/get': ({ body }) => found(articles, body.id),
  'GET /protocol/info/get': ({ body }) => AGREEMENTS[String(body.sn)] ?? null,
  'GET /index/about': () => ABOUT,
  'POST /feedback/user/create': ({ body: { category_label } }) => {
    insist([0, 1, 2].includes(category_label), ['请选择问题类型', 'Select the type of problem'])
    return done(['提交成功', 'Sent'])
  },
  'POST /sms/code/send': sendCode,
  'GET /user/signout': closeAccount,
}
