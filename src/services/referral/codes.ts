/** What the back end writes for the states of the referral programme's records. */

/** Of the commission for one deal. */
export enum CommissionStatus {
  Pending = 0,
  /** It belongs to a withdrawal that waits for its payout. */
  Claimed = 1,
  Paid = 2,
  Refused = 3,
}

export enum Deal {
  First = 0,
  Renewal = 1,
}

export enum WithdrawalStatus {
  Pending = 0,
  Paid = 1,
  /** The payee can't be paid as he was given. */
  WrongPayee = 2,
}

export enum LeadStatus {
  New = 0,
  InTalks = 1,
  Won = 2,
  Lost = 3,
  Invalid = 4,
}

/** Of the reward for a lead that was won. */
export enum RewardStatus {
  Unpaid = 0,
  Paid = 1,
  WrongPayee = 2,
}

export enum PayMethod {
  BankCard = 1,
  Alipay = 2,
  WeChat = 3,
}
