/** A page's code is fetched when the page first opens, with a loading view if that takes its time. */
import { defineAsyncComponent, type Component } from 'vue'
import type { Page } from './page-stack'
import { pagePath } from './page-table'

type Loader = () => Promise<{ default: Component }>
type Place = Pick<Page, 'route' | 'path'>

const LOADING_VIEW_AFTER = 200
const TIME_OUT = 60_000
/** How long the host document stands for the first page by itself. */
const FIRST_VIEW_WITHIN = 2000

interface Views {
  loading: Component
  failed: Component
  /** For addresses that no file answers. */
  unknown: Loader
  /** Pages outside the table, by their path. */
  others?: Record<string, Loader>
}
let views: Views
let files: Record<string, Loader> | undefined
const components = new Map<string, Component>()

/** Says what stands in for a page and, while there is no build, where the pages' files are. */
export function definePages(standIns: Views, pageFiles?: Record<string, Loader>) {
  views = standIns
  files = pageFiles
}

/** What stands for a page that can't be shown. */
export const failedView = () => views.failed

export function pageComponent(place: Place): Component {
  const path = pathOf(place)
  if (!components.has(path)) {
    components.set(
      path,
      defineAsyncComponent({
        loader: codeOf(path),
        delay: LOADING_VIEW_AFTER,
        timeout: TIME_OUT,
        loadingComponent: views.loading,
        errorComponent: views.failed,
        onError(error, _retry, fail) {
          console.error(path, error)
          fail()
        },
      }),
    )
  }
  return components.get(path)!
}

/**
 * Resolves when the first page can be drawn at once: until then the host document shows something in its place. Code
 * that takes long or fails is waited for like that of any other page.
 */
export function firstPageCode(place: Place): Promise<unknown> {
  const path = pathOf(place)
  const code = codeOf(path)().then(
    (page) => components.set(path, page.default),
    () => {},
  )
  return Promise.race([code, new Promise((done) => setTimeout(done, FIRST_VIEW_WITHIN))])
}

function pathOf({ route, path }: Place) {
  return route ? pagePath(route) : path
}

function codeOf(path: string): Loader {
  return pageCode(path) ?? views.others?.[path] ?? views.unknown
}

function pageCode(path: string): Loader | undefined {
  if (files) return files[`./${path.slice(1)}.vue`]
  const file = fetchPageFiles(path.replace('/pages/', ''))
  return file ? () => import(/* @vite-ignore */ file).then(wholePage) : undefined
}

/** A file that is still being copied to the server may be empty, which is no error by itself. */
function wholePage(page: { default: Component }) {
  if (!page.default) throw new SyntaxError('empty file')
  return page
}
