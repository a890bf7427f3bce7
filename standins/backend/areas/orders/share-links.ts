/*
 * Gives cutting orders links under which they can be shared, and lets those links be listed, found
 * by order and edited. The general collection does the usual work; the endpoints here add the rule
 * of one link per order, which linkOf relies on as it returns the first match. create and edit
 * both pass their input through decided, so the same fields are required in each.
 */
import { sameId } from '../../../../src/core/ids'
import { done, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { collection, found } from '../../collection'
import { now } from '../../factory/dates'
import { orders } from '../../factory/orders/orders'
import { newAddress, shareLinks as table } from '../../factory/orders/share-links'

const PATH = '/share/link'
const usual = collection(PATH, table, { newestFirst: true })

const linkOf = (order: number) => table.rows.find(({ share_source_id }) => sameId(share_source_id, order))

const bySource: Endpoint = ({ body }) => linkOf(body.shareSourceId) ?? null

/**
 * Only these three fields are open to the sender; an edit leaves the link's address and its order
 * as they were.
 */
function decided({ name, password = '', expire_time }: Record<string, string>) {
  if (!name || !expire_time) throw new Refusal(['标题和有效期不能为空', 'A link needs a title and a last day'])
  return { name, auth_password: password, expire_time }
}

/** An order has one link: a new one takes the place of the old. */
const create: Endpoint = ({ body }) => {
  const { id, deleted } = found(orders, body.share_source_id)
  if (deleted) throw new Refusal(['裁床单已删除', 'This order was deleted'])
  // decided may refuse, so it runs before the old link is removed: a failed attempt leaves that
  // link in place.
  const link = { ...newAddress(), ...decided(body), create_time: now(), share_tag: body.share_tag, share_source_id: id }
  // Looked up before the new link is added, or linkOf could not tell the two apart.
  const old = linkOf(id)
  if (old) table.remove([old.id])
  return done(['分享成功', 'Shared'], table.add(link))
}

const edit: Endpoint = ({ body }) => done(['修改成功', 'Saved'], Object.assign(found(table, body.id), decided(body)))

/**
 * Keys further down replace the same keys spread from usual, so the order of these lines matters.
 */
export const shareLinks: Endpoints = {
  ...usual,
  [`GET ${PATH}/page`]: usual[`POST ${PATH}/page`]!,
  [`GET ${PATH}/get-by-source`]: bySource,
  [`POST ${PATH}/get-by-source`]: bySource,
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/edit`]: edit,
}
