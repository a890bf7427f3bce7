/** The states of faulty pieces, as the back end writes them. */
export enum ReworkStatus {
  ToRework = '1',
  /** The worker is done, and the inspector has to look again. */
  ToConfirm = '2',
  Reworked = '3',
  Scrapped = '4',
  Cancelled = '5',
}
