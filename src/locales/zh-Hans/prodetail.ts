/**
 * Gives the Chinese texts for production progress; two of its keys share the text '工序进度', which
 * English tells apart.
 */
export default {
  'prodetail.production': '生产进度',
  'prodetail.process': '工序进度',

  'prodetail.table': '工菲',
  'prodetail.process-progress': '工序进度',
  'prodetail.previous-day': '前天',
  'prodetail.qty-progress': '进度',
} as const
