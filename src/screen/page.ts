/** What a page knows of itself, and what it hears from the screen. */
import { inject, onBeforeMount, onBeforeUnmount, provide, type InjectionKey, type Ref } from 'vue'
import { topPage, type Page, type PageEvent } from './page-stack'

const PAGE: InjectionKey<Page> = Symbol('page')

export function providePage(page: Page) {
  provide(PAGE, page)
}

/** The page that a component stands on: its query, its path, its channel to the opener. */
export function usePage(): Page {
  return inject(PAGE)!
}

const FOOT: InjectionKey<Readonly<Ref<HTMLElement | null>>> = Symbol('foot')

export function providePageFoot(foot: Readonly<Ref<HTMLElement | null>>) {
  provide(FOOT, foot)
}

/** The place below a page's content where its bottom bars stand, wherever in the page they are written. */
export function usePageFoot() {
  return inject(FOOT, undefined)
}

/**
 * Calls back whenever the page comes before the user's eyes: at first, after the page above it has closed, and when
 * the phone app or the browser shows the document again. The first time is before the page is drawn, so that its
 * data is already on the way while that happens.
 */
export function onPageShow(listener: () => unknown) {
  const page = usePage()
  listen('show', listener)
  onBeforeMount(() => {
    if (topPage.value === page && document.visibilityState !== 'hidden') listener()
  })
}

/** The page was covered by another one, or the document went into the background. */
export function onPageHide(listener: () => unknown) {
  listen('hide', listener)
}

/**
 * The page is closed, by a step back, by another page in its place, or by the phone app after a step back. Should it
 * still be there a second later, it shows anew.
 */
export function onPageUnload(listener: () => unknown) {
  listen('unload', listener)
}

/** The user has scrolled to the end of the page. Who can't go on just then gives `false`, and hears it again. */
export function onReachBottom(listener: () => unknown) {
  listen('reachBottom', listener)
}

/** The user pulls the page down to refresh it. The sign of it stays until the promise ends. */
export function onPullDown(listener: () => unknown) {
  listen('pullDown', listener)
}

export function onPageScroll(listener: (scrollTop: number) => unknown) {
  listen('scroll', listener)
}

/** Something on the page has succeeded that had failed before. */
export function onPageRecovery(listener: () => unknown) {
  listen('recovery', listener)
}

function listen(event: PageEvent, listener: (value: any) => unknown) {
  const { listeners } = usePage()
  listeners[event].add(listener)
  onBeforeUnmount(() => listeners[event].delete(listener))
}
