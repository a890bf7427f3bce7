/**
 * Gives the Chinese texts for closing an account, and with them the keys that the English file is
 * checked against. 'text7' and 'text13' end without a space, as Chinese needs none before what
 * follows: 59 seconds left read '请等待59'.
 */
export default {
  'account-closure.text1': '注销当前账号',
  'account-closure.text2': '注销前请留意',
  'account-closure.text3': '注销后不能再用这个账号登录，也看不到其中的计件、工资和考勤记录。',
  'account-closure.text4': '请先结清工资，并保存需要的记录。',
  'account-closure.text5': '注销账号',
  'account-closure.text12': '注销后不能恢复，确定继续吗？',

  'account-closure.text6': '短信验证',
  'account-closure.text8': '收到的验证码',
  'account-closure.text9': '请输入验证码',
  'account-closure.text11': '获取验证码',
  // The seconds left follow
  'account-closure.text7': '请等待',
  // The server says how it went
  'account-closure.text13': '短信验证码：',
  'account-closure.text14': '验证码已发送，请稍后再获取',
  'account-closure.text10': '确认注销',
  'account-closure.text15': '账号已注销',
  'account-closure.should-be-closed': '账号应该已经注销。如果还能登录，请再注销一次',
} as const
