/** Codes that the phone app's camera reads. In a browser nothing happens. */

/** Calls back once, with an empty text when nothing was read. */
export function scanCode(method: 'openScanQR' | 'openScanQC', onText: (text: string) => unknown) {
  sendMessageToApp(method, { type: 'back' }, (answer?: { data?: string }) => {
    void onText(answer?.data ?? '')
    return 'once'
  })
}
