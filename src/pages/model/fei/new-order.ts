/** Sends what the form for cutting orders says: once for each form, however often the user has to try. */
import { tellFailure } from '@/core/action'
import { isUnanswered } from '@/core/http'
import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { confirm, notify, usePage, withLoading } from '@/screen'
import { checkOrderNo, createOrder, generateUUID, isCutAs, type NewOrder } from '@/services/orders/cutting'
import { getOrder } from '@/services/orders/orders'

export function useNewOrder() {
  const page = usePage()
  /** By it, the back end knows that another try is for the same order. */
  let token = generateUUID()
  /** An earlier try with this token had no answer: it may have made an order. */
  let wasLost = false

  function beginAnew() {
    token = generateUUID()
    wasLost = false
  }

  /** Resolves to the new order, or to nothing when there is none to go on with, of which the user knows. */
  return async function create(form: Omit<NewOrder, 'token'>): Promise<{ id: number } | undefined> {
    const order = { ...form, token }
    // After a lost answer the number may be taken by this very order.
    if (!wasLost && !(await isNumberWanted(order.order_no.trim()))) return
    try {
      const { data: id, msg } = await withLoading(createOrder(order))
      // The user has gone elsewhere. Should the phone app have kept the page, its next try finds this order.
      if (page.isClosed) return void (wasLost = true)
      if (order.token !== token) return
      if (wasLost && !isCutAs(order, await withLoading(getOrder(id)))) {
        beginAnew()
        return void notify(t('model.earlier-order'))
      }
      toast(msg || t('model.Added-successfully'))
      beginAnew()
      return { id }
    } catch (failure) {
      tellFailure(failure, t('app.no-answer'))
      if (isUnanswered(failure)) wasLost = true
      // The back end may refuse a token because it has made that order.
      else if (wasLost) toast(t('app.may-have-arrived'))
    }
  }
}

/** A cutting number that is taken can be used again by whoever says so. */
async function isNumberWanted(order_no: string) {
  if (!order_no) return true
  return withLoading(checkOrderNo(order_no)).then(
    () => true,
    () =>
      confirm(t('model.order-no-exists-confirm'), {
        title: t('model.prompt'),
        confirmText: t('common.confirm'),
        cancelText: t('common.cancel'),
      }),
  )
}
