/** Lists load anew whenever their page shows, since the pages above it may have changed what they show. */
import { onPageShow } from '@/screen/page'
import { removeStored, getStored } from '@/screen/storage'

interface ReloadOptions {
  /** A stored signal with which a page asks for a reload that nothing may prevent. It is taken away. */
  signal?: string
  /** While this is true, the list stays as it is. */
  isBusy?: () => boolean
}

export function useReloadOnShow(reload: () => unknown, { signal, isBusy }: ReloadOptions = {}) {
  let skipOnce = false

  onPageShow(() => {
    const isSkipped = skipOnce
    skipOnce = false
    const isWanted = !!signal && !!getStored(signal)
    if (isWanted) removeStored(signal!)
    if (isWanted || !(isSkipped || isBusy?.())) return reload()
  })

  return {
    /** Called before a page opens that changes nothing here: the list then stays where the user left it. */
    skipListRefreshOnce() {
      skipOnce = true
    },
  }
}
