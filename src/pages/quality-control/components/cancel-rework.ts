import { act } from '@/core/action'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import { confirm } from '@/screen'
import { reworkMove } from '@/services/quality/reworks'

/** Asks first; the question stays until the record is cancelled. */
export const cancelRework = (id: Id, question: string) =>
  confirm(question, {
    title: t('salary.prompt'),
    confirmText: t('common.confirm'),
    work: () => act(reworkMove(id, 'cancel')),
  })
