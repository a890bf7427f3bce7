/*
 * Gives the English names of the fields on a printed ticket, most of them kept to one short word.
 */
import type zh from '../zh-Hans/print'

/**
 * A key is looked up whole: the dot and the slash in 'print.total-B/No' divide nothing.
 */
export default {
  'print.company-name': 'Company',
  'print.style-name': 'Style',
  'print.style-no': 'Ref',
  'print.order-no': 'Cut no.',
  'print.bed-no': 'Lay',
  'print.B/No': 'Bundle',
  'print.color': 'Colour',
  'print.size': 'Size',
  'print.units': 'Qty',
  'print.part': 'Part',
  'print.total-units': 'Total',
  'print.total-B/No': 'Bundles',
  'print.print-date': 'Printed',
} satisfies Record<keyof typeof zh, string>
