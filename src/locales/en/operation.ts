/*
 * Gives the English texts of the operation log: its search, its filters and the names of an
 * entry's details.
 */
import type zh from '../zh-Hans/operation'

export default {
  'operation.navBar': 'Operation log',
  'operation.search': 'Search the log',
  'operation.sevenday': '7 days',
  'operation.type': 'Type',
  'operation.all': 'All',
  'operation.time': 'Time',
  'operation.crop-no': 'Cutting no.',
  'operation.gf-no': 'Ticket',
  'operation.content': 'Details',
} satisfies Record<keyof typeof zh, string>
