/** The back end that this document talks to. Set once, at start. */
export const server = {
  address: '',
  /** Bodies travel scrambled. */
  isSecurity: false,
}
