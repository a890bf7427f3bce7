/*
 * Gives the English texts for assigning a fixed process to staff or to positions.
 */
import type zh from '../zh-Hans/fixedProcess'

/**
 * {name} in 'nobody-found' stands for the name searched for, and the text goes on to say that the
 * whole staff is listed below. The Chinese text needs the same placeholder.
 */
export default {
  'fixedProcess.Fixed-employees/positions': 'Staff or positions',
  'fixedProcess.operation': 'Actions',
  'fixedProcess.bind': 'Assign',
  'fixedProcess.finish': 'Finish',

  'fixedProcess.position': 'Positions',
  'fixedProcess.staff': 'Staff',
  'fixedProcess.pname': 'Search by name',
  'fixedProcess.nobody-found': 'Nobody found for "{name}". Below are all staff',
  'fixedProcess.Job-Title': 'Position',
  'fixedProcess.cancel': 'Cancel',
  'fixedProcess.confirm': 'Confirm',
} satisfies Record<keyof typeof zh, string>
