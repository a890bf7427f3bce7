/*
 * Gives two English texts, for the messages and for writing a new notice.
 */
import type zh from '../zh-Hans/messageuser'

export default {
  'messageuser.System-Notification': 'Messages',
  'messageuser.release': 'New notice',
} satisfies Record<keyof typeof zh, string>
