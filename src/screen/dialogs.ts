/** Questions and notices that wait for the user. Their code is fetched with the first one. */
import { withLoading } from './loading'

export interface DialogOptions {
  title?: string
  confirmText?: string
  cancelText?: string
  /** The confirm button deletes something, and is red. */
  deletes?: boolean
}

interface Question extends DialogOptions {
  /** What the confirm button does. The question stays until this gives true. */
  work?: () => Promise<boolean>
}

/** Ends the question that stands there, since there is one dialog: what comes next takes its place. */
let giveWay = () => {}

/**
 * Asks, and resolves true for the confirm button. Where its code doesn't come, of which the user is told, nobody agrees,
 * nor where something else is shown before the answer. A question whose work has begun ends as that does.
 */
export async function confirm(message: string, { work, ...options }: Question = {}): Promise<boolean> {
  const kit = await withLoading(import('./dialog-kit')).catch(() => undefined)
  if (!kit) return false
  giveWay()
  return new Promise((resolve) => {
    giveWay = () => resolve(false)
    function run(work: () => Promise<boolean>) {
      const running = work()
      const isReplaced = new Promise<false>((free) => {
        giveWay = () => {
          free(false)
          resolve(running)
        }
      })
      return Promise.race([running, isReplaced])
    }

    kit
      .showConfirmDialog({
        title: options.title,
        message,
        confirmButtonText: options.confirmText,
        cancelButtonText: options.cancelText,
        confirmButtonColor: options.deletes ? 'var(--danger)' : undefined,
        beforeClose: (action) => action !== 'confirm' || !work || run(work),
      })
      .then(
        () => resolve(true),
        () => resolve(false),
      )
  })
}

/** Tells something that the user must have read. */
export async function notify(message: string, options: DialogOptions = {}): Promise<void> {
  const { showDialog } = await withLoading(import('./dialog-kit'))
  giveWay()
  await showDialog({ title: options.title, message, confirmButtonText: options.confirmText })
}
