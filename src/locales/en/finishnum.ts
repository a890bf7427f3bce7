/*
 * Gives two English texts, for work done and work still to do.
 */
import type zh from '../zh-Hans/finishnum'

export default {
  'finishnum.summary': 'Done by style',
  'finishnum.unfinished': 'To do',
} satisfies Record<keyof typeof zh, string>
