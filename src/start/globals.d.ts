/**
 * What the start-up script leaves on the window, for the front end and for the phone app around it.
 * Everything else is a module's export.
 */
type HostAnswer = (answer: any) => unknown

interface Window {
  __QEXAppCallbacks__: Record<string, (data: unknown) => void>
  QEXApp_wifi(data: unknown): void
  QEXApp_callback?(result: unknown): void
  /** Commands of the phone app that came before the front end was up. */
  waitingAppMessages: [method: string, argument?: unknown][]
  receiveAppMessages(method: string, argument?: unknown): void
  /**
   * Answers to questions that were asked before the page's code was there, by the whole question. `until` tells when
   * an answer is too old: it has no end while it is under way.
   */
  earlyReads: Record<string, { until: number; reply: Promise<{ status: number; text: string } | undefined> }>
  /** Where a build keeps its code, its back end, and which files each page shares with others, by the page's route. */
  built?: {
    folder: string
    server: string
    /** Files that several pages share: the first so many are called by their number, and these others follow. */
    numbered: number
    named: string[]
    /** For each page those that it needs: a character for each, which is as far behind " " as the file's place. */
    pages: Record<string, string>
  }
}

/** The value of a query parameter of the page's address. */
declare function getQueryVariable(name: string): string | null

/** A launch value: a member of the `app` parameter, or without one the cookie of that name. */
declare function getCookie(name: string): any

/** Sends a message to the phone app around the page. In a plain browser it is dropped after a moment. */
declare function sendMessageToApp(method: string, params?: object | string, callback?: HostAnswer): void

/** Listens to data that the phone app pushes by itself. */
declare function addCallback(method: string, params: unknown, callback: (data: unknown) => void): void

/** Lets the browser fetch a file of code, and gives its whole address. */
declare function fetchAhead(file: string): string

/** Lets the browser fetch all files of a page at once, and gives its own; nothing where there is no such page. */
declare function fetchPageFiles(page: string): string | undefined
