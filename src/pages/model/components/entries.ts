/** Names come into the factory's dictionaries and leave them. */
import { act } from '@/core/action'
import { t } from '@/core/translation'
import { entryAddition, entryRemoval, type Dictionary, type NamedEntry } from '@/services/styles/dictionaries'

/** Says that the name was added, and resolves true when it is there. */
export const addEntry = (kind: Dictionary, entry: { name: string; pid?: number }) =>
  act(entryAddition(kind, entry), { done: t('model.Added-successfully') })

/** Asks first, and resolves true when the name is gone. */
export const deleteEntry = (kind: Dictionary, entry: NamedEntry, ask: string) =>
  act(entryRemoval(kind, entry), {
    ask,
    title: t('model.prompt'),
    deletes: true,
    done: t('model.Deleted-successfully'),
  })
