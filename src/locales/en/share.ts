/*
 * Gives the English texts for sharing a cutting order by link, with a password and a last valid
 * day, and for managing the links.
 */
import type zh from '../zh-Hans/share'

/**
 * The default title has a space between {styleName} and {styleNoPart}, which the Chinese one
 * lacks: 'Polo' and 'A12' end it with 'Polo A12'.
 */
export default {
  'share.share': 'Share',
  'share.share-title': 'Title',
  'share.enter-share-title': 'Enter a title',
  'share.default-share-title': '{company} cutting order, lay {deskNo}: {styleName} {styleNoPart}',
  'share.enable-password': 'Password needed',
  'share.enter-password': 'Enter a password',
  'share.expire-time': 'Valid until',
  'share.select-expire-time': 'Select the last valid day',
  'share.share-success': 'Shared',
  'share.link-copied': 'Link copied. Paste it to send it',
  'share.copy-link': 'Copy this link',

  'share.share-management': 'Shared links',
  'share.share-tag': 'Type',
  'share.create-time': 'Created',
  'share.confirm-delete': 'Delete this link? It will stop working',
  'share.delete-success': 'Deleted',
} satisfies Record<keyof typeof zh, string>
