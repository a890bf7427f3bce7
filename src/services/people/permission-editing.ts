/** Changing what a position, a department or several departments allow their people. */
import { layChanges, layList, savingChanges } from '@/core/changes'
import { sameId, type Id } from '@/core/ids'
import type { Power } from '@/store/permissions'
import { departments, type positions } from './groups'
import { permissionsIn, PERMISSIONS } from './permissions'
import { findStaff, type Department, type Position } from './staff'

type Group = Department | Position
type Codes = Group['app_power']

/** The departments in which these people work. */
export async function departmentsOf(people: Id[]) {
  const query = { pageNo: 1, pageSize: people.length, filter: { id: people }, op: { id: 'IN' } }
  const [{ rows }, all] = await Promise.all([findStaff(query), departments.list()])
  return all.filter(({ id }) => rows.some(({ dep_id }) => sameId(dep_id, id)))
}

/** Whether all of these groups allow something. Nothing where only some of them do. */
export function isAllowed(groups: Group[], code: Power): boolean | undefined {
  const allowing = groups.filter(({ app_power }) => app_power?.includes(code)).length
  return allowing === groups.length || (allowing ? undefined : false)
}

/** What the user wants to be allowed or not. All else stays as each group has it. */
export type Wishes = Map<Power, boolean>

export function withWishes(groups: Group[], wishes: Wishes): Group[] {
  return groups.map((group) => ({
    ...group,
    app_power: PERMISSIONS.filter((code) => wishes.get(code) ?? group.app_power?.includes(code)),
  }))
}

/** Reads the groups, and gives them with the function that saves them. */
export async function editPermissions(service: typeof departments | typeof positions, ids: Id[]) {
  async function read() {
    const groups: Group[] = await Promise.all(ids.map(service.get))
    return groups.map((group) => ({ ...group, app_power: permissionsIn(group.app_power) }))
  }
  async function write(groups: Group[]) {
    const answers = []
    for (const group of groups) answers.push(await service.edit(group))
    return answers[0]!
  }
  const app_power = (before: Codes, after: Codes, now: Codes) => permissionsIn(layList(before!, after!, now!))
  const lay = (before: Group[], after: Group[], now: Group[]) =>
    now.map((group, at) => layChanges(before[at]!, after[at]!, group, { app_power }))

  const groups: Group[] = await read()
  return { groups, save: savingChanges({ loaded: groups, read, lay, write }) }
}
