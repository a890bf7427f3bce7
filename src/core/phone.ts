/** What pages ask of the phone app, which may answer late or never. In a browser nobody answers. */
import { globals } from '@/screen/globals'
import { parseJson } from './json'
import { toast } from './navigation'
import { t } from './translation'

interface QuestionOptions {
  /** How many milliseconds to wait. */
  patience?: number
  /** Gets what comes after that. */
  late?: (answer: unknown) => unknown
}

interface PhoneAnswer {
  /** What was said, out of its JSON; another text stays as it is. */
  answer?: unknown
  /** Nothing was said in time. */
  isSilent?: boolean
}

export function askPhone(method: 'location' | 'wifiinfo', { patience = 8000, late }: QuestionOptions = {}) {
  return new Promise<PhoneAnswer>((resolve) => {
    let isSilent = false
    // Before the question: some phone apps answer within the call.
    const timer = setTimeout(() => resolve({ isSilent: (isSilent = true) }), patience)
    sendMessageToApp(method, {}, (said) => {
      const answer = readAnswer(said)
      if (isSilent) late?.(answer)
      clearTimeout(timer)
      resolve({ answer })
      return 'once'
    })
  })
}

function readAnswer(answer: unknown): unknown {
  const said = typeof answer === 'string' ? parseJson(answer) : undefined
  return said === undefined ? answer : said
}

/** Why the phone app knows no place or no network: two of its reasons are known by their English words. */
export function phoneReason(said: string, otherwise: string) {
  if (said === 'location services required') return t('attendance.location-service-off')
  if (said === 'permission denied') return t('attendance.location-permission-denied')
  return said || otherwise
}

/** Turns the screen, for wide tables. */
export function turnPhone() {
  if (globals.hasPhone) sendMessageToApp('appLandscape', '', () => undefined)
  else toast(t('attendance.open-in-app'))
}
