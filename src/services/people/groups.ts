/** Departments and positions: what people belong to. Both are kept in the same way, and allow things to their members. */
import type { Work } from '@/core/action'
import { addition } from '@/core/addition'
import { get, post, refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findAllRows, type ListAddress } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { t } from '@/core/translation'
import { departmentsPage, positionsPage, type Department, type Position } from './staff'

function groupsAt<Group extends Department | Position>(path: string, page: ListAddress<Group>, start: object = {}) {
  async function list(): Promise<Group[]> {
    return rowsIn((await post<Listed<Group>>(page, { pageNo: 1, pageSize: 999 })).data)
  }
  async function read(id: Id): Promise<Group> {
    const { data } = await get<Group | null>(`${path}/get`, { id })
    if (!data) throw refused(t('app.already-deleted'))
    return data
  }
  /** Replaces the record. What has been changed since it was read comes back with it: read it anew before. */
  const edit = (record: Group) => post(`${path}/edit`, record)

  return {
    list,
    get: read,
    edit,

    /** `reload` shows what an earlier try has added, where the name is another one by now. */
    addition: (name: string, reload: () => unknown) =>
      addition({
        about: 'group',
        works: [`add ${path} ${name}`],
        wish: name,
        send: () => post(`${path}/create`, { name, ...start }),
        latest: list,
        isSent: (group) => group.name === name,
        reload,
      }),

    /** Changes only the name, and leaves the permissions as they are now. */
    renaming: (id: Id, name: string): Work => ({
      about: `rename ${id}`,
      send: async () => edit({ ...(await read(id)), name }),
      arrived: async () => (await read(id)).name === name,
    }),

    removal: (id: Id): Work => ({
      about: 'remove',
      send: () => post(`${path}/del`, { ids: id }),
      arrived: async () => !(await list()).some((group) => sameId(group.id, id)),
    }),
  }
}

/** All of this company's are on the top level. */
export const departments = groupsAt<Department>('/company/dep', departmentsPage, { pid: -1 })
export const positions = groupsAt<Position>('/company/position', positionsPage)

/** All departments under their labels, which come only where nothing else is asked for, not even a page. */
export async function labelledDepartments() {
  const rows = await findAllRows(departmentsPage, {})
  return rows.map((department) => ({ ...department, name: department.label ?? department.name }))
}
