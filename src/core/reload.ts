/** Lists load anew whenever their page shows, since the pages above it may have changed what they show. */
import { onPageShow } from '@/screen/page'
import { removeStored, getStored } from '@/screen/storage'
import type { HandOver } from './hand-over'

type Signal = keyof HandOver

interface ReloadOptions {
  /** Stored signals with which pages ask for a reload that nothing may prevent. They are taken away. */
  signal?: Signal | Signal[]
  /** The list loads at first, and then only at such a signal. */
  onlyAtSignal?: boolean
  /** While this is true, the list stays as it is. */
  isBusy?: () => boolean
}

export function useReloadOnShow(reload: () => unknown, { signal, onlyAtSignal, isBusy }: ReloadOptions = {}) {
  let skipOnce = false
  let isLoaded = false

  onPageShow(() => {
    const isSkipped = skipOnce
    skipOnce = false
    const found = [signal ?? []].flat().filter((name) => getStored(name))
    found.forEach(removeStored)
    const isWanted = found.length > 0
    if (!isWanted && (isSkipped || isBusy?.() || (onlyAtSignal && isLoaded))) return
    isLoaded = true
    return reload()
  })

  return {
    /** Called before a page opens that changes nothing here: the list then stays where the user left it. */
    skipListRefreshOnce() {
      skipOnce = true
    },
    /** Called before a page opens that leads to another such list, which would take the signal for itself. */
    reloadNextTime() {
      isLoaded = false
    },
  }
}
