/**
 * The browser's history as a numbered line of addresses. A page's address stands behind the "#", so the front end
 * works from any folder of any server; the numbers tell a step forward from a step back.
 */
type Arrival = (address: string, position: number) => void

let position = 0
let arrive: Arrival

export function startHistory(onArrival: Arrival) {
  arrive = onArrival
  history.scrollRestoration = 'manual'
  position = history.state?.position ?? 0
  history.replaceState({ position }, '')
  addEventListener('popstate', ({ state }) => {
    // An address that was typed, or a plain link, is a new entry that has no number yet.
    if (!state) history.replaceState({ position: position + 1 }, '')
    position = history.state.position
    arrive(currentAddress(), position)
  })
  arrive(currentAddress(), position)
}

function currentAddress() {
  return location.hash.slice(1) || '/'
}

export function pushAddress(address: string) {
  history.pushState({ position: ++position }, '', `#${address}`)
  arrive(address, position)
}

export function replaceAddress(address: string) {
  history.replaceState({ position }, '', `#${address}`)
  arrive(address, position)
}

/** Resolves when the browser has arrived there. */
export function goBack(steps: number) {
  return new Promise<void>((done) => {
    addEventListener('popstate', () => done(), { once: true })
    history.go(-steps)
  })
}

/** How many pages of ours the browser has before this one, also from before the document was loaded anew. */
export function pagesBefore() {
  return position
}
