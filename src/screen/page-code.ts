/** A page's code is fetched when the page first opens, with a loading view if that takes its time. */
import { defineAsyncComponent, type Component } from 'vue'
import { splitAddress } from './address'
import { findRoute, pagePath, type PageRoute } from './page-table'

type Loader = () => Promise<{ default: Component }>

const LOADING_VIEW_AFTER = 200
const TIME_OUT = 60_000

let files: Record<string, Loader> = {}
interface Views {
  loading: Component
  failed: Component
  /** For addresses that no file answers. */
  unknown: Component
  /** Pages outside the table, by their path. */
  others?: Record<string, Component>
}
let views: Views
const components = new Map<PageRoute, Component>()

/** Says where the pages' files are, each under "./pages/<area>/<page>.vue", and what stands in for a page. */
export function definePages(pageFiles: Record<string, Loader>, standIns: Views) {
  files = pageFiles
  views = standIns
}

/** What stands for a page that can't be shown. */
export const failedView = () => views.failed

export function pageComponent({ route, path }: { route?: PageRoute; path: string }): Component {
  const file = route && files[`.${pagePath(route)}.vue`]
  if (!file) return views.others?.[path] ?? views.unknown
  if (!components.has(route)) {
    components.set(
      route,
      defineAsyncComponent({
        loader: file,
        delay: LOADING_VIEW_AFTER,
        timeout: TIME_OUT,
        loadingComponent: views.loading,
        errorComponent: views.failed,
        onError(error, _retry, fail) {
          console.error(route.pageName, error)
          fail()
        },
      }),
    )
  }
  return components.get(route)!
}

/**
 * Begins to fetch the code of the page that the address names, while the rest is still starting. If it is there in
 * time, the page is drawn at once; if not, or if it fails, it is fetched like any other.
 */
export function prefetchFirstPage() {
  const route = findRoute(splitAddress(location.hash.slice(1)).path)
  const loading = route && files[`.${pagePath(route)}.vue`]?.()
  loading?.then(
    (page) => components.set(route!, page.default),
    () => {},
  )
}
