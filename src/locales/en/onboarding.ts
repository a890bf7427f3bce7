/*
 * Gives the English texts for approving or rejecting requests to join, including the case that
 * somebody else was quicker.
 */
import type zh from '../zh-Hans/onboarding'

export default {
  'onboarding.Onboarding-review': 'Requests to join',
  'onboarding.agree': 'Approve',
  'onboarding.refuse': 'Reject',
  'onboarding.decided': 'Somebody has already answered this request',
  'onboarding.Please-enter-the-role': 'Search positions',
  'onboarding.No-department': 'No positions',
  'onboarding.No-data': 'Nothing here yet',
} satisfies Record<keyof typeof zh, string>
