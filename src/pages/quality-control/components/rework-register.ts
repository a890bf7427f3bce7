import { act } from '@/core/action'
import { nothingIfRefused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { firstRows } from '@/core/list-query'
import { findRows } from '@/core/paged-list'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { withLoading } from '@/screen'
import { createRework, reworksPage, type Rework, type ReworkDraft } from '@/services/quality/reworks'

/**
 * Registers faulty pieces of one process of a bundle. The records that it has from before are read while the inspector
 * fills in the form: after a lost answer, a new one among them tells that the work is done, and which label to print.
 */
export function useReworkRegister({ gongfei_id, step_no }: Pick<ReworkDraft, 'gongfei_id' | 'step_no'>) {
  async function list() {
    const filter = { gongfei_id, step_no }
    const { rows } = await findRows(reworksPage, { ...firstRows(), pageSize: 100, filter }, true)
    return rows.filter((row) => sameId(row.gongfei_id, gongfei_id) && sameId(row.step_no, step_no))
  }
  /** Nothing while nobody knows. */
  let known: Id[] | undefined
  let sent: ReworkDraft | undefined
  const ready = list().then(
    (rows) => void (known = rows.map(({ id }) => id)),
    () => {},
  )

  /** Gives nothing where a record like this one may be an older one, or for an inspector who may not see them. */
  async function findSent() {
    const found = (await list().catch(nothingIfRefused))?.filter((row) => isLike(row, sent!))
    if (!found) return undefined
    if (!known) return found.length ? undefined : []
    return found.filter(({ id }) => !known!.includes(id))
  }

  /** Resolves to the new record, of which the id may be unknown; to nothing when there is none. */
  return async function register(draft: ReworkDraft): Promise<{ id?: Id } | undefined> {
    await withLoading(ready)
    let id: Id | undefined
    const send = sendingOnce([`rework ${gongfei_id} ${step_no}`], async () => {
      sent = draft
      const answer = await createRework(draft)
      id = answer.data?.id
      return answer
    })
    async function arrived() {
      const found = await findSent()
      if (!found?.length) return found && false
      if (isLike(sent!, draft)) return ((id = found[0]!.id), true)
      known?.push(found[0]!.id)
      return t('quality.registered-before')
    }
    if (!(await act({ about: 'rework', send, arrived }))) return
    id ??= (await findSent().catch(() => undefined))?.[0]?.id
    if (id !== undefined) known?.push(id)
    return { id }
  }
}

type Told = Pick<Rework, 'rework_num' | 'remark' | 'status'>

function isLike(one: Told, other: Told) {
  const textOf = ({ rework_num, remark, status }: Told) => [Number(rework_num), remark, status].join()
  return textOf(one) === textOf(other)
}
