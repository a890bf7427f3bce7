/** The factory's own label templates. */
import { done, Refusal, type Call, type Endpoints } from '../../answers'
import { collection, found } from '../../collection'
import { now } from '../../factory/dates'
import { labelTemplates as table } from '../../factory/printing/label-templates'

const PATH = '/print/garmentPrintTemplate'

/** What the user decides, and who did so when. */
function written({ body, user }: Call) {
  // Fields are picked by name, so a request can't set others, such as created_by.
  const { name, paper, content, target_port } = body
  if (!name) throw new Refusal(['请填写模板名称', 'Give the template a name'])
  return { name, paper, content, target_port, last_updated_by: user.realname, update_time: now() }
}

export const labelTemplates: Endpoints = {
  ...collection(PATH, table, { newestFirst: true }),
  // Stands after the spread, so it replaces the general create.
  [`POST ${PATH}/create`](call) {
    const template = written(call)
    // A new template gets the same person and moment as creator and as last editor.
    const { last_updated_by: created_by, update_time: create_time } = template
    return done(['添加成功', 'Added'], table.add({ ...template, created_by, create_time }).id)
  },
  [`POST ${PATH}/edit`](call) {
    // Both arguments are worked out before anything is assigned, so a missing name leaves the
    // stored template unchanged. The created_by and create_time fields stay as they were.
    Object.assign(found(table, call.body.id), written(call))
    return done(['修改成功', 'Saved'])
  },
  // A template stored with '40x30' matches a request for '40*30'. The filter makes a new array, so
  // reversing it doesn't disturb the table.
  [`POST ${PATH}/list-by-paper`]: ({ body }) =>
    table.rows.filter(({ paper = '' }) => paper.replace(/x/g, '*') === body.paper).reverse(),
}
