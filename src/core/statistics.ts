import { AppConfig } from './config'
import { getStored } from '@/screen/storage'

/** Tells the visit statistics service of an event, where the build names one. No page needs it yet. */
export async function statistics(event: string, project: string | number, track: object = {}): Promise<void> {
  if (!AppConfig.HM_URL) return
  const visit = {
    platform: 'MP',
    province: getStored('userProvince'),
    url: location.href,
    screen: [screen.width, screen.height],
    language: navigator.language,
    referrer: document.referrer,
    agent: navigator.userAgent,
  }
  navigator.sendBeacon(AppConfig.HM_URL, JSON.stringify({ ...visit, event, project, track }))
}
