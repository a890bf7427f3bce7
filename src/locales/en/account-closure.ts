/*
 * Gives the English texts for closing an account: the warning, the check by text message and the
 * outcomes. The import is for types only: it ties the keys to those of the Chinese file and is
 * gone after compiling.
 */
import type zh from '../zh-Hans/account-closure'

/**
 * 'text7' and 'text13' end in a space because something is joined straight on: without it, 59
 * seconds left would read 'Wait59'. The numbers in the keys are names and give no order.
 */
export default {
  'account-closure.text1': 'Close this account',
  'account-closure.text2': 'Before you close it',
  'account-closure.text3': "You can't sign in again or see this account's piece work, wages and attendance.",
  'account-closure.text4': 'Settle your wages and save the records you need first.',
  'account-closure.text5': 'Close account',
  'account-closure.text12': "A closed account can't be restored. Continue?",

  'account-closure.text6': "Confirm it's you",
  'account-closure.text8': ' (your phone)',
  'account-closure.text9': 'Enter the code',
  'account-closure.text11': 'Send code',
  // The seconds left follow
  'account-closure.text7': 'Wait ',
  // The server says how it went
  'account-closure.text13': 'Text message: ',
  'account-closure.text14': 'A code was just sent. Wait before asking for another',
  'account-closure.text10': 'Close account',
  'account-closure.text15': 'Account closed',
  'account-closure.should-be-closed': 'The account is probably closed. If you can still sign in, close it again',
} satisfies Record<keyof typeof zh, string>
