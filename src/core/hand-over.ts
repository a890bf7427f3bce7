/**
 * Values that one page leaves in storage for another, which may live in another web view. All such keys stand
 * here. The one who opens a page for a result forgets the old one first; the one who reads takes it away, or uses it
 * as long as its page is open.
 */
import { onBeforeUnmount } from 'vue'
import { onPageUnload } from '@/screen/page'
import { getStored, removeStored, setStored } from '@/screen/storage'
import type { Id } from './ids'

interface Selection<Entry> {
  /** The number that the opener gave, to know for which of its fields the result is. */
  type: number
  list: Entry[]
}

interface Transport {
  wuliu?: 1 | 2
  flow_type?: '1'
  status?: 1
  send_name?: string
  send_mobile?: string
  send_address?: string
  door_time?: string
  address?: { wuliu_company?: Id; wuliu_sn?: string }
}

/** A period of a shift, as the back end stores it. */
interface TimeRange {
  type: number | string
  begin: string
  end: string
  start_is_next_day?: boolean
  end_is_next_day?: boolean
  isNextDay?: boolean
}

/** A shift from the catalogue, or times that belong to none: their id is empty. */
export interface HandedShift {
  id: Id
  name: string
  time?: string
  duration?: string
  timeText?: string
  time_range_vo_list?: TimeRange[] | null
  /** Other names of the same. */
  time_range?: TimeRange[] | null
  list?: TimeRange[] | null
}

/** A place as the map knows it. */
interface Place {
  name: string
  address: string
  lng: Id
  lat: Id
  province: string
  city: string
  area: string
  province_id: Id
  city_id: Id
  area_id: Id
}

export interface OfficeWifi {
  ssid: string
  bssid: string
  /** 1 where the access point itself has to be the same. */
  strict_mode: 0 | 1
}

interface ClockTimes {
  start_time?: string
  end_time?: string
}

/** How the readers of a notice were chosen. */
export enum ReadersBy {
  Staff = 1,
  Position,
}

export interface HandOver {
  // The personnel picker: what it begins with, and what was chosen.
  selectPersonnelConfig: Record<string, unknown>
  selectPersonnelInit: { depList?: { id: number; name: string }[]; staffList?: { id: number; realname: string }[] }
  checkList: Selection<number | { staff_id: number }>
  checkListName: Selection<string>
  // Approvers that an application has already.
  chosenApprovers: { staff_id: number }[]
  checkListFull: { type: number; dep_id: number[]; dep_names: string[]; staff_id: number[]; staff_names: string[] }

  // The style form, for the process table editor: all that it holds, and the chosen sizes.
  FormData: object
  choseSizeList: { name: string }[]
  // The colours that the style has, for the page to choose them.
  modelColor: { name: string }[]
  // A process table's rows, and the one to choose garment parts for.
  alltWork: { no: number; name: string }[]
  currentWork: { no: number }
  // A fixed-process record, for the page that edits it.
  data: { id: number; staff_id: number; style?: { id: number; name: string } | null }
  // A style was saved: its list loads anew.
  model_list_refresh_after_save: '1'
  // A ticket's quantity was changed: the list of its order's tickets loads anew.
  ticket_quantity_changed: '1'
  // Tickets were marked as finished, or no longer: the list of orders shows how far they are.
  tickets_marked: '1'
  // An outgoing order was changed: the first list of such orders that shows loads anew.
  outgoing_list_patch_id: string
  // Tickets are scanned for orders to accept, on pages that take the signal above for themselves.
  receive_page_need_refresh: '1'
  // The workshop whose orders are settled, for the page that does it.
  settle_selected_company: { id: number | string; name: string }
  // The sender whose orders a workshop looks at.
  receive_settle_selected_company: { id: number | string; name: string }
  // Orders chosen to be settled together, with what was typed for them; and that they have been.
  bath_settle_selected_orders: { id: Id }[]
  bath_settle_list_need_refresh: '1'
  // By the order's id, the last payment for it: its lists may come back with that, and its answer may never have come.
  outgoing_last_payments: Record<Id, { amt: number; settled_amt: unknown; isPaid?: boolean }>
  // A new customer was saved: the registered company that it is, for the order to be sent there. Any other has none.
  selectData: { id: Id; name: string }
  // How a shipment travels: 1 is fetched at the door, 2 goes by courier. A courier chosen on the page for it is empty.
  address: Transport
  // The numbers and the names of the processes to send out, as chosen on a page of their own.
  recordList: Id[]
  recordListName: string[]
  // Work was reported on a bundle: the page of its ticket shows what is left.
  work_reported: '1'
  // What moves money, goods or hours and is being sent, or got lost just now: since when, and from which page.
  work_under_way: { works: string[]; page: string; since: number }[]
  // Who has clocked on this phone last, and when: a further tap soon after is only to be sure.
  last_punch: { staff_id: Id; at: number }
  // The dashboard's company, by which the wage list asks for its sums. It stays until somebody else signs in.
  companyId: Id

