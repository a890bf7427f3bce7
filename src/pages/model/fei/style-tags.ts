/** The style that an order is cut from, and what of it can be put into the grid. */
import { computed, ref, watch } from 'vue'
import { tellUnsaved } from '@/core/action'
import { handOver } from '@/core/hand-over'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { usePagedList } from '@/core/paged-list'
import { useRecord } from '@/core/record'
import { t } from '@/core/translation'
import { onPageShow } from '@/screen'
import type { SizeTag } from '@/services/orders/cutting'
import { dictionaryPage } from '@/services/styles/dictionaries'
import { editStyle, getLiveStyle, getStyle, type Style } from '@/services/styles/styles'
import { addEntry } from '../components/entries'

export function useStyleTags() {
  const wanted = ref<Id>('')
  const { record: style, load, end } = useRecord(() => getStyle(wanted.value), { onDemand: true })
  const colours = ref<{ name: string }[]>([])
  const sizes = ref<SizeTag[]>([])
  watch(style, (chosen) => {
    colours.value = (chosen?.colors ?? []).map((name) => ({ name }))
    sizes.value = (chosen?.dimensions ?? []).map((name) => ({ name, select: false }))
  })

  const forgetStyle = () => (style.value = undefined)

  // A size that is added here goes into the first section of the dictionary.
  const { rows: groups, getList } = usePagedList(dictionaryPage('dimension'))
  onPageShow(() => getList(1))

  let lastSave: Promise<unknown> = Promise.resolve()

  /**
   * The style keeps what was added to it here, and whatever others have changed of it meanwhile. It is saved as a whole,
   * so each save waits for the one before, which it would take back.
   */
  function saveStyle(change: (style: Style) => Partial<Style>) {
    const { id } = style.value!
    const save = async () => {
      const now = await getLiveStyle(id)
      return editStyle({ ...now, ...change(now) })
    }
    lastSave = lastSave.then(save).then(
      ({ msg }) => {
        // The list of styles saves whole records. The one that it has would take this back.
        handOver('model_list_refresh_after_save', '1')
        toast(msg)
      },
      (failure) => tellUnsaved(failure, t('model.Edit-failed')),
    )
  }

  /** The style would have it twice, and its orders two columns of one size. */
  function isTaken(tags: { name: string }[], name: string) {
    const isThere = tags.some((tag) => tag.name === name)
    if (isThere) toast(t('model.name-taken', { name }))
    return isThere
  }

  return {
    style,
    isLoading: computed(() => !!wanted.value && end.value.page.more === 'loading'),
    colours,
    sizes,

    loadStyle(id: Id) {
      wanted.value = id
      forgetStyle()
      return load()
    },
    forgetStyle,

    /** False when it has failed, of which the user knows. */
    async addColor(name: string) {
      if (isTaken(colours.value, name) || !(await addEntry('color', { name }))) return false
      colours.value.push({ name })
      saveStyle(({ colors, colors_img }) => ({
        colors: [...(colors ?? []), name],
        colors_img: [...(colors_img ?? []), { color: name, img: '' }],
      }))
    },
    async addSize(name: string) {
      const pid = groups.value[0]?.children?.[0]?.id ?? 0
      if (isTaken(sizes.value, name) || !(await addEntry('dimension', { name, pid }))) return false
      sizes.value.push({ name, select: false })
      saveStyle(({ dimensions }) => ({ dimensions: [...(dimensions ?? []), name] }))
    },
  }
}
