/*
 * Gives the English texts for cancelling reported piece work, one record at a time or several
 * together.
 */
import type zh from '../zh-Hans/accounting'

/**
 * A key has to be spelled exactly as in the Chinese file, 'cancle-account' included: renaming it
 * on one side alone fails the type check. The two 'to-continue' texts differ because one speaks of
 * a single record and the other of all that are selected.
 */
export default {
  'accounting.cancle-account': 'Cancel piece work',
  'accounting.search-text': 'Ticket, style or staff',
  'accounting.Batch-cancellation': 'Batch cancel',
  'accounting.name': 'Name',
  'accounting.encoding': 'Style no.',
  'accounting.fullname': 'Staff',
  'accounting.No-data': 'No piece-work records',
  'accounting.Delete-scanned-records': 'Delete this record?',
  'accounting.to-continue': 'It will no longer count towards wages',
  'accounting.prompt': 'Notice',
  'accounting.operation-success': 'Done',

  'accounting.Batch-cancellation-of-accounting': 'Batch cancel piece work',
  'accounting.search-text1': 'Ticket or style',
  'accounting.Select-All': 'Select all',
  'accounting.submit': 'Submit',
  'accounting.first-select': 'Select a record first',
  'accounting.to-continue1': 'The selected records will no longer count towards wages. Continue?',
} satisfies Record<keyof typeof zh, string>
