import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { globals } from '@/screen/globals'
import type { PrintJob } from '@/services/printing/print-job'

/** In ms: a further job so soon comes from a double tap, and would print every label twice. */
const DOUBLE_TAP = 500
let last = 0

/** Says whether there was a phone app to take the job. How the printing went, nobody learns. */
export function submitPrint(formData: PrintJob): boolean {
  if (!globals.hasPhone) {
    toast(t('attendance.open-in-app'))
    return false
  }
  const isFirst = Date.now() - last > DOUBLE_TAP
  last = Date.now()
  if (isFirst) sendMessageToApp('submitPrint', { formData }, (answer) => console.log('submitPrint', answer))
  return true
}
