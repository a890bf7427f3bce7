/** Orders and shipments as companies kept them before: an order with its bundles, checked, shipped and paid as a whole. */
import { act, IN_DOUBT } from '@/core/action'
import type { HandOver } from '@/core/hand-over'
import { ApiFailure, get, post, type Answer, type Rows } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { t } from '@/core/translation'
import type { ImageList } from '@/services/files'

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

export enum ShipmentType {
  /** Finished goods, back to the sender. */
  Finished = '2',
  ToRework = '3',
  Reworked = '4',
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
export function checkOrder({ id, check_time }: OlderOrder) {
  return act(() => post('garment/outgoing/orders/check', { id }), {
    back: { delay: 1000 },
    arrived: async () => (await getOlderOrder(id)).check_time !== check_time,
  })
}

export interface OlderPayment {
  pay_type: Id
  settle_remark?: string
  /** Pictures that prove it. */
  pingzhen?: ImageList
}

/** Pays for an order as a whole. Where a colleague has just done that, the user decides. */
export function settleOlderOrder({ id, update_time }: OlderOrder, payment: OlderPayment) {
  const isSettledSince = async () => (await getOlderOrder(id)).update_time !== update_time
  async function send(isSure: boolean) {
    if (!isSure && (await isSettledSince())) {
      throw new ApiFailure({ code: IN_DOUBT, msg: t('outgoing.settled-meanwhile') })
    }
    return post('garment/outgoing/orders/settle', { ...payment, id })
  }
  return act(send, { back: { delay: 1000 }, arrived: isSettledSince })
}

/** What a shipment takes of the way that was chosen for it: nothing where neither a pickup nor a courier was. */
export function wayOf({ wuliu, door_time, address, ...choice }: HandOver['address']): ShipmentWay | undefined {
  const { send_name, send_mobile, send_address } = choice
  const way = { wuliu, send_name, send_mobile, send_address }
  if (wuliu === 1) return { ...way, door_time }
  if (wuliu === 2) return { ...way, wuliu_company: address?.wuliu_company, wuliu_sn: address?.wuliu_sn }
}

/** All shipments of an order, the latest first. */
export async function listShipments(outgoing_id: Id) {
  const { data } = await post<Rows<Shipment>>('garment/outgoing/flow/page', { pageSize: 9999, pageNo: 1, outgoing_id })
  return data.rows ?? []
}

export async function getShipment(id: Id) {
  return (await get<Shipment>('garment/outgoing/flow/get', { id })).data
}

export function ship(shipment: Omit<Shipment, 'id' | 'create_time'>) {
  const { outgoing_id, records = [] } = shipment
  /** The shipments that were there before this one. */
  let before: Shipment[] | undefined
  const holds = ({ records: others }: Shipment) =>
    (others?.length ?? 0) === records.length && records.every(({ id }, at) => sameId(id, others![at]!.id))

  async function send() {
    before = await listShipments(outgoing_id)
    return post('garment/outgoing/flow/create', shipment)
  }
  async function arrived() {
    const known = before
    if (!known) return false
    const added = (await listShipments(outgoing_id)).filter(({ id }) => !known.some((one) => sameId(one.id, id)))
    return added.some(holds)
  }
  return act(send, { back: { delay: 1000 }, arrived })
}

/** Confirms the shipment that an order waits for. */
export function confirmShipment({ flow_id }: OlderOrder): Promise<Answer<unknown>> {
  return post('garment/outgoing/flow/confirm', { id: flow_id })
}

/** Pieces count as whole ones. */
export function wholePieces<Bundle extends OlderBundle>(bundles: Bundle[]) {
  return bundles.map((bundle) => ({ ...bundle, num: parseInt(String(bundle.num)) || 0 }))
}
