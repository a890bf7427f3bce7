/** The files of the pages' code in a build. */

const ENTRY_PAGE = 'production/list'

/** The page that the document was opened with. */
export function openedPage() {
  return /^#?\/?(?:pages\/)?([^?]*)/.exec(location.hash)![1] || ENTRY_PAGE
}

/** Lets the browser fetch all files of a page at once, and gives its own; nothing where there is no such page. */
export function fetchPageFiles(page: string): string | undefined {
  const { folder, pages } = window.built ?? { folder: '', pages: {} }
  const shared = pages[page]
  if (shared === undefined) return
  const own = `pages/${page}`
  const [address] = [own, ...shared.split(' ').filter(Boolean)].map((file) => preload(`${folder}${file}.js`))
  return address
}

/** Gives the whole address. */
export function preload(file: string) {
  const link = document.createElement('link')
  // Safari has learnt the first word late.
  link.rel = link.relList.supports('modulepreload') ? 'modulepreload' : 'preload'
  link.as = 'script'
  link.crossOrigin = ''
  link.href = file
  document.head.append(link)
  return link.href
}
