import type zh from '../zh-Hans/changenum'

export default {
  'changenum.pselectbed': 'Select a lay first',
  'changenum.not-find': 'Ticket not found',
  // Lists read "12 > Polo shirt" and "5" under heads that say lay and bundle
  'changenum.chuang': '',
  'changenum.zha': '',
} satisfies Record<keyof typeof zh, string>
