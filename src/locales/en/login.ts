import type zh from '../zh-Hans/login'

export default {
  'login.login': 'Sign in',
  'login.mobile': 'Mobile number',
  'login.password': 'Password',
  'login.ForgetPassword': 'Forgot password',
  'login.ReadAndAgree': 'I have read and agree to ',
  'login.TermOfService': 'Terms of service',
  'login.and': ' and ',
  'login.PrivacyPolicy': 'Privacy policy',
  'login.OpenService': 'Read the terms of service in the phone app',
  'login.OpenPrivacyPolicy': 'Read the privacy policy in the phone app',
  'login.AgreeTOS': 'Agree to the terms of service and privacy policy first',
  'login.loginSuccess': 'Signed in',
  'login.loginError': 'Sign-in failed. Check the mobile number and password',
} satisfies Record<keyof typeof zh, string>
