/** What the list of orders can be filtered by. */
import { computed } from 'vue'
import { t } from '@/core/translation'
import { OrderOrigin, OrderStatus } from '@/services/orders/codes'

/**
 * Being computed, the list is built when it is first read, not at import, so `t` isn't called
 * before then. Neither filter has an option for "all"; each option carries a code from the order
 * enums as its value.
 */
export const orderFilters = computed(() => [
  {
    name: t('producemng.bedsheet-status'),
    field: 'orders_status',
    options: [
      { name: t('producemng.allcompleteorder'), value: OrderStatus.Complete },
      { name: t('producemng.notcompleteorder'), value: OrderStatus.InProgress },
    ],
  },
  {
    name: t('producemng.bedsheet-type'),
    field: 'outgoing_status',
    options: [
      { name: t('producemng.filter-external'), value: OrderOrigin.ReceivedFromOutside },
      { name: t('producemng.filter-outbound'), value: OrderOrigin.SentOut },
      { name: t('producemng.filter-self-produced'), value: OrderOrigin.SelfProduced },
    ],
  },
])
