/** The numbers by which attendance records say things. */

export enum ClockKind {
  In = 1,
  Out = 2,
}

export enum ClockStatus {
  OnTime = 1,
  Missing = 2,
  /** Late for a clock-in, early for a clock-out. */
  OffTime = 3,
}

/** The code of a day on which somebody doesn't work, where others have their shift's. */
export const REST = 'X'

export enum DayKind {
  Workday = 1,
  Holiday = 2,
  RestDay = 3,
  HalfDayLeave = 4,
}

export enum ApplicationKind {
  Leave = 1,
  Overtime = 2,
  MissedClockIn = 3,
}

export enum ApplicationStatus {
  Pending = 2,
  Approved = 3,
  Rejected = 4,
  Withdrawn = 5,
}
