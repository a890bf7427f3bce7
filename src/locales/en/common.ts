/*
 * Gives the general English words: buttons, prompts, the choice of dates and times, and the
 * entries about the company, feedback and the account.
 */
import type zh from '../zh-Hans/common'

/**
 * The prompts 'Enter ' and 'Select ' end in a space because a name is joined straight on: 'Enter '
 * and 'Name' make 'Enter Name'. The units of year, month and day are empty but keep their keys for
 * the type check. 'the-bedsheets-notprocess' has no prefix of its module, so no other module may
 * use that key: all of them end up in one object, where the later one would replace it.
 */
export default {
  'common.confirm': 'Confirm',
  'common.cancel': 'Cancel',
  'common.yes': 'Yes',
  'common.no': 'No',
  'common.submit': 'Submit',
  'common.search': 'Search',
  'common.delete': 'Delete',
  'common.revoke': 'Withdraw',
  'common.no-data': 'Nothing here yet',

  'common.please-enter': 'Enter ',
  'common.please-select': 'Select ',
  'common.select': 'Select ',

  'common.time-filter': 'Select time',
  'common.begin-time': 'Start',
  'common.end-time': 'End',
  'common.begin-date': 'Start date',
  'common.end-date': 'End date',
  'common.today': 'Today',
  'common.yestoday': 'Yesterday',
  'common.this-month': 'This month',
  'common.last-month': 'Last month',
  // The wheels read 2025 01 02: their order says enough
  'common.n-year': '',
  'common.n-month': '',
  'common.n-day': '',
  'common.n-hour': 'h',
  'common.n-minute': 'm',
  'common.n-second': 's',
  'common.prompt-begin-time-greater-than-end-time': "The start can't be later than the end",
  'common.select-city': 'Select city',

  'common.landscape-mode': 'Landscape view',
  'the-bedsheets-notprocess': "This cutting order isn't in progress, so it can't be locked or completed",

  'common.about_us': 'About us',
  'common.company_info': 'Company details',
  'common.business_cooperation': 'Business enquiries',
  'common.feedback': 'Feedback',
  'common.contact_us': 'Contact us',
  'common.invite_get_rewards': 'Invite and earn',
  'common.upload-success': 'Feedback sent. Thank you',
  'common.picture-on-its-way': 'A picture may still be uploading. Submit without it?',

  'common.account-closure': 'Close account',
  'common.modal-title-1': 'Notice',
  'common.placeholder-entry': 'Enter the code sent to ',
} satisfies Record<keyof typeof zh, string>
