/** Rows that a list asks for again and again, each time with another question. */
import { ref, shallowReactive } from 'vue'
import { tellReason } from './action'
import type { Rows } from './http'
import { toast } from './navigation'
import { t } from './translation'

/** Keeps the answer to the latest question. Until it comes, and when it fails to, the rows before it stay. */
export function useLatestRows<Row>() {
  const nothing = { rows: [] as Row[], total: 0, loading: false, failed: false }
  let latest = 0

  const list = shallowReactive({
    ...nothing,
    async ask(question: Promise<Rows<Row>>) {
      const number = ++latest
      Object.assign(list, { loading: true, failed: false })
      const answer = await question.catch((failure) => {
        if (number === latest) tellReason(failure)
      })
      if (number !== latest) return
      Object.assign(list, answer, { loading: false, failed: !answer })
      if (!answer) toast(t('salary.Failed-to-retrieve-data'))
    },
    clear() {
      latest++
      Object.assign(list, nothing)
    },
  })
  return list
}

const STEP = 10

/** A list that is always loaded from its first row, ten rows longer each time. */
export function useGrowingRows<Row>(load: (pageSize: number) => Promise<Rows<Row>>) {
  const list = useLatestRows<Row>()
  const pageSize = ref(STEP)
  const reload = () => list.ask(load(pageSize.value))

  return {
    list,
    isMore: () => list.total > pageSize.value,
    reload,
    more() {
      // What has failed is asked for once more.
      if (!list.failed) pageSize.value += STEP
      return reload()
    },
  }
}
