/** The referral programme: who has brought which companies to the service, and what he gets for it. */
import {
  CommissionStatus,
  Deal,
  LeadStatus,
  PayMethod,
  RewardStatus,
  WithdrawalStatus,
} from '../../../../src/services/referral/codes'
import type { CommissionRecord } from '../../../../src/services/referral/commission'
import type { Lead } from '../../../../src/services/referral/leads'
import type { StoredPayee } from '../../../../src/services/referral/payee'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { FACTORY, headOf, type Person } from '../people/people'

/** The factory's head has brought others; everybody else can still hand in leads. */
export const isReseller = (person: Person) => person === headOf(FACTORY.id)

/**
 * One commission row. All rows stand in one table for every withdrawal, and whoever needs the
 * amount of a withdrawal has to gather its commissions by `settle_id` and add them up.
 */
export interface StoredCommission extends CommissionRecord {
  staff_id: number
  /** In yuan. */
  commission: string
  /** The withdrawal that it belongs to. */
  settle_id?: number
}

/**
 * No amount is stored here. `pay_time` is set only on the rows whose status is Paid.
 */
export interface StoredWithdrawal extends StoredPayee {
  id: number
  staff_id: number
  status: WithdrawalStatus
  create_time: string
  pay_time?: string
}

/**
 * The result is a string with exactly two decimals, so convert it with `Number` before calculating
 * further.
 */
export const yuan = (amount: number) => amount.toFixed(2)
/**
 * Commissions are strings, so without `Number` the plus sign would join them instead of adding.
 * Rounding happens once, at the end, and an empty list gives "0.00".
 */
export const sumOf = (records: StoredCommission[]) =>
  yuan(records.reduce((sum, { commission }) => sum + Number(commission), 0))

/**
 * Spread into withdrawals and leads alike, so a change here reaches every row that uses it. The
 * third withdrawal spells out its own payee because its account is shorter.
 */
const BANK_CARD = { account_name: '陈国强', account_type: PayMethod.BankCard, account: '6222 0212 0200 8816 047' }

/** The earliest first. */
export const withdrawals = new Table<StoredWithdrawal>(() => {
  const staff_id = headOf(FACTORY.id)!.id
  // `BROUGHT` refers to these rows by position, 1 to 4. Inserting or reordering rows here would
  // attach commissions to another withdrawal.
  return [
    { ...BANK_CARD, staff_id, status: WithdrawalStatus.Paid, create_time: daysAgo(118.2), pay_time: daysAgo(115.4) },
    {
      ...{ account_name: '陈国强', account_type: PayMethod.Alipay, account: '139****0001' },
      ...{ staff_id, status: WithdrawalStatus.Paid, create_time: daysAgo(61.5), pay_time: daysAgo(59.1) },
    },
    {
      ...{ account_name: '陈国强', account_type: PayMethod.BankCard, account: '6222 0212 0200 8816' },
      ...{ staff_id, status: WithdrawalStatus.WrongPayee, create_time: daysAgo(24.3) },
    },
    { ...BANK_CARD, staff_id, status: WithdrawalStatus.Pending, create_time: daysAgo(3.6) },
  ]
})

/**
 * `as const` keeps each row a pair of text and number, so that the price can be multiplied without
 * a cast.
 */
const PACKAGES = [
  ['标准版 · 30 人 · 1 年', 1980],
  ['专业版 · 80 人 · 1 年', 4680],
  ['旗舰版 · 200 人 · 2 年，含上门培训一次', 15800],
] as const

/** For each withdrawal the companies that it covers; then those of no withdrawal. */
const BROUGHT: [companies: string, status: CommissionStatus, settle_id?: number][] = [
  ['海宁许村金丝家纺厂 诸暨大唐明星袜业 杭州九堡晨光服饰', CommissionStatus.Paid, 1],
  ['湖州织里小树苗童装有限公司 杭州九堡晨光服饰 义乌针织内衣三厂 嘉善天凝雅美制衣', CommissionStatus.Paid, 2],
  ['诸暨大唐明星袜业 平湖新仓羽绒服装厂', CommissionStatus.Claimed, 3],
  ['宁波奉化滕头西服定制中心 湖州织里小树苗童装有限公司 余姚泗门工装厂', CommissionStatus.Claimed, 4],
  ['绍兴安昌古镇旗袍工坊', CommissionStatus.Refused],
  [
    '温州瓯海鹿城永嘉三地联合服装加工专业合作社（永嘉桥头纽扣分社） 台州路桥牛仔水洗厂 海宁许村金丝家纺厂 桐庐横村围巾厂',
    CommissionStatus.Pending,
  ],
]

