/*
 * Gives the English texts for reporting several bundles in one go, from the selection to the
 * result.
 */
import type zh from '../zh-Hans/selectPrick'

/**
 * The result takes three values: 4, 1 and 'Bundle 7 not reported' make '4 reported, 1 failed.
 * Bundle 7 not reported'. The placeholders' names count with their capitals and must be the same
 * in Chinese.
 */
export default {
  'selectPrick.title': 'Select bundles',
  'selectPrick.color': 'Colour',
  'selectPrick.size': 'Size',
  'selectPrick.bundle-num': 'Bundle',
  'selectPrick.style': 'Style',
  'selectPrick.style-no': 'Style no.',
  'selectPrick.color-label': 'Colour',
  'selectPrick.quantity': 'Quantity',
  'selectPrick.size-label': 'Size',
  'selectPrick.select-all': 'Select all',
  'selectPrick.confirm': 'Report',

  'selectPrick.please-select-bundle': 'Select at least one bundle',
  'selectPrick.scanning': 'Reporting…',
  'selectPrick.scan-complete': 'Reported',
  'selectPrick.bundle-fail': 'Bundle {bundleNum} not reported',
  'selectPrick.success-fail-msg': '{successCount} reported, {failCount} failed. {failMsg}',
  'selectPrick.first-request-retry': 'The first bundle failed, trying again',
} satisfies Record<keyof typeof zh, string>
