/** The scanned ticket. Work that came from outside in several lots has one for each, among which the user changes. */
import { ref, shallowRef, watch } from 'vue'
import type { Id } from '@/core/ids'
import { forgetHandOver, takeHandOver } from '@/core/hand-over'
import { useRecord } from '@/core/record'
import { onPageShow } from '@/screen'
import { getTicket, type ReceivingTicket } from '@/services/orders/tickets'
import { notingWork } from './work-report'

export function useScannedTicket(id: string, staff_id: Id) {
  let wanted: Parameters<typeof getTicket>[0] = { id, staff_id }
  const { record: detail, end, load } = useRecord(() => notingWork(getTicket(wanted)))
  // The ticket stays as it is, unless work was reported on the pages above.
  forgetHandOver('work_reported')
  onPageShow(() => takeHandOver('work_reported') && load())

  const receivers = shallowRef<ReceivingTicket[]>([])
  const selectedReceiver = shallowRef<ReceivingTicket>()
  const isSwitching = ref(false)

  watch(detail, (ticket) => {
    if (wanted.receiver_gongfei_no) return
    const isFirst = !receivers.value.length
    const list = ticket?.receiver_gongfei_list ?? []
    receivers.value = list.length > 1 ? list : []
    selectedReceiver.value = receivers.value.find(({ gongfei_no }) => gongfei_no === ticket!.gongfei_no)
    // What was scanned may be none of the lots. Work is reported on the one that is shown as chosen, or on no lot.
    if (isFirst && !selectedReceiver.value) void changeReceiver(receivers.value[0]?.gongfei_no)
  })

  /** When the other ticket doesn't come, the one before stays, and is selected again. */
  async function changeReceiver(gongfei_no?: Id) {
    const receiver = receivers.value.find((each) => each.gongfei_no === gongfei_no)
    // They are asked for by the number of the ticket that they come from.
    const origin = receivers.value[0]?.origin_gongfei_no
    if (!receiver || !origin || gongfei_no === detail.value?.gongfei_no) return
    const before = [wanted, selectedReceiver.value] as const
    wanted = { id: origin, staff_id, receiver_gongfei_no: receiver.gongfei_no }
    selectedReceiver.value = receiver
    isSwitching.value = true
    if (!(await load())) [wanted, selectedReceiver.value] = before
    isSwitching.value = false
  }

  return { detail, end, load, receivers, selectedReceiver, isSwitching, changeReceiver }
}
