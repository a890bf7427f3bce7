/** The company whose orders a page is about, as its address names it. */
import { readHandOver } from '@/core/hand-over'
import { sameId } from '@/core/ids'
import { usePage } from '@/screen'

/** A name that the address leaves out is the one that the user has tapped before. */
export function useChosenCompany(key: 'settle_selected_company' | 'receive_settle_selected_company') {
  const { companyId: id, outgoingCompanyId, companyName: name } = usePage().query
  const companyId = id || outgoingCompanyId || ''
  const chosen = readHandOver(key)
  return { companyId, companyName: name || (sameId(chosen?.id, companyId) ? chosen!.name : '') }
}
