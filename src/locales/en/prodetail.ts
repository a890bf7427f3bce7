/*
 * Gives the English texts for the progress of production, by process and by ticket, with the day
 * before to compare.
 */
import type zh from '../zh-Hans/prodetail'

export default {
  'prodetail.production': 'Production',
  'prodetail.process': 'Processes',

  'prodetail.table': 'Tickets',
  'prodetail.process-progress': 'Process progress',
  'prodetail.previous-day': 'Day before',
  'prodetail.qty-progress': 'Progress',
} satisfies Record<keyof typeof zh, string>
