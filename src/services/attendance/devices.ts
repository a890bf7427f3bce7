/** The machines at which staff clock in with their face. */
import { post, type Rows } from '@/core/http'
import { listAt } from '@/core/paged-list'

export interface AttendanceDevice {
  id: number
  name?: string
}

export const devicesPage = listAt<AttendanceDevice>('/garment/checking/equ/page')

export async function hasDevices(): Promise<boolean> {
  const { data } = await post<Partial<Rows<AttendanceDevice>> | null>(devicesPage, {})
  return !!data?.rows?.length
}
