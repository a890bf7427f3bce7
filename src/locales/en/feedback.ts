/*
 * Gives the English texts of the feedback form. The limit of 3 pictures is only told here, as in
 * the Chinese text, and not enforced.
 */
import type zh from '../zh-Hans/feedback'

export default {
  'feedback.type': 'Type of problem',
  'feedback.minor-malfunction': 'Minor fault',
  'feedback.general-fault': 'Fault',
  'feedback.bug': 'Bug',
  'feedback.description': 'Description',
  'feedback.placeholder-description': 'What happened?',
  'feedback.upload-pic-limit-intro': 'Pictures (up to 3)',
} satisfies Record<keyof typeof zh, string>
