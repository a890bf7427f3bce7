/** The machines at which staff clock in with their face. */
import type { Work } from '@/core/action'
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { saying } from './answers'

export interface AttendanceDevice {
  id: number
  name?: string
  sn: string
  mac?: string
  /** As the back end writes it. */
  online_status?: string
  /** How many faces the machine knows. */
  sync_num?: number
  company_id?: number
}

const PATH = '/garment/checking/equ'

const devicesPage = listAt<AttendanceDevice>(`${PATH}/page`)

/** All of them, in one answer. */
export const listDevices = () => findRows(devicesPage, {})

export const hasDevices = async () => !!(await listDevices()).rows.length

const isThere = async (isMeant: (device: AttendanceDevice) => boolean) => (await listDevices()).rows.some(isMeant)

export const deviceAddition = (name: string, sn: string, reload: () => unknown): Work => ({
  send: () => saying(post(`${PATH}/create`, { name, sn })),
  about: `add ${sn}`,
  async arrived() {
    const added = (await listDevices()).rows.find((device) => device.sn === sn)
    if (!added || added.name === name) return !!added
    void reload()
    return t('salary.earlier-arrived')
  },
})

/** Without a name, the one that it has stays. */
export const deviceRenaming = ({ id, sn, company_id }: AttendanceDevice, name?: string): Work => ({
  send: () => saying(post(`${PATH}/edit`, { name, sn, id, company_id })),
  about: `rename ${id}`,
  arrived: () => isThere((device) => sameId(device.id, id) && (!name || device.name === name)),
})

export const deviceRemoval = (id: Id): Work => ({
  send: () => saying(post(`${PATH}/del`, { ids: id }), t('model.Deleted-successfully')),
  about: `delete ${id}`,
  arrived: async () => !(await isThere((device) => sameId(device.id, id))),
})

/** Sends everybody's face to all machines. */
export const syncFaces = () => saying(post(`${PATH}/syc`, {}))
