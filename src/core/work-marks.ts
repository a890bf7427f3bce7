/** What pages of this phone are sending, or lost the answer to just now. It stands alone: the document's head reads it. */
import { getStored } from '@/screen/storage'
import type { HandOver } from './hand-over'

/** Until then the first request may still be under way. */
const MAY_BE_UNDER_WAY = 60_000

export type WorkMark = HandOver['work_under_way'][number]

export const workMarks = () =>
  (getStored<WorkMark[]>('work_under_way') ?? [])
    // The phone's clock may have been put back.
    .filter(({ since }) => Math.abs(Date.now() - since) < MAY_BE_UNDER_WAY)
