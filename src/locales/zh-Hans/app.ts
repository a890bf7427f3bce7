/**
 * Gives the Chinese texts for loading, failures, pages that aren't open yet and labels; several of
 * them tell the user what to do next.
 */
export default {
  'app.back': '返回',
  'app.try-again': '重试',
  'app.load-more': '点击加载更多',
  'app.load-failed': '加载失败，点击重试',
  'app.page-failed': '页面没有加载成功，请检查网络',
  'app.request-failed': '没有成功，请检查网络后重试',
  'app.unknown-page': '这个页面还没有开放',
  'app.identity-check': '为了账号安全，请先在手机应用中完成身份验证',
  'app.labels-failed': '标签没有生成成功',
  'app.printer-unfit': '这种打印机还不能打印样衣标签',
  'app.too-many-bundles': '扎数太多，不能逐扎编号',
} as const
