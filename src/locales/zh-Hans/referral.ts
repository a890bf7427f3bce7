/**
 * Gives one Chinese notice, for a payout already requested with the earlier payee.
 */
export default {
  'referral.earlier-payee': '佣金已经提交提现，用的是上次填写的收款信息，请到“提现历史”核对',
} as const
