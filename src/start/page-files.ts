/** The files of the pages' code in a build. */

const ENTRY_PAGE = 'production/list'

/** Begins with all that the opened page will need, while the document is still being read. Only builds do that. */
export function fetchOpenedPage(built: NonNullable<typeof window.built>) {
  window.built = built
  const { folder, server } = built
  fetchPageFiles(/^#?\/?(?:pages\/)?([^?]*)/.exec(location.hash)![1] || ENTRY_PAGE)
  if (getCookie('isSecurity')) fetchAhead(`${folder}scrambler.js`)
  link('preconnect', getCookie('url') || server)
}

/** Lets the browser fetch all files of a page at once, and gives its own; nothing where there is no such page. */
export function fetchPageFiles(page: string): string | undefined {
  const { folder, pages, numbered, named } = window.built!
  const needed = pages[page]
  if (needed === undefined) return
  const files = [...needed].map((mark) => {
    const place = mark.charCodeAt(0) - ' '.charCodeAt(0)
    return named[place - numbered] ?? `shared${place}`
  })
  const [address] = [`pages/${page}`, ...files].map((file) => fetchAhead(`${folder}${file}.js`))
  return address
}

/** Lets the browser fetch a file of code. Gives its whole address. */
export function fetchAhead(file: string) {
  const { relList } = document.createElement('link')
  // Safari has learnt the first word late.
  return link(relList.supports('modulepreload') ? 'modulepreload' : 'preload', file)
}

function link(rel: string, href: string) {
  const link = document.createElement('link')
  Object.assign(link, { rel, href, as: 'script', crossOrigin: '' })
  document.head.append(link)
  return link.href
}
