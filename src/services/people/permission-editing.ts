/** Changing what a position, a department or several departments allow their people. */
import { layChanges, layList, savingChanges } from '@/core/changes'
import { findByIds } from '@/core/find-by-ids'
import { sameId, type Id } from '@/core/ids'
import type { Power } from '@/store/permissions'
import { departments, type positions } from './groups'
import { permissionsIn, PERMISSIONS } from './permissions'
import { getStaff, staffPage, type Department, type Position } from './staff'

type Group = Department | Position
type Codes = Group['app_power']

/** The departments in which these people work. */
export async function departmentsOf(people: Id[]) {
  const staff = (await findByIds(staffPage, people)) ?? (await Promise.all(people.map((id) => getStaff(id))))
  return (await departments.list()).filter(({ id }) => staff.some((person) => sameId(person?.dep_id, id)))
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

/** Reads the groups, and gives them with the function that saves them, one after the other, up to the first failure. */
export async function editPermissions(service: typeof departments | typeof positions, ids: Id[]) {
  async function read(id: Id): Promise<Group> {
    const group = await service.get(id)
    return { ...group, app_power: permissionsIn(group.app_power) }
  }
  const app_power = (before: Codes, after: Codes, now: Codes) => permissionsIn(layList(before!, after!, now!))
  const groups = await Promise.all(ids.map(read))
  // Each by itself: one may be saved and the next refused.
  const savers = groups.map((loaded, at) =>
    savingChanges({
      loaded,
      read: () => read(ids[at]!),
      lay: (before, after, now) => layChanges(before, after, now, { app_power }),
      write: service.edit,
    }),
  )

  async function save(changed: Group[]) {
    const answers = []
    for (const [at, saveGroup] of savers.entries()) answers.push(await saveGroup(changed[at]!))
    return answers[0]!
  }
  return { groups, save }
}
