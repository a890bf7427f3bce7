/*
 * Gives the English texts of the sign-in form, its consent to the terms, and its outcomes.
 */
import type zh from '../zh-Hans/login'

/**
 * The line of consent is put together from four texts, 'I have read and agree to ', 'Terms of
 * service', ' and ' and 'Privacy policy'. The spaces at their edges are all that keeps the words
 * apart.
 */
export default {
  'login.login': 'Sign in',
  'login.mobile': 'Mobile number',
  'login.password': 'Password',
  'login.show-password': 'Show password',
  'login.ForgetPassword': 'Forgot password',
  'login.ReadAndAgree': 'I have read and agree to ',
  'login.TermOfService': 'Terms of service',
  'login.and': ' and ',
  'login.PrivacyPolicy': 'Privacy policy',
  'login.OpenService': "The terms of service can't be opened here",
  'login.OpenPrivacyPolicy': "The privacy policy can't be opened here",
  'login.AgreeTOS': 'Agree to the terms of service and privacy policy first',
  'login.loginSuccess': 'Signed in',
  'login.loginError': 'Sign-in failed. Check mobile number, password and network',
} satisfies Record<keyof typeof zh, string>
