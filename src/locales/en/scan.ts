/*
 * Gives the English texts for reporting work on a ticket: the details of the ticket, the choice of
 * processes and quantity, the reasons for a refusal, and entry by hand.
 */
import type zh from '../zh-Hans/scan'

/**
 * {num} in 'scan.earlier-report' is the number of pieces from an earlier attempt: with 20 it
 * begins 'The 20 pieces reported before have arrived'. The text on the quantity asks for more than
 * its key tells, since 'above 0' rules out negative numbers too.
 */
export default {
  'scan.bar-title': 'Report work',
  'scan.bar-rightText': 'Whole bundle',
  'scan.receiver-gongfei': 'Workshop ticket',

  'scan.dept-name': 'Department',
  'scan.style-name': 'Style',
  'scan.style-no': 'Style no.',
  'scan.size': 'Size',
  'scan.color': 'Colour',
  'scan.bundle-no': 'Bundle',
  'scan.table-no': 'Lay',
  'scan.gongfei-no': 'Ticket',
  'scan.qty': 'Quantity',
  'scan.qty-unit-pcs': 'pcs',
  'scan.outsourcing-company-table-no': "Sender's lay",
  'scan.remember': 'Remember',

  'scan.select-all': 'Select all',
  'scan.view-details': 'Details',
  'scan.confirm': 'Report',
  'scan.constraint-choose-at-least-one-option': 'Select at least one process',
  'scan.constraint-qty-not-equels-zero': 'Enter a quantity above 0',
  'scan.gongfei-finished-warning': 'This bundle is done. Nothing left to report',
  'scan.no-processes-yet': 'No processes yet. Add them to the style, then sync the processes',
  'scan.earlier-report': 'The {num} pieces reported before have arrived. See what is left, then report the rest',

  'scan.manual-entry': 'Enter by hand',
  'scan.manual-entry-placeholder': 'Ticket number',
  'scan.entry': 'Find',
} satisfies Record<keyof typeof zh, string>
