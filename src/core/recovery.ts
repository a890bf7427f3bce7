import { onPageRecovery, usePage } from '@/screen/page'
import { emit } from '@/screen/page-stack'

/**
 * What has failed with other loads of its page runs again when one of them succeeds, once: so one "try again" brings
 * back the whole page. Gives what to call when a load that had failed succeeds.
 */
export function useRecovery(hasFailed: () => unknown, again: () => unknown) {
  const page = usePage()
  let isWoken = false
  onPageRecovery(async () => {
    if (!hasFailed()) return
    isWoken = true
    await again()
    isWoken = false
  })
  return () => isWoken || emit(page, 'recovery')
}
