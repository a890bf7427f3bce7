/**
 * Gives the Chinese texts for reviewing new staff, with a notice for requests that have already
 * been dealt with.
 */
export default {
  'onboarding.Onboarding-review': '入职审核',
  'onboarding.agree': '同意',
  'onboarding.refuse': '拒绝',
  'onboarding.decided': '这个申请已经处理过了',
  'onboarding.Please-enter-the-role': '搜索岗位',
  'onboarding.No-department': '暂无岗位',
  'onboarding.No-data': '暂无数据',
} as const
