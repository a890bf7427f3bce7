/*
 * Gives one English notice, which quotes the payout history by the same Chinese words as the
 * Chinese notice.
 */
import type zh from '../zh-Hans/referral'

export default {
  'referral.earlier-payee': 'Already requested, with the payee entered before. Check it in “提现历史”',
} satisfies Record<keyof typeof zh, string>
