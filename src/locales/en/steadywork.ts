/*
 * Gives the English texts for fixed processes: the list with its records, and the steps in which
 * staff, style, process and hours are chosen.
 */
import type zh from '../zh-Hans/steadywork'

/**
 * 'select-employees' and 'Select-personnel' read the same in English but must both stay, as the
 * type check wants each key of the Chinese file. Capitals count in the keys, and they aren't used
 * evenly here, so copy a key rather than type it.
 */
export default {
  'steadywork.Fixed-process': 'Fixed processes',
  'steadywork.Fixed-records': 'Records',
  'steadywork.edit': 'Edit',
  'steadywork.del': 'Delete',
  'steadywork.sure-del': 'Delete this fixed process?',

  'steadywork.select-employees': 'Select staff',
  'steadywork.select-style': 'Select style',
  'steadywork.select-process': 'Select process',
  'steadywork.Choose-a-job-type': 'Select job',
  'steadywork.Select-personnel': 'Select staff',
  'steadywork.set-duration': 'Set hours',
  'steadywork.style-code': 'Style no.',
  'steadywork.Previous-step': 'Back',
  'steadywork.Next-step': 'Next',
  'steadywork.pselect-style': 'Select a style',
  'steadywork.pselect-process': 'Select a process',
  'steadywork.name': 'Name',
  'steadywork.dep': 'Position',
  'steadywork.employee-code': 'Staff number',

  'steadywork.sure-update': 'Save changes',
  'steadywork.update-success': 'Saved',
  'steadywork.update-error': 'Not saved. Try again',
} satisfies Record<keyof typeof zh, string>
