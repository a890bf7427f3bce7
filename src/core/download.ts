/** Sheets that the back end prepares and the phone app fetches and keeps. A browser can't. */
import { globals } from '@/screen/globals'
import { toast } from './navigation'
import { t } from './translation'

interface DownloadOptions {
  /** What to say of a success. */
  done?: string
  /** A phone app that doesn't say how it went has failed. */
  mustTell?: boolean
}

/** `body` is what the back end selects the sheet's rows by. Whenever the phone app calls back, the user learns how it went. */
export function download(path: string, body: object, { done, mustTell }: DownloadOptions = {}) {
  if (!globals.hasPhone) return toast(t('attendance.open-in-app'))
  sendMessageToApp('appDownload', { url: path, data: body }, (answer?: { type?: number | string } | null) => {
    // Older phone apps don't say how it went.
    const { type = mustTell ? NaN : 0 } = answer ?? {}
    toast(Number(type) === 0 ? (done ?? t('dashboard.downloadfinish')) : t('dashboard.downloaderror'))
  })
}
