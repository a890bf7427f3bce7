/** What the assistant knows of a company: its answers come from the real figures, each in a form of its own. */
import type { Dayjs } from 'dayjs'
import type { AiReply } from '../../../../src/services/assistant/answers'
import { OrderStatus } from '../../../../src/services/orders/codes'
import type { Text } from '../../answers'
import { groupBy } from '../../query'
import { orders, progressOf, tickets, ticketsOf } from '../orders/orders'
import type { Report } from '../orders/reports'
import { departments, isOf, membersOf, staff, type Person } from '../people/people'
import { styles } from '../styles/styles'
import { linksOf, pieceWork, visibleStaff } from '../wages/earnings'
import { sumOf } from '../wages/settlements'

/**
 * Everything an answer may depend on comes in here, the time included. That lets chats.ts ask its
 * samples as of days ago, with a translate that picks the Chinese text, and get the answers of
 * that day.
 */
interface Question {
  text: string
  user: Person
  /** When it is asked: "yesterday" is the day before. */
  time: Dayjs
  translate: (text: Text) => string
}

type Topic = [about: RegExp, answer: (question: Question) => AiReply]

/**
 * The first row becomes the head, and the dashes below it make Markdown read the lines as a table.
 * Cells are joined as they are, so a pipe within one would split it.
 */
const pipeTable = (...[head, ...rows]: unknown[][]) =>
  [head!, head!.map(() => '---'), ...rows].map((cells) => `| ${cells.join(' | ')} |`).join('\n')

const fenced = (value: unknown) => `\`\`\`json\n${JSON.stringify(value, null, 2)}\n\`\`\``

/** The first and last day that a question means: today, unless it names others. */
function daysIn({ text, time }: Question) {
  const day = (date: Dayjs) => date.format('YYYY-MM-DD')
  const lastMonth = time.subtract(1, 'month')
  // The first pattern that fits wins, so a question that compares last month with this month is
  // answered for last month alone.
  if (/昨天|yesterday/i.test(text)) return [day(time.subtract(1, 'day')), day(time.subtract(1, 'day'))] as const
  if (/上个?月|last month/i.test(text)) return [day(lastMonth.startOf('month')), day(lastMonth.endOf('month'))] as const
  // Runs only up to the day of the question, whereas last month is taken whole.
  if (/本月|这个月|this month/i.test(text)) return [day(time.startOf('month')), day(time)] as const
  return [day(time), day(time)] as const
}

function workIn(question: Question) {
  const [start_time, end_time] = daysIn(question)
  // A single day is shown once, a longer span as first and last day with a tilde between them.
  const date = start_time === end_time ? start_time : `${start_time} ~ ${end_time}`
  return { date, work: pieceWork(visibleStaff(question.user), { start_time, end_time }) }
}

const piecesOf = (work: Report[]) => sumOf(work, ({ num }) => num)
const amountOf = (work: Report[]) => sumOf(work, ({ total }) => total)

/**
 * The filter has already made a new array, so reversing it leaves the rows of the table in their
 * order.
 */
const ownOrders = ({ user }: Question) =>
  orders.rows
    .filter((order) => isOf(order, user.company_id) && !order.deleted && order.orders_status === OrderStatus.InProgress)
    .reverse()

/** One bundle, by the number that was scanned into the question: rows of bare cells. */
function ticketIn({ text, user, translate }: Question): AiReply {
  // A match is certain because TOPICS tests the same pattern before it calls this function. The
  // two patterns have to change together.
  const number = /[A-Z]+\d+-\d+/i.exec(text)![0]
  // A ticket of another company gets the same reply as one that doesn't exist.
  const ticket = tickets.rows.find((ticket) => ticket.gongfei_no === number && isOf(ticket, user.company_id))
  if (!ticket) return { reply: translate([`没有找到工菲 ${number}。`, `There is no ticket ${number}.`]) }
  const { bundle_num, color, dimension, num, record } = ticket
  return {
    reply: translate([
      `${number} 是第 ${bundle_num} 扎，${color} ${dimension}，${num} 件。`,
      `${number} is bundle ${bundle_num}: ${num} pieces, ${color}, ${dimension}.`,
    ]),
    data: [
      translate(['工序|已完成', 'Process|Finished']).split('|'),
      ...record.map(({ name, finish_num }) => [name, finish_num]),
    ],
  }
}

/** What somebody has sewn lately, by the id that was scanned into the question. */
function personIn(question: Question): AiReply {
  const { text, user, translate } = question
  // Takes the digits right before the closing bracket: "[员工编号: 11]" gives "11". That is text, so
  // the reports below are compared with person.id, which is a number.
  const id = /\[[^\]]*?(\d+)\]/.exec(text)![1]
  const person = staff.find(id)
  if (!person || !isOf(person, user.company_id)) {
    return { reply: translate([`没有编号为 ${id} 的员工。`, `Nobody here has the ID ${id}.`]) }
  }
  const { work, date } = workIn(question)
  const own = work.filter(({ staff_id }) => staff_id === person.id)
  const [pieces, amount] = [piecesOf(own), amountOf(own)]
  return {
    reply: translate([
      `${person.realname} ${date} 完成 **${pieces}** 件，计件工资 ${amount} 元。`,
      `${person.realname} finished **${pieces}** pieces (${date}) and earned ¥${amount}.`,
    ]),
  }
}

