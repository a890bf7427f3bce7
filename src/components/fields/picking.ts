/** Pictures that may still be on their way when the form that holds them is sent. */
import { computed, shallowRef } from 'vue'
import { t } from '@/core/translation'
import { confirm, globals } from '@/screen'

/** For the page of one or more `<dromix-form-upload1 @picking="setPicking">`. */
export function usePicking() {
  /** The fields whose last pick isn't over. */
  const fields = shallowRef<symbol[]>([])

  return {
    /** The form has to wait. Not so in the phone app, which may never answer a pick that was cancelled. */
    isPicking: computed(() => !globals.isApp && fields.value.length > 0),
    setPicking(isPicking: boolean, field: symbol) {
      const others = fields.value.filter((other) => other !== field)
      fields.value = isPicking ? [...others, field] : others
    },
    /** Whether the form can be sent as it is. In the phone app the user decides, once for each pick. */
    async isComplete() {
      if (!fields.value.length) return true
      if (!globals.isApp || !(await confirm(t('common.picture-on-its-way')))) return false
      fields.value = []
      return true
    },
  }
}
