/** How the labels of tickets look: chosen on a page of its own, and kept for the next visits. */
import { computed, shallowRef } from 'vue'
import { tellReason } from '@/core/action'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { usePageResult } from '@/core/page-result'
import { getStored, setStored, withQuery } from '@/screen'
import { getTemplate, type LabelRow } from '@/services/printing/label-templates'
import { nameOfStyle, styleCalled, type Paper } from '@/services/printing/print-job'
import { rowsForTickets, type LabelChoice, type PrintableOrder } from '@/services/printing/ticket-print'

interface ChosenTemplate {
  id: Id
  name: string
  size: Paper
}

export function useLabelStyle() {
  const { eventTo } = usePageResult()
  const choice = shallowRef<Partial<LabelChoice>>(
    getStored('eventInfo') ?? { size: '40*80', style: nameOfStyle('one') },
  )
  const paper = computed(() => choice.value.size ?? '40*80')
  /** A built-in layout. It may have been chosen in another language. */
  const style = computed(() => styleCalled(choice.value.style))
  /** One of the factory's own, in the place of a built-in layout. */
  const template = shallowRef<ChosenTemplate>()
  let rows: LabelRow[] = []
  /** As the user reads it: the paper, and the name of the layout or template. Empty as long as there is neither. */
  const name = computed(() => {
    if (template.value) return `${template.value.size} ${template.value.name}`
    return style.value ? `${paper.value} ${nameOfStyle(style.value)}` : ''
  })

  function setTemplate(chosen?: ChosenTemplate) {
    template.value = chosen
    rows = []
    void loadRows()
  }
  async function loadRows() {
    const chosen = template.value
    if (!chosen) return
    try {
      const loaded = await getTemplate(chosen.id)
      // The user may have chosen another one meanwhile.
      if (template.value === chosen) rows = rowsForTickets(loaded.rows)
    } catch (failure) {
      // Those from before will do.
      if (rows.length) return
      tellReason(failure)
      toast('模板加载失败')
    }
  }
  const stored = getStored<ChosenTemplate>('customTpl')
  if (stored?.id) setTemplate(stored)

  function take(chosen: LabelChoice) {
    const own = chosen.tplType === 'custom' ? { id: chosen.tplId, name: chosen.tplName, size: chosen.size } : undefined
    choice.value = chosen
    setTemplate(own)
    setStored('customTpl', own)
    setStored('eventInfo', chosen)
    setStored('style', name.value)
    return true
  }

  return {
    name,
    paper,
    style,
    template,
    /** The rows of the chosen template, which may have been changed since it was chosen. */
    async getRows() {
      await loadRows()
      return rows
    },
    /** Opens the page to choose on. Its samples show the order; hundreds of tickets would be too much to hand over. */
    choose(order: Partial<PrintableOrder> = {}) {
      const { gongfeis: _tickets, ...shown } = order
      const query = { size: paper.value, style: style.value ? nameOfStyle(style.value) : '' }
      eventTo(withQuery('/pages/production/selectLabel', query), take, {}, shown)
    },
  }
}
