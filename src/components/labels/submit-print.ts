import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { globals } from '@/screen/globals'
import type { PrintJob } from '@/services/printing/print-job'

/** Says whether there was a phone app to take the job. How the printing went, nobody learns. */
export function submitPrint(formData: PrintJob): boolean {
  if (!globals.hasPhone) {
    toast(t('attendance.open-in-app'))
    return false
  }
  sendMessageToApp('submitPrint', { formData }, (answer) => console.log('submitPrint', answer))
  return true
}
