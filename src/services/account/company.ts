/** The company that the signed-in user works for. */
import { post } from '@/core/http'

export interface Company {
  name?: string
  sn?: string
  address?: string
}

export async function getCompany(): Promise<Company | null> {
  const { data } = await post<{ user?: { company?: Company | null } | null } | null>('/admin/user/userInfo', {})
  return data?.user?.company ?? null
}
