/** What the back end calls things of which it tells by itself. Pages treat these otherwise than the rest. */

/** Categories of messages with details of their own. */
export enum EventCategory {
  QuantityChanged = '修改数量',
  ReportCancelled = '已登记工序撤销',
}

export enum LogType {
  ReportCancelled = '登记工序撤销记录',
  QuantityChanged = '修改工菲数量',
  PriceChanged = '修改工序价格',
  ReportedForOther = '协助扫菲',
  FinishedByHand = '手工完成',
}