  // The parts of an attendance group while it is being edited, each for the page that edits it. What isn't set is missing.
  attendanceGroupTimeSetting: {
    /** In the order of choosing, 1 to 7. */
    selectDay: number[]
    selectedShifts: HandedShift[]
    flows: {
      week: number[]
      time_range: { banci_id?: Id; name?: string; timeText?: string; list?: TimeRange[] }[]
    }
  }
  attendanceGroupRestDaySetting: { syncHoliday?: 0 | 1 | boolean; day_off_rule?: unknown }
  checkinLocationSetting: { enableLocation: boolean; location: (Place & { range: number; id?: number }) | null }
  checkinWifiSetting: {
    enableWifi: boolean
    enablePc: boolean
    wifiList: OfficeWifi[]
    strictModeEnabled?: boolean
  }
  checkinMachineSetting: { enableMachine: true }
  // The editor whose group that is.
  attendance_group_editor: string
  // The shifts whose times are to be edited, and shifts that were chosen or edited. None at all is no answer.
  editWorkTimeDraft: { list: HandedShift[] }
  acceptDataFromOpenedPage: { list: HandedShift[] }
  // The network that the phone is connected to.
  selectedOfficeWifi: { ssid: string; bssid: string; connected: true }
  // The clock-in times of an older attendance rule.
  clockTime: { week: number[]; clock_time: ClockTimes[]; over_time: ClockTimes[]; sleep_time: ClockTimes[] }
  // When an attendance rule was saved: a list that has opened meanwhile loads anew.
  attendance_rule_saved: number
  // A place on the map, and how many metres around it one may clock in.
  selectedLocation: Place
  'punch-in-range': number
  // An earlier talk with the assistant, to be read. It stays until the next one is opened.
  ai_history_dialogue_detail: { ask: string; reply: string; tokens?: Id; id?: Id; index: number }
  // A notice that was written and isn't published yet. Who can see it: people or a position, whichever was chosen last.
  inform: { msg_img: ({ url: string } | string)[]; type: 1; content: string; title: string }
  infoUser: { checkBoxValue: Id[]; checkBoxName: string[] }
  branch: { id: Id | null; radiovalue: string | null }
  formStatus: ReadersBy
  // What was to be set for the chosen people is set, or on its way: the page where they were ticked unticks them.
  chosen_people_saved: '1'
  // Shifts were planned for many people at once: the schedule shows that month.
  shiftPlanBatchRefresh: { year: number; month: number }
}

type Key = keyof HandOver
type News =
  | 'attendance_rule_saved'
  | 'bath_settle_list_need_refresh'
  | 'model_list_refresh_after_save'
  | 'ticket_quantity_changed'

export function handOver<K extends Key>(key: K, value: HandOver[K]) {
  setStored(key, value)
}

/**
 * For work that ends when its page may be left or covered already: tells it also to whoever listens by `onNews`, in this
 * web view or in another.
 */
export function tellNews<K extends News>(key: K, value: HandOver[K]) {
  handOver(key, value)
  // Browsers tell only other documents.
  dispatchEvent(new StorageEvent('storage', { key }))
}

export function onNews(key: News, listener: () => unknown) {
  const hear = (event: StorageEvent) => event.key === key && listener()
  addEventListener('storage', hear)
  onBeforeUnmount(() => removeEventListener('storage', hear))
}

/** The value, once: the next reader finds nothing. */
export function takeHandOver<K extends Key>(key: K): HandOver[K] | undefined {
  const value = getStored<HandOver[K]>(key)
  removeStored(key)
  return value
}

/** What the opener left for this page. It stays until the page is closed, which may be loaded anew before. */
export function useHandOver<K extends Key>(key: K): HandOver[K] | undefined {
  onPageUnload(() => removeStored(key))
  return getStored<HandOver[K]>(key)
}

/** The value, which stays until the next one. */
export function readHandOver<K extends Key>(key: K): HandOver[K] | undefined {
  return getStored<HandOver[K]>(key)
}

export function forgetHandOver(...keys: Key[]) {
  keys.forEach(removeStored)
}
