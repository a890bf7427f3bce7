/** Codes that the phone app's camera reads. */
import { globals } from '@/screen/globals'
import { toast } from './navigation'
import { t } from './translation'

/** Bundle tickets are scanned with their own view of the camera. */
type Scanner = 'openScanQR' | 'openScanQC'

/** Calls back once, with an empty text when nothing was read. A browser's user learns that this needs the phone app. */
export function scanCode(scanner: Scanner, onText: (text: string) => unknown) {
  if (!globals.hasPhone) return toast(t('attendance.open-in-app'))
  sendMessageToApp(scanner, { type: 'back' }, (answer?: { data?: string }) => {
    void onText(answer?.data ?? '')
    return 'once'
  })
}

/** The ticket number in a code that says more about its bundle, as in "GF45-2~20~M". */
export const ticketNumberIn = (code: string) => code.split('~')[0]!
