/** The application script may not come, or not whole. Then nothing else can offer a way on. */

/** In ms: a connection may also be lost without a word. */
const LONGEST = 20_000

/** Puts buttons in the place of the grey cards. Should the application come after all, it replaces them. */
function offerReload() {
  const sketch = document.querySelector('.sketch')
  if (!sketch) return
  sketch.innerHTML = '<header></header>'
  offer('点击重试 / Try again', () => location.reload())
  if (getCookie('App')) offer('返回 / Back', () => sendMessageToApp('quit'))

  function offer(text: string, act: () => void) {
    const button = document.createElement('button')
    button.textContent = text
    // The phone app would take a second tap for the page below.
    button.addEventListener('click', act, { once: true })
    sketch!.append(button)
  }
}

export function watchApplication() {
  // Such errors don't bubble. What else is fetched by now are links, which only come ahead of a script.
  addEventListener('error', ({ target }) => (target as Element).tagName === 'SCRIPT' && offerReload(), true)
  setTimeout(offerReload, LONGEST)
}
