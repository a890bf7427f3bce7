import type { Plugin, Rolldown } from 'vite'

/**
 * What nearly every page shows, and the entry page doesn't bring along by itself. It comes with the application
 * script: a phone then asks the server for a few files at its start, not for many.
 */
const EVERYWHERE = [/\/src\/components\/bars\/dromix-bottom\.vue$/, /\/vant\/es\/popup\/index/]

/** What it shares with others is there from the start, too. */
const ENTRY_PAGE = '/src/pages/production/list.vue'

/**
 * Pages that are opened most count as much as so many others: every worker clocks in twice a day, looks up his wages
 * and scans. So do the largest ones, for which no byte is to spare. The numbers were found by trying: `npm test` says which
 * page has become too heavy.
 */
const COUNTS: [page: string, times: number][] = [
  [ENTRY_PAGE, 400],
  ['/src/pages/attendance-worker/attendanceWorker.vue', 150],
  ['/src/pages/remuneration/salary-detail.vue', 60],
  ['/src/pages/my/phoneScanning/phoneScanning.vue', 20],
  ['/src/pages/model/fei/index.vue', 30],
  ['/src/pages/attendance-worker/workerRecord.vue', 10],
  ['/src/pages/production-schedule/index.vue', 10],
  ['/src/pages/production/print.vue', 10],
]

/** A further file costs a page as much time as this many characters of code before they are made small. */
const FILE_COSTS = 5_000

const HERE = process.cwd().replaceAll('\\', '/')

/** Modules that go into one file, and the pages that need it. */
interface Group {
  modules: string[]
  size: number
  pages: Set<string>
}

/** All modules by their ids. The bundler takes seconds to be asked for each one again and again. */
type Modules = Map<string, Rolldown.ModuleInfo>

/** What several pages share lies in a few files; everything else goes with the page that uses it. */
export function chunks(): Plugin {
  let files: Map<string, string>
  const codeSplitting: Rolldown.CodeSplittingOptions = {
    groups: [{ name: (module) => files.get(module) }],
    includeDependenciesRecursively: false,
  }
  return {
    name: 'chunks',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting } } } }),
    buildEnd() {
      // They come in another order for each folder that the project lies in.
      const ids = [...this.getModuleIds()].sort()
      files = filesOf(new Map(ids.map((id) => [id, this.getModuleInfo(id)!])))
    },
  }
}

function filesOf(all: Modules) {
  const files = new Map<string, string>()
  // What most pages need comes first: the document has the shortest marks for the first files.
  const groups = groupsOf(all).sort((one, other) => other.pages.size - one.pages.size)
  for (const [at, { modules }] of groups.entries()) {
    // A page that others show as a part of theirs is still found by its route, whatever folder the project lies in.
    const page = modules.find((module) => isPage(all.get(module)!))
    const name = page ? /.*\/src\/(.*)\.vue/.exec(page)![1]! : at ? `shared${at}` : 'base'
    for (const module of modules) files.set(module, name)
  }
  return files
}

const isPage = ({ id, isEntry }: Rolldown.ModuleInfo) => isEntry && id.includes('/src/pages/')

/** The application script comes first. */
function groupsOf(all: Modules): Group[] {
  const ids = [...all.keys()]
  const start = ids.filter((id) => id.endsWith('/src/main.ts') || EVERYWHERE.some((place) => place.test(id)))
  const pages = ids.filter((id) => isPage(all.get(id)!))

  const base: Group = { modules: [...needsOf(start, all)], size: 0, pages: new Set(pages) }
  const users = new Map<string, string[]>()
  for (const page of pages) {
    for (const module of needsOf([page], all)) users.set(module, [...(users.get(module) ?? []), page])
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
    // The bundler names modules by their whole path: in any folder the same files must come out.
    groups.get(name)!.size += all.get(module)!.code!.replaceAll(HERE, '').length
  }
  return join([base, ...groups.values()], all)
}

/** Joins groups, the smallest first, as long as pages lose less by code that they don't need than by more files. */
function join(groups: Group[], all: Modules): Group[] {
  for (const small of [...groups].sort((a, b) => a.size - b.size)) {
    if (small === groups[0]) continue
    const needs = needsOfGroups(groups, all)
    const gains = groups.map((other) =>
      other === small || needEachOther(small, other, needs) ? 0 : gain(small, other, needs),
    )
    const best = Math.max(...gains)
    if (best <= 0) continue
    const other = groups[gains.indexOf(best)]!
    other.modules.push(...small.modules)
    other.size += small.size
    const pages = [...small.pages, ...other.pages]
    for (const needed of [...needs.get(small)!, ...needs.get(other)!]) for (const page of pages) needed.pages.add(page)
    groups = groups.filter((group) => group !== small)
  }
  return groups
}

type Needs = Map<Group, Set<Group>>

/** For each group those that have to come along, itself included. */
function needsOfGroups(groups: Group[], all: Modules): Needs {
  const home = new Map(groups.flatMap((group) => group.modules.map((module) => [module, group])))
  const importsOf = ({ modules }: Group) =>
    modules.flatMap((module) => all.get(module)!.importedIds).flatMap((id) => home.get(id) ?? [])
  const direct = new Map(groups.map((group) => [group, new Set(importsOf(group))]))
  return new Map(
    groups.map((group) => {
      const found = new Set([group])
      for (const each of found) for (const next of direct.get(each)!) found.add(next)
      return [group, found]
    }),
  )
}

function gain(a: Group, b: Group, needs: Needs) {
  const both = weightOf([...a.pages].filter((page) => b.pages.has(page)))
  return both * FILE_COSTS - burden(a, b, needs) - burden(b, a, needs)
}

const weightOf = (pages: string[]) => pages.reduce((sum, page) => sum + timesOpened(page), 0)

const timesOpened = (page: string) => COUNTS.find(([often]) => page.endsWith(often))?.[1] ?? 1

/** The code that pages of one group would load for nothing if they had to load the other, too. */
function burden(one: Group, other: Group, needs: Needs) {
  const strangers = [...one.pages].filter((page) => !other.pages.has(page))
  const sizes = [...needs.get(other)!].map(({ size, pages }) => size * weightOf(strangers.filter((p) => !pages.has(p))))
  return sizes.reduce((sum, size) => sum + size, 0)
}

/** Whether one of them needs the other by way of a third: joined, the two files would wait for each other. */
function needEachOther(a: Group, b: Group, needs: Needs) {
  const leads = (from: Group, to: Group) =>
    [...needs.get(from)!].some((third) => third !== from && third !== to && needs.get(third)!.has(to))
  return leads(a, b) || leads(b, a)
}

/** These modules with all that they import. */
function needsOf(modules: string[], all: Modules) {
  const found = new Set(modules)
  for (const module of found) for (const id of all.get(module)!.importedIds) found.add(id)
  return found
}
