import type { GetManualChunk, ManualChunkMeta } from 'rollup'

/**
 * What nearly every page shows. It comes with the application script: it is a few KB, and a phone then asks the
 * server for a few files at its start, not for many.
 */
const EVERYWHERE = [
  /\/src\/components\/\w+\/(dromix-(nav-bar|fixed|bottom)|app-image|list-end|list-card|search-box|select-list)\.vue$/,
  /\/src\/core\/(action|paged-list|reload)\.ts$/,
  /\/vant\/es\/(button|icon|badge|loading|overlay|popup|switch)\/index/,
]

/** Opened most, so what it shares with others is there from the start, too. */
const ENTRY_PAGE = '/src/pages/production/list.vue'

/** A further file costs a page as much time as this many characters of code before they are made small. */
const FILE_COSTS = 15_000

/** Modules that go into one file, and the pages that need it. */
interface Group {
  modules: string[]
  size: number
  pages: Set<string>
}

let files: Map<string, string> | undefined

/** What several pages share lies in a few files; everything else goes with the page that uses it. */
export const chunkOf: GetManualChunk = (module, meta) => {
  files ??= filesOf(meta)
  return files.get(module)
}

function filesOf(meta: ManualChunkMeta) {
  const files = new Map<string, string>()
  for (const [at, { modules }] of groupsOf(meta).entries()) {
    for (const module of modules) files.set(module, at ? `shared${at}` : 'base')
  }
  // This runs before the application script, which finds all that both need there.
  const first = [...meta.getModuleIds()].filter((id) => id.endsWith('/src/first-read.ts'))
  for (const module of needsOf(first, meta)) files.set(module, 'first-read')
  return files
}

/** The application script comes first. */
function groupsOf(meta: ManualChunkMeta): Group[] {
  const all = [...meta.getModuleIds()]
  const sizeOf = (module: string) => meta.getModuleInfo(module)!.code?.length ?? 0
  const start = all.filter((id) => id.endsWith('/src/main.ts') || EVERYWHERE.some((place) => place.test(id)))
  const pages = all.filter((id) => meta.getModuleInfo(id)!.isEntry && /\/src\/pages\//.test(id))

  const base: Group = { modules: [...needsOf(start, meta)], size: 0, pages: new Set(pages) }
  const users = new Map<string, string[]>()
  for (const page of pages) {
    for (const module of needsOf([page], meta)) users.set(module, [...(users.get(module) ?? []), page])
  }
  for (const module of base.modules) users.delete(module)

  // Modules that the same pages need.
  const groups = new Map<string, Group>()
  for (const [module, pages] of users) {
    if (pages.length < 2) continue
    if (pages.some((page) => page.endsWith(ENTRY_PAGE))) {
      base.modules.push(module)
      continue
    }
    const name = pages.join()
    if (!groups.has(name)) groups.set(name, { modules: [], size: 0, pages: new Set(pages) })
    groups.get(name)!.modules.push(module)
    groups.get(name)!.size += sizeOf(module)
  }
  return join([base, ...groups.values()], meta)
}

/** Joins groups, the smallest first, as long as pages lose less by code that they don't need than by more files. */
function join(groups: Group[], meta: ManualChunkMeta): Group[] {
  for (const small of [...groups].sort((a, b) => a.size - b.size)) {
    if (small === groups[0]) continue
    const gains = groups.map((other) => (other === small ? 0 : gain(small, other)))
    const other = groups[gains.indexOf(Math.max(...gains))]!
    if (Math.max(...gains) <= 0 || needEachOther(small, other, groups, meta)) continue
    other.modules.push(...small.modules)
    other.size += small.size
    small.pages.forEach((page) => other.pages.add(page))
    groups = groups.filter((group) => group !== small)
  }
  return groups
}

function gain(a: Group, b: Group) {
  const both = [...a.pages].filter((page) => b.pages.has(page)).length
  return both * FILE_COSTS - (b.pages.size - both) * a.size - (a.pages.size - both) * b.size
}

/** Whether one of them needs the other by way of a third: joined, the two files would wait for each other. */
function needEachOther(a: Group, b: Group, groups: Group[], { getModuleInfo }: ManualChunkMeta) {
  const home = new Map(groups.flatMap((group) => group.modules.map((module) => [module, group])))
  const neighbours = (group: Group) =>
    new Set(group.modules.flatMap((module) => getModuleInfo(module)!.importedIds.map((id) => home.get(id)!)))
  const leads = (from: Group, to: Group) => {
    const found = new Set([...neighbours(from)].filter((group) => group && group !== from && group !== to))
    for (const group of found) for (const next of neighbours(group)) if (next) found.add(next)
    return found.has(to)
  }
  return leads(a, b) || leads(b, a)
}

/** These modules with all that they import. */
function needsOf(modules: string[], { getModuleInfo }: ManualChunkMeta) {
  const found = new Set(modules)
  for (const module of found) for (const id of getModuleInfo(module)!.importedIds) found.add(id)
  return found
}
