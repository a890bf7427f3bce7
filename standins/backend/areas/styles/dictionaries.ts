/** The dictionaries behind the style form. */
import en from '../../../../src/locales/en/salary'
import type { Call, Endpoints } from '../../answers'
import { collection } from '../../collection'
import { colours, CUSTOM, parts, sizes, styleNames, type Entry } from '../../factory/styles/dictionaries'
import type { Table } from '../../table'

/** Names in sections, and those in groups. Those that a factory adds belong to the first section. */
function tree(path: string, table: Table<Entry>): Endpoints {
  // Entries are linked by pid: 0 marks a group, a group's id marks a section, and a section's id
  // marks a name.
  const under = (above: number) => table.rows.filter(({ pid }) => pid === above)

  function withEntries({ id, name, pid }: Entry, translate: Call['translate']): object {
    const children = under(id).map((entry) => withEntries(entry, translate))
    // The custom entry is translated for the user; all other names are shown as stored.
    const shown = name === CUSTOM ? translate([CUSTOM, en['salary.Custom-Name']]) : name
    // For an entry with nothing under it, the length 0 is spread, which adds no key, so children
    // is left out rather than sent empty.
    return { id, name: shown, pid, ...(children.length && { children }) }
  }

  return {
    ...collection(path, table),
    [`POST ${path}/page`]: ({ translate }) => under(0).map((group) => withEntries(group, translate)),
    // Without the groups and their sections.
    [`POST ${path}/list`]: () => {
      // With group 1 (pid 0), section 5 (pid 1) and name 9 (pid 5), the filter drops 1 for its pid
      // of 0 and 5 for lying right under a group, and leaves 9.
      const groups = under(0).map(({ id }) => id)
      return table.rows.filter(({ pid }) => pid && !groups.includes(pid))
    },
    [`POST ${path}/create`]: ({ body: { name, pid } }) => {
      // A missing pid or 0 falls back to the first section of the first group, so the table must
      // have at least one group with a section in it.
      const section = pid > 0 ? pid : under(under(0)[0]!.id)[0]!.id
      return table.add({ name, pid: section, is_sys: 0 }).id
    },
  }
}

export const dictionaries: Endpoints = {
  ...tree('/garment/style/name', styleNames),
  ...tree('/garment/style/dimension', sizes),
  ...tree('/garment/style/part', parts),
  ...collection('/garment/style/color', colours),
  'POST /garment/style/color/create': ({ body: { name } }) => colours.add({ name, is_sys: 0 }).id,
}
