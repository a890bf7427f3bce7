/** The numbers by which cutting orders say things. */

export enum OrderStatus {
  InProgress = 1,
  Locked = 2,
  Cancelled = 3,
  Complete = 4,
}

/** Whether outside workshops are involved in an order's work. */
export enum OrderOrigin {
  SelfProduced = 0,
  SentOut = 1,
  ReceivedFromOutside = 2,
}
