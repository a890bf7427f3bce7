/** Messages and notices: who finds which, and has read it. */
import { EventCategory } from '../../../../src/services/notices/codes'
import type { NoticeCategory } from '../../../../src/services/notices/notices'
import { Power } from '../../../../src/store/permissions'
import { done, insist, Refusal, type Call, type Endpoint, type Endpoints, type Text } from '../../answers'
import { readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { isFor, notices as kept, PUBLISHED, type StoredNotice } from '../../factory/notices/notices'
import { isOf, mayDo, type Person } from '../../factory/people/people'
import { sign } from '../../factory/pictures'

const PATH = '/garment/msg/info'

const CATEGORIES: { title: string; label: Text; icon: string }[] = [
  {
    title: PUBLISHED,
    label: ['公司通知', 'Notices'],
    icon: sign('notice', '1c69e6', 'M62 84v32h20l40 24V60L82 84zM138 86q12 14 0 28'),
  },
  {
    title: EventCategory.QuantityChanged,
    label: ['数量修改', 'Quantities'],
    icon: sign('quantity', 'ff9900', 'M62 78h72l-16-16M138 122H66l16 16'),
  },
  {
    title: EventCategory.ReportCancelled,
    label: ['登记撤销', 'Cancelled'],
    icon: sign('cancelled', 'e8613c', 'M66 82h50a22 22 0 0 1 0 48H78M82 62L62 82l20 20'),
  },
]

/**
 * A notice may have no read_by at all, and then counts as unread.
 */
const isRead = ({ read_by }: StoredNotice, { id }: Person) => !!read_by?.includes(id)

/**
 * Keeps the notices of the user's company that isFor also admits. The counts in center and the
 * marking in read both start from this list, so a notice outside it is neither counted nor marked.
 */
function noticesOf(user: Person) {
  return kept.rows.filter((notice) => isOf(notice, user.company_id) && isFor(notice, user))
}

/**
 * Answers one entry per category, in the order of CATEGORIES, even for a category without
 * messages.
 */
const center: Endpoint = ({ user, translate }): NoticeCategory[] => {
  const own = noticesOf(user)
  return CATEGORIES.map(({ title, label, icon }) => {
    const messages = own.filter(({ name }) => name === title)
    // num counts the unread messages, not all of them: of three with one read it is 2. create_time
    // comes from the last match in table order, and is blank when nothing matches.
    return {
      ...{ title, title_label: translate(label), image: [{ url: icon }] },
      num: messages.filter((message) => !isRead(message, user)).length,
      create_time: messages[messages.length - 1]?.create_time ?? '',
    }
  })
}

const list = readOnly(PATH, kept, {
  // Takes the audience and reader fields off the row, then hands read_by back just to isRead,
  // which would otherwise find every notice unread.
  row: ({ staff_see: _staff, pos_see: _position, read_by, ...notice }, { user }) => ({
    ...notice,
    un_read: isRead({ ...notice, read_by }, user) ? 0 : 1,
  }),
  only: (notice, _body, user) => isFor(notice, user),
  search: ['content', 'data__staff_name', 'data__operator', 'data__process_name', 'data__style_name', 'data__desk_no'],
  newestFirst: true,
})

const create: Endpoint = ({ body, user }) => {
  const { title = '', content = '', msg_img = [], dep_see, staff_see } = body
  if (!mayDo(user, Power.SendNotices)) throw new Refusal(['没有发通知的权限', 'You may not publish notices'])
  insist(title.trim(), ['请输入标题', 'Enter a title'])
  insist(content.trim(), ['请输入内容', 'Write something'])
  // The name PUBLISHED puts the notice into the first category of center. Of dep_see just the
  // first entry is kept, as pos_see, or null when there is none.
  kept.add({
    ...{ company_id: user.company_id, create_by: user.id, create_time: now(), name: PUBLISHED },
    ...{ title, content, msg_img, staff_see, pos_see: dep_see?.[0] ?? null },
  })
  return done(['通知已发布', 'Notice published'])
}

function read({ body, user }: Call) {
  // The body may be one id or a list of them, as numbers or strings: '7' and ['7'] both become
  // [7].
  const ids = [body].flat().map(Number)
  insist(ids.length, ['请选择消息', 'Choose a message'])
  for (const notice of noticesOf(user)) {
    // The isRead check keeps a person from entering read_by twice when a notice is marked again.
    if (ids.includes(notice.id) && !isRead(notice, user)) notice.read_by = [...(notice.read_by ?? []), user.id]
  }
  return done(['已标为已读', 'Marked as read'])
}

export const notices: Endpoints = {
  [`POST ${PATH}/center`]: center,
  [`POST ${PATH}/page`]: list[`POST ${PATH}/page`]!,
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/markedRead`]: read,
  [`POST ${PATH}/markedAllRead`]: read,
}