/**
 * A company's first appearance in `BROUGHT` counts as its first deal and each later one as a
 * renewal, so the order of the rows decides type, rate and amount.
 */
export const commissions = new Table<StoredCommission>(() => {
  const seen = new Set<string>()
  // Names are separated by a single space, so a company name must not contain one. The 6 groups
  // become 17 rows.
  const rows = BROUGHT.flatMap(([names, status, settle_id]) =>
    names.split(' ').map((company_name) => ({ company_name, status, settle_id })),
  )
  return rows.map(({ company_name, status, settle_id }, at): NewRow<StoredCommission> => {
    // Look the name up before adding it, or even the first deal would count as a renewal.
    const type = seen.has(company_name) ? Deal.Renewal : Deal.First
    seen.add(company_name)
    // Stepping by 5 through 3 packages gives the indexes 0, 2, 1 and then repeats, so neighbouring
    // rows differ.
    const [package_desc, price] = PACKAGES[(at * 5) % PACKAGES.length]!
    const share = type === Deal.First ? 20 : 10
    // The first row is a first deal at 1980, so 20% makes "396.00". The fifth is a renewal at
    // 15800, and 10% makes "1580.00". With 17 rows the dates run from 135.1 days ago down to 2.3.
    return {
      ...{ staff_id: headOf(FACTORY.id)!.id, company_name, type, status, settle_id, package_desc },
      commission: yuan((price * share) / 100),
      rule: `${type === Deal.First ? '首次购买' : '续费或扩员'}，按实付金额的 ${share}% 结佣`,
      create_time: daysAgo((rows.length - at) * 8.3 - 6),
      reject_reason: status === CommissionStatus.Refused ? '该公司在 7 天内退款，本单不结佣' : undefined,
    }
  })
})

export type StoredLead = Lead & { staff_id: number }

const { New, InTalks, Won, Lost, Invalid } = LeadStatus

/** Company, contact, phone and remark, the earliest first. */
const LEADS: [words: string, status: LeadStatus, more?: Partial<Lead>][] = [
  ['杭州乔司金典牛仔城|金建明|0571-86231188|', Invalid],
  ['嘉兴平湖三港箱包服饰|顾根兴|13757300218|老板只在下午接电话', Lost],
  [
    '湖州织里小树苗童装有限公司|费月琴|13567200331|做童装，旺季有 120 人计件',
    Won,
    { ...BANK_CARD, reward_pay_status: RewardStatus.Paid, reward_amount: '200.00', reward_pay_time: daysAgo(70.2) },
  ],
  [
    '义乌针织内衣三厂|楼晓东|13605790912|',
    Won,
    {
      ...{ account_name: '陈国强', account_type: PayMethod.WeChat, account: 'chenguoqiang' },
      ...{ reward_pay_status: RewardStatus.WrongPayee, reward_amount: '200.00' },
    },
  ],
  ['桐庐横村围巾厂|申屠芳|13777412090|', Lost],
  [
    '平湖新仓羽绒服装厂|陆水英|13819300745|和我们共用一家洗水厂，介绍人是洗水厂的周厂长',
    Won,
    { ...BANK_CARD, reward_amount: '200.00' },
  ],
  ['绍兴滨海工业区鸿运达国际服饰进出口有限公司第二分厂|安德森||只留了公司座机，要打到总机再转', InTalks, BANK_CARD],
  ['萧山瓜沥镇巧手缝纫工作室|瞿巧手|15958100623|十来个人，想先试用', InTalks],
  ['富阳新登衬衫厂|方雪琴|13968045518|', InTalks, BANK_CARD],
  ['德清新市丝绸围巾厂|姚建芬|13587208834|', New],
  ['临平星桥雨衣厂|丁国庆|13958012277|', New],
]

export const leads = new Table<StoredLead>(() =>
  LEADS.map(([words, status, more], at): NewRow<StoredLead> => {
    // All three bars must be there even when a field is empty: a bar at the end gives an empty
    // remark, and two in a row an empty phone.
    const [company_name, contact, phone, clue_remark] = words.split('|')
    // `more` is spread last so that its reward status replaces Unpaid; leads that bring only a
    // payee stay unpaid. With 11 leads the dates run from 104.3 days ago to 1.3.
    return {
      ...{ staff_id: headOf(FACTORY.id)!.id, company_name, contact, phone, clue_remark, status },
      ...{ create_time: daysAgo((LEADS.length - at) * 10.3 - 9), reward_pay_status: RewardStatus.Unpaid, ...more },
    }
  }),
)
