/** The application script may not come, or not whole. Then nothing else can offer a way on. */

/** In ms: a connection may also be lost without a word. */
const LONGEST = 20_000
/** So long the cards show that something is tried, however soon it fails. */
const SHORTEST = 500

let cards: string
let timer: number

/** Puts buttons in the place of the grey cards. Should the application come after all, it replaces them. */
function offerReload() {
  const sketch = document.querySelector('.sketch')
  if (!sketch) return
  cards ??= sketch.innerHTML
  sketch.innerHTML = '<header></header>'
  offer('点击重试 / Try again', () => {
    sketch.innerHTML = cards
    tryAgain()
  })
  if (getCookie('App')) offer('返回 / Back', () => sendMessageToApp('quit'))

  function offer(text: string, act: () => void) {
    const button = document.createElement('button')
    button.textContent = text
    // The phone app would take a second tap for the page below.
    button.addEventListener('click', act, { once: true })
    sketch!.append(button)
  }
}

function offerReloadIn(time: number) {
  clearTimeout(timer)
  timer = window.setTimeout(offerReload, time)
}

/**
 * Only a new document asks for the script again, but on a dead line it would be the browser's error page. So the server
 * has to answer first, in whatever way: after a new release the script has another name. What the browser has kept of it
 * may be broken.
 */
function tryAgain() {
  offerReloadIn(LONGEST)
  const { src } = document.querySelector<HTMLScriptElement>('[type=module]')!
  fetch(src, { cache: 'reload', redirect: 'manual' })
    .then((answer) => answer.text())
    .then(
      () => document.querySelector('.sketch') && location.reload(),
      () => offerReloadIn(SHORTEST),
    )
}

export function watchApplication() {
  // Such errors don't bubble. What else is fetched by now are links, which only come ahead of a script.
  addEventListener('error', ({ target }) => (target as Element).tagName === 'SCRIPT' && offerReload(), true)
  offerReloadIn(LONGEST)
}
