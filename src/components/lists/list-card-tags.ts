/** The tags of an order's state and origin. Codes come as numbers or as digit texts. */
import type { PlainKey } from '@/core/translation'

interface Tag {
  text: PlainKey
  look?: string
  /** Stands in the tag's place. */
  picture?: string
}

const STATUS: Record<string, Tag> = {
  1: { text: 'producemng.In-progress' },
  2: { text: 'producemng.sync-order', picture: '/static/image/production/clock.png' },
  3: { text: 'quality.Canceled', look: 'cancelled' },
}
const COMPLETE: Tag = { text: 'schedule.complete' }

const ORIGIN: Record<string, Tag> = {
  0: { text: 'producemng.Self-produced-order' },
  1: { text: 'producemng.Outbound-orders', look: 'sent-out' },
  2: { text: 'producemng.External-orders', look: 'received' },
}

export function statusTag(code?: number | string): Tag {
  return STATUS[String(code)] ?? COMPLETE
}

export function originTag(code?: number | string): Tag | undefined {
  return ORIGIN[String(code)]
}
