/** The numbers by which outgoing orders, and all that is written down of them, say things. */

export enum OutgoingStatus {
  ToRelease = 0,
  ToAccept = 1,
  Accepted = 2,
  ToSettle = 3,
  Done = 4,
  Cancelled = 5,
}

export enum OutgoingType {
  /** Whole bundles with all their processes. */
  ByPiece = 0,
  /** Only the chosen processes. */
  ByProcess = 1,
}

export enum Transport {
  Pickup = 1,
  Courier = 2,
}

/** What bundles that were delivered wait for. */
export enum Waiting {
  ToBeTaken = 1,
  ToBeInspected = 2,
}

export enum MovementType {
  Delivery = 1,
  Receipt = 2,
}

/** What comes of an inspection. */
export enum Verdict {
  AllAccepted = 1,
  SomeAccepted = 2,
  AllReturned = 3,
  AllScrapped = 4,
}

/** Of a workshop's request for another quantity. */
export enum ChangeStatus {
  Waiting = 0,
  Agreed = 1,
  Refused = 2,
  Lapsed = 3,
  Closed = 4,
  Withdrawn = 5,
}

/** Of orders as companies kept them before. */
export enum ShipmentType {
  /** Finished goods, back to the sender. */
  Finished = '2',
  ToRework = '3',
  Reworked = '4',
}
