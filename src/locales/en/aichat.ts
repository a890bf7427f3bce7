/*
 * Gives the English texts of the AI assistant: the chat with its shortcuts, the figures in its
 * answers, the chat history and the list of who used it how often.
 */
import type zh from '../zh-Hans/aichat'

/**
 * The name in {tokens} has to be the same in Chinese, since the language test compares the two;
 * with 350 it reads '350 tokens used'. The units with an empty text must keep their keys, because
 * the type check asks for each key of the Chinese file. A count of 12 then stands as a bare '12'
 * beside 'Tickets', while a quantity still gets its 'pcs'.
 */
export default {
  'aichat.ai_assistant_menu': 'AI assistant',
  'aichat.title': 'AI assistant',
  'aichat.empty-title': 'How can I help?',
  'aichat.empty-desc': 'Ask about output, wages or production progress',
  'aichat.placeholder': 'Ask a question',
  'aichat.send': 'Send',
  'aichat.thinking': 'Thinking…',
  'aichat.request-fail': 'Failed. Try again',
  'aichat.token-cost': '{tokens} tokens used',
  'aichat.ai-disclaimer': 'AI can make mistakes. Check important figures',
  'aichat.scan-gongfei': 'Ticket number',
  'aichat.scan-staff-id': 'Staff ID',
  'aichat.table-empty': 'Nothing here yet',

  'aichat.add-shortcut': 'Add a shortcut',
  'aichat.add-shortcut-placeholder': 'Enter a phrase you often use',
  'aichat.add-shortcut-success': 'Shortcut added',
  'aichat.delete-shortcut-confirm': 'Delete this shortcut?',
  'aichat.delete-shortcut-success': 'Shortcut deleted',

  'aichat.date': 'Date',
  'aichat.report-count': 'Reports',
  'aichat.total-num': 'Total quantity',
  'aichat.total-amount': 'Total amount',
  'aichat.staff-count': 'Staff',
  'aichat.gongfei-count': 'Tickets',
  'aichat.unit-piece': 'pcs',
  // Their labels already say what is counted
  'aichat.unit-pen': '',
  'aichat.unit-person': '',
  'aichat.unit-item': '',
  'aichat.by-staff': 'By staff',
  'aichat.by-style': 'By style',
  'aichat.wage': 'wages',

  'aichat.history-dialogue': 'Chat history',
  'aichat.history-detail': 'Conversation',
  'aichat.question': 'Question',
  'aichat.answer': 'Answer',

  'aichat.use-record-title': 'AI usage',
  'aichat.staff-name': 'Name',
  'aichat.mobile': 'Mobile',
  'aichat.call-count': 'Times used',
} satisfies Record<keyof typeof zh, string>
