/**
 * Gives the Chinese texts for sharing a cutting order and managing the links. In the default
 * title, lay 3 reads '第3床', and {styleNoPart} follows {styleName} directly, so a gap between them
 * has to come with the value.
 */
export default {
  'share.share': '分享',
  'share.share-title': '标题',
  'share.enter-share-title': '请输入标题',
  'share.default-share-title': '{company}裁床单 第{deskNo}床 {styleName}{styleNoPart}',
  'share.enable-password': '访问密码',
  'share.enter-password': '请输入访问密码',
  'share.expire-time': '有效期至',
  'share.select-expire-time': '请选择有效期',
  'share.share-success': '分享成功',
  'share.link-copied': '链接已复制，粘贴即可发送',
  'share.copy-link': '请复制链接',

  'share.share-management': '分享管理',
  'share.share-tag': '类型',
  'share.create-time': '创建时间',
  'share.confirm-delete': '确定删除这个分享链接吗？删除后链接将失效',
  'share.delete-success': '删除成功',
} as const
