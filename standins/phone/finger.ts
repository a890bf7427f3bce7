/** Pages only know touches: on a desk, the mouse is the finger. */
export function touchWithMouse(page: Window) {
  // Stays the same from press to release, since a touch belongs to the element it began on, even
  // after the finger has left it.
  let touched: EventTarget | null = null

  function touch(type: string, { clientX, clientY, pageX, pageY, screenX, screenY }: PointerEvent) {
    const point = { identifier: 0, target: touched, clientX, clientY, pageX, pageY, screenX, screenY }
    // A lifted finger is no longer among `touches`, but `changedTouches` still tells where it was.
    const touches = type === 'touchend' ? [] : [point]
    const event = new Event(type, { bubbles: true, cancelable: true })
    touched?.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [point] }))
  }

  const listen = (type: 'pointerdown' | 'pointermove' | 'pointerup', act: (event: PointerEvent) => void) =>
    page.addEventListener(type, (event) => event.pointerType === 'mouse' && act(event), true)

  listen('pointerdown', (event) => {
    touched = event.target
    touch('touchstart', event)
  })
  // Moves without a pressed button find `touched` empty and send nothing.
  listen('pointermove', (event) => touch('touchmove', event))
  listen('pointerup', (event) => {
    // Has to come before the reset, or the event would have no target.
    touch('touchend', event)
    touched = null
  })
  // A finger doesn't pick up pictures.
  page.addEventListener('dragstart', (event) => event.preventDefault())
}