/** Pieces by department, drawn with bars. */
function output(question: Question): AiReply {
  const { user, translate } = question
  const { work, date } = workIn(question)
  // Reports whose person can't be found gather under undefined. They drop out of the table,
  // because its rows are made from the departments; departments without reports are left out too.
  const byDepartment = groupBy(work, (report) => linksOf(report).person?.dep_id)
  const rows = departments.rows
    .filter((department) => isOf(department, user.company_id) && byDepartment.has(department.id))
    .map(({ id, name }) => [name, byDepartment.get(id)!.length, piecesOf(byDepartment.get(id)!)])
  if (!rows.length) return { reply: translate([`${date} 还没有上报。`, `Nothing has been reported (${date}).`]) }
  const head = translate(['部门|上报次数|件数', 'Department|Reports|Pieces']).split('|')
  return {
    reply: [
      translate([`${date} 各组完成情况：`, `What each group has finished (${date}):`]),
      pipeTable(head, ...rows),
      translate(['件数按工序累计。', 'Every process of a piece counts.']),
    ].join('\n\n'),
  }
}

/** Sums beside the text. */
function wages(question: Question): AiReply {
  const { work, date } = workIn(question)
  const sums = (group: Report[]) => ({ num: piecesOf(group), amount: amountOf(group) })
  const byStaff = [...groupBy(work, ({ staff_id }) => staff_id).values()].map((group) => ({
    staffName: linksOf(group[0]!).person?.realname,
    ...sums(group),
  }))
  // Reports without a style share the key undefined and end up in one row, shown with "--" as name
  // and number.
  const byStyle = [...groupBy(work, (report) => linksOf(report).style?.id).values()].map((group) => {
    const { style } = linksOf(group[0]!)
    return { styleName: style?.name ?? '--', styleNo: style?.style_no ?? '--', ...sums(group) }
  })
  // The totals and staffCount cover everybody, while byStaff is cut to the ten who earned most.
  // With 14 people the count says 14 and the list holds 10.
  const data = {
    ...{ date, reportCount: work.length, totalNum: piecesOf(work), totalAmount: amountOf(work) },
    ...{ staffCount: byStaff.length, gongfeiCount: new Set(work.map(({ gongfei_id }) => gongfei_id)).size },
    byStaff: byStaff.sort((one, other) => other.amount - one.amount).slice(0, 10),
    byStyle,
  }
  // A summary may also come as the text itself.
  if (/统计|summary/i.test(question.text)) return { reply: fenced(data) }
  return {
    reply: question.translate([
      `${date} 的计件工资一共 ${data.totalAmount} 元。`,
      `Piece wages (${date}): ¥${data.totalAmount}`,
    ]),
    data,
  }
}

/** Records as JSON in the text. */
function progress(question: Question): AiReply {
  const head = question.translate(['床次|款式|件数|进度', 'Lay|Style|Pieces|Progress']).split('|')
  const rows = ownOrders(question).map((order) => {
    // The order of these cells, with the percentage added as the fourth, must match the headings
    // above. The headings serve as keys of each record, so the keys change with the language.
    const cells = [order.desk_no, styles.find(order.style_id)?.name ?? null, order.orders_num]
    return Object.fromEntries([...cells, `${progressOf(ticketsOf(order))}%`].map((cell, at) => [head[at], cell]))
  })
  const title = question.translate(['进行中的裁床单：', 'Cutting orders in progress:'])
  return { reply: `${title}\n${fenced(rows)}` }
}

/** Two tables beside the text. */
function people({ user, translate }: Question): AiReply {
  const here = departments.rows.filter((department) => isOf(department, user.company_id))
  const count = translate(['人数', 'People'])
  const sizes = here.map(({ id, name }) => [name, membersOf('dep_id', id).length])
  const everybody = here.flatMap(({ id }) => membersOf('dep_id', id))
  // Whoever isn't counted here goes into the other column, so the two always add up to the number
  // in the reply.
  const women = everybody.filter(({ sex }) => sex === 2).length
  // The tables come in two forms: the first has plain titles and rows as lists in column order,
  // the second has columns with keys and rows as objects under those keys.
  return {
    reply: translate([`现在一共 ${everybody.length} 人。`, `${everybody.length} people work here now.`]),
    data: [
      {
        title: translate(['各部门人数', 'By department']),
        columns: [translate(['部门', 'Department']), count],
        rows: sizes,
      },
      {
        title: translate(['男女人数', 'Women and men']),
        columns: [
          { key: 'women', title: translate(['女', 'Women']) },
          { key: 'men', title: translate(['男', 'Men']) },
        ],
        rows: [{ women, men: everybody.length - women }],
      },
    ],
  }
}

/**
 * The order matters, since the first pattern that fits decides. "[员工编号: 11]本月完成了多少件？" also fits
 * the pattern for output, but is answered for that one person because the bracketed id is tested
 * earlier. The narrow patterns therefore stand before the broad ones.
 */
const TOPICS: Topic[] = [
  [/[A-Z]+\d+-\d+/i, ticketIn],
  [/\[[^\]]*?\d+\]/, personIn],
  [/工资|计件|wage|earn/i, wages],
  [/进度|裁床|progress|order/i, progress],
  [/人数|多少人|people|staff/i, people],
  [/完成|产量|多少件|finish|output|line/i, output],
  // There is nothing to say to no words.
  [/^[^\p{L}\p{N}]*$/u, () => ({ reply: null })],
]

/**
 * A question that fits no topic gets a list of what can be asked, while one without a letter or
 * digit gets null, which chatOf stores as an empty text.
 */
export function answer(question: Question): AiReply {
  const [, find] = TOPICS.find(([about]) => about.test(question.text)) ?? []
  if (find) return find(question)
  return {
    reply: question.translate([
      '我可以回答这些问题：\n- 今天各组完成了多少件\n- 本月的计件工资\n- 裁床单的进度\n- 各部门的人数',
      'You can ask me about:\n- what each group has finished today\n- the wages of this month\n- the progress of cutting orders\n- the people in each department',
    ]),
  }
}
