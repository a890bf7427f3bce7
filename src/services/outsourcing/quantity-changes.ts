/**
 * A workshop that got more or fewer pieces than its order says asks the sender for another quantity, bundle by bundle.
 * The sender agrees or refuses, and until then the workshop can withdraw its request. None of this happens twice.
 */
import type { Work } from '@/core/action'
import { addition } from '@/core/addition'
import { nothingIfRefused, post, refused, type Answer } from '@/core/http'
import { sameId } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { t, type TextKey } from '@/core/translation'
import { ChangeStatus } from './codes'
import { tellingLists } from './outgoing-list'
import { successOf, type OutgoingBundle, type Side } from './outgoing-orders'

export const CHANGE_STATUS_NAMES = {
  [ChangeStatus.Waiting]: 'outgoing.change-num-status-0',
  [ChangeStatus.Agreed]: 'outgoing.change-num-status-1',
  [ChangeStatus.Refused]: 'outgoing.change-num-status-2',
  [ChangeStatus.Lapsed]: 'outgoing.change-num-status-3',
  [ChangeStatus.Closed]: 'outgoing.change-num-status-4',
  [ChangeStatus.Withdrawn]: 'outgoing.change-num-status-5',
} as const satisfies Record<ChangeStatus, TextKey>

/** On these records `outgoing` is always the sender, and `receiver` the workshop. */
export interface QuantityChange {
  id: number
  outgoing_gongfei_id: number
  /** The wanted quantity, and the one when the request was made. */
  num: number
  before_num?: number
  approval_status?: ChangeStatus | `${ChangeStatus}`
  remarks?: string
  create_time?: string
  created_staff_realname?: string
  approval_staff_realname?: string
  outgoing_no?: string
  outgoing_style_name?: string
  outgoing_style_no?: string
  outgoing_company_name?: string
  receiver_company_name?: string
  outgoing_desk_no?: string
  outgoing_order_no?: string
  outgoing_bundle_num?: number
  receiver_desk_no?: string
  receiver_order_no?: string
  receiver_bundle_num?: number
  /** How the sender's bundle stands. Only the sender sees it. */
  outgoing_gongfei_num?: number
  outgoing_finish_num?: number
  outgoing_total_outgoing_num?: number
}

const PATH = 'garment/outgoing/changeNumFlow'

export const changesPage = {
  outgoing: listAt<QuantityChange>(`${PATH}/outgoingPageList`),
  receiver: listAt<QuantityChange>(`${PATH}/page`),
}

export const isWaiting = ({ approval_status }: Pick<QuantityChange, 'approval_status'>) =>
  String(approval_status ?? '') === String(ChangeStatus.Waiting)

/** The requests about a bundle, or about all bundles of a lay: there may be hundreds. */
async function findChanges(
  side: Side,
  filter: { outgoing_gongfei_no?: string; outgoing_desk_no?: string },
  isQuiet?: boolean,
) {
  // An empty condition would find nothing.
  const given = Object.entries(filter).filter(([, value]) => value)
  const query = { pageNo: 1, pageSize: 9999, ...Object.fromEntries(given) }
  return rowsIn((await post<Listed<QuantityChange>>(changesPage[side], query, isQuiet)).data)
}

/** Asks for another quantity of a bundle. Whoever asks again means it, so that only a lost answer is looked into. */
export const quantityRequest = ({ id, gongfei_no }: Pick<OutgoingBundle, 'id' | 'gongfei_no'>, num: number) =>
  addition({
    about: `quantity ${id}`,
    wish: num,
    send: async () => successOf(await post(`${PATH}/apply`, { outgoing_gongfei_id: id, num })),
    latest: () => findChanges('receiver', { outgoing_gongfei_no: gongfei_no }, true),
    // Where an answer doesn't say which bundle it is about, it is the one that was asked for.
    isSent: (change) => sameId(change.outgoing_gongfei_id ?? id, id) && Number(change.num) === num,
    earlier: t('outgoing.change-num-earlier', { num }),
  })

interface Ending {
  side: Side
  /** Whether a status is what this leads to. */
  isDone: (status: ChangeStatus) => boolean
  send: () => Promise<Answer<unknown>>
  /** Shows how the requests stand now. */
  reload: () => unknown
}

/** Ends a request that still waits. Somebody else may have ended it since the user saw it. */
function ending({ id, outgoing_desk_no }: QuantityChange, { side, isDone, send, reload }: Ending): Work {
  /** Nothing where the back end doesn't say. */
  async function statusNow(): Promise<ChangeStatus | undefined> {
    const changes = await findChanges(side, { outgoing_desk_no }, true).catch(nothingIfRefused)
    const status = changes?.find((change) => sameId(change.id, id))?.approval_status
    return status === undefined ? undefined : Number(status)
  }
  return {
    about: id,
    async send() {
      if (((await statusNow()) ?? ChangeStatus.Waiting) === ChangeStatus.Waiting) return successOf(await send())
      void reload()
      throw refused(t('outgoing.change-num-decided'))
    },
    async arrived() {
      const status = await statusNow()
      if (status === undefined) return undefined
      if (status === ChangeStatus.Waiting) return false
      if (isDone(status)) return true
      void reload()
      return t('outgoing.change-num-decided')
    },
  }
}

/** The workshop takes its request back. */
export function withdrawal(change: QuantityChange, reload: () => unknown) {
  const { Waiting, Agreed, Refused } = ChangeStatus
  return ending(change, {
    side: 'receiver',
    // Which status this leads to is up to the back end.
    isDone: (status) => ![Waiting, Agreed, Refused].includes(status),
    send: () => post(`${PATH}/cancel`, { id: change.id }),
    reload,
  })
}

export interface Decision {
  approval_status: ChangeStatus.Agreed | ChangeStatus.Refused
  remarks: string
}

/** The sender agrees, and the bundle gets its new quantity on both sides, or refuses. */
export function decision(change: QuantityChange, { approval_status, remarks }: Decision, reload: () => unknown) {
  const { id, outgoing_gongfei_id, num } = change
  const work = ending(change, {
    side: 'outgoing',
    isDone: (status) => status === approval_status,
    send: () => post(`${PATH}/audit`, { id, outgoing_gongfei_id, num, approval_status, remarks }),
    reload,
  })
  // A request doesn't say by its id which order it is about.
  return tellingLists('change_num_audit', work)
}
