/** Taking settled and paid wages back. It is money: nothing is taken back twice. */
import { act } from '@/core/action'
import type { Answer } from '@/core/http'
import type { Id } from '@/core/ids'
import { findRows, type ListAddress } from '@/core/paged-list'
import { t } from '@/core/translation'
import { confirm } from '@/screen/dialogs'

interface TakingBack {
  title: string
  question: string
  /** Which of the page's records it is. */
  about: Id
  cancel: () => Promise<Answer<unknown>>
  /** Whether it has been taken back already: a colleague may have done so, or a request whose answer got lost. */
  isGone: () => Promise<boolean>
}

/** Asks first; the question stays until the work has succeeded. */
export function takeBack({ title, question, about, cancel, isGone }: TakingBack): Promise<boolean> {
  const send = async () => ((await isGone()) ? { msg: t('app.has-arrived'), data: undefined } : cancel())
  return confirm(question, { title, work: () => act(send, { about, arrived: isGone }) })
}

/** The record of this id, in a list of one. */
export async function findById<Row>(address: ListAddress<Row>, id: Id) {
  const query = { pageNo: 1, pageSize: 1, filter: { id }, op: { id: 'EQ' } }
  return (await findRows(address, query)).rows
}
