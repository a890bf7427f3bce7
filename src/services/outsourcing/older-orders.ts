/** Orders and shipments as companies kept them before: an order with its bundles, checked, shipped and paid as a whole. */
import type { Work } from '@/core/action'
import { addition } from '@/core/addition'
import type { HandOver } from '@/core/hand-over'
import { get, inDoubt, post, type Answer } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { perPage } from '@/core/per-page'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import type { ImageList } from '@/services/files'
import type { ShipmentType } from './codes'

export interface OlderBundle {
  id: number
  gongfei_no: string
  bundle_num: number | string
  color: string
  dimension: string
  /** Pieces, perhaps as they were typed. */
  num: number | string
  /** Number of the lay. */
  beds?: string
}

interface Person {
  realname: string
}

export interface OlderOrder {
  id: number
  /** The workshop. */
  out?: { name: string } | null
  style?: { name: string; style_no?: string; style_img?: ImageList } | null
  orders?: { desk_no: string } | null
  num: number
  price: number
  /** What is taken off the price. */
  kou_price?: number | null
  check_time?: string
  staff?: Person | null
  /** When it was settled, and by whom. */
  update_time?: string
  check?: Person | null
  /** Its shipment that waits to be confirmed. */
  flow_id?: Id | null
  records?: OlderBundle[]
}

/** How a shipment travels. */
export interface ShipmentWay {
  /** 1 is fetched at the door; anything else goes by courier. */
  wuliu?: number
  send_name?: string
  send_mobile?: string
  send_address?: string
  door_time?: string
  /** 1 is 顺丰, any other 极兔. */
  wuliu_company?: Id
  wuliu_sn?: string
}

export interface Shipment extends ShipmentWay {
  id: number
  outgoing_id: Id
  flow_type?: ShipmentType
  status: string
  records?: OlderBundle[]
  remark?: string
  staff?: Person | null
  create_time: string
}

export async function getOlderOrder(id: Id) {
  return (await get<OlderOrder>('garment/outgoing/orders/get', { id })).data
}

/** Confirms that the quantities of an order are right. */
export const orderCheck = ({ id, check_time }: OlderOrder): Work => ({
  about: `check ${id}`,
  send: () => post('garment/outgoing/orders/check', { id }),
  arrived: async () => (await getOlderOrder(id)).check_time !== check_time,
})

/** How an order can be paid. */
export interface PayType {
  id: Id
  name: string
}

/** What a payment begins with. The types may have been stored in either language. */
export function usualPayType(types: PayType[]): PayType {
  const isWeChat = ({ name }: PayType) => ['微信', 'WeChat'].includes(name)
  return types.find(isWeChat) ?? types.find(({ id }) => sameId(id, 1)) ?? { id: '1', name: '微信' }
}

export interface OlderPayment {
  pay_type: Id
  settle_remark?: string
  /** Pictures that prove it. */
  pingzhen?: ImageList
}

/** The last payment that was sent, and when its order had been settled before. */
const lastTry = perPage((): { sent?: string; settledBefore?: string } => ({}))

/** Pays for an order as a whole. Where that was just done by a colleague, or in another way, the user decides. */
export function olderPayment({ id, update_time }: OlderOrder, payment: OlderPayment): Work {
  const wish = JSON.stringify([id, payment])
  const last = lastTry()
  const readSettled = async () => (await getOlderOrder(id)).update_time

  async function look(isSure: boolean) {
    last.sent = undefined
    const now = await readSettled()
    if (!isSure && now !== undefined && now !== update_time) {
      throw inDoubt(t('outgoing.settled-meanwhile'))
    }
    last.settledBefore = now
  }
  function pay() {
    last.sent = wish
    return post('garment/outgoing/orders/settle', { ...payment, id })
  }
  return {
    about: 'payment',
    send: sendingOnce([`pay older order ${id}`], pay, look),
    async arrived() {
      // Without an answer to the first question nothing was sent.
      if (!last.sent) return false
      const now = await readSettled()
      // Nobody knows where the answer leaves out when it was settled.
      if (now === undefined) return undefined
      // Of a payment in another way that has arrived, the question before sending tells.
      return now !== last.settledBefore && last.sent === wish
    },
  }
}

/** What a shipment takes of the way that was chosen for it: nothing where neither a pickup nor a courier was. */
export function wayOf({ wuliu, door_time, address, ...choice }: HandOver['address']): ShipmentWay | undefined {
  const { send_name, send_mobile, send_address } = choice
  const way = { wuliu, send_name, send_mobile, send_address }
  if (wuliu === 1) return { ...way, door_time }
  if (wuliu === 2) return { ...way, wuliu_company: address?.wuliu_company, wuliu_sn: address?.wuliu_sn }
}

const shipmentsPage = listAt<Shipment>('garment/outgoing/flow/page')

/** All shipments of an order, the latest first. */
export async function listShipments(outgoing_id: Id, isQuiet?: boolean) {
  return (await findRows(shipmentsPage, { pageSize: 9999, pageNo: 1, outgoing_id }, isQuiet)).rows
}

export async function getShipment(id: Id) {
  return (await get<Shipment>('garment/outgoing/flow/get', { id })).data
}

type ShipmentDraft = Omit<Shipment, 'id' | 'create_time'>

const bundleIds = ({ records }: Pick<Shipment, 'records'>) => (records ?? []).map(({ id }) => id).join()

/** Ships bundles, each choice of them once. */
export function bundleShipment(shipment: ShipmentDraft) {
  const bundles = bundleIds(shipment)
  return addition({
    about: `shipment of ${shipment.outgoing_id}`,
    wish: shipment,
    send: () => post('garment/outgoing/flow/create', shipment),
    latest: () => listShipments(shipment.outgoing_id, true),
    isSent: (added) => bundleIds(added) === bundles,
    earlier: t('outgoing.earlier-shipment'),
  })
}

/** Confirms the shipment that an order waits for. No page offers it yet. */
export function confirmShipment({ flow_id }: OlderOrder): Promise<Answer<unknown>> {
  return post('garment/outgoing/flow/confirm', { id: flow_id })
}

/** Pieces count as whole ones. */
export function wholePieces<Bundle extends OlderBundle>(bundles: Bundle[]) {
  return bundles.map((bundle) => ({ ...bundle, num: parseInt(String(bundle.num)) || 0 }))
}
