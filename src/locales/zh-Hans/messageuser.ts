/**
 * Gives two Chinese texts, for the messages and for sending a notice.
 */
export default {
  'messageuser.System-Notification': '消息通知',
  'messageuser.release': '发通知',
} as const
