import type zh from '../zh-Hans/finishnum'

export default {
  'finishnum.summary': 'Finished by style',
  'finishnum.unfinished': 'Unfinished',
} satisfies Record<keyof typeof zh, string>
