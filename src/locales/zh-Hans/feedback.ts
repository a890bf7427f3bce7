/**
 * Gives the Chinese texts of the feedback form: the types of problem, the description and the
 * pictures.
 */
export default {
  'feedback.type': '问题类型',
  'feedback.minor-malfunction': '轻微故障',
  'feedback.general-fault': '一般故障',
  'feedback.bug': '程序错误',
  'feedback.description': '问题描述',
  'feedback.placeholder-description': '请描述遇到的问题',
  'feedback.upload-pic-limit-intro': '上传图片（最多 3 张）',
} as const
