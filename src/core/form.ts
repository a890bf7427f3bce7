import { computed, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { useOneRun } from './action'
import { toast } from './navigation'

interface FormOptions<Field extends string> {
  /** What is wrong with each field, in the order in which the user is to be told. */
  faults: () => { [field in Field]: string | false }
  /** Saves, and tells how it went. */
  save: () => Promise<boolean | void>
  /** All that the form is to show has come, and nothing is on its way: only then can it be saved. */
  isReady?: MaybeRefOrGetter<unknown>
}

/** A form is saved once at a time, and not before all of it has loaded. Of its faults the first one is told, and marked. */
export function useForm<Field extends string>({ faults, save, isReady = true }: FormOptions<Field>) {
  const { run, isTaken } = useOneRun(save)
  const told = ref<Field>()

  function submit() {
    const found = Object.entries(faults()) as [Field, string | false][]
    const [field, fault] = found.find(([, fault]) => fault) ?? []
    told.value = field
    if (fault) toast(fault)
    else if (toValue(isReady)) void run()
  }

  return {
    /** The field whose fault was told, until it is mended: `<form-line :error="fault === 'name'">`. */
    fault: computed(() => (told.value && faults()[told.value] ? told.value : undefined)),
    /** For `<w-fixed-btn v-bind="button">`. */
    button: computed(() => ({ loading: isTaken.value || !toValue(isReady), onBtn: submit })),
    submit,
  }
}
