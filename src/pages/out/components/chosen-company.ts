/** The company whose orders a page is about, as its address names it. */
import { readHandOver } from '@/core/hand-over'
import { sameId } from '@/core/ids'
import { usePage } from '@/screen'

/**
 * The sender's pages call it by another name than the workshop's, and each takes the other one too. What it is called,
 * where the address leaves that out, the user has tapped before.
 */
export function useChosenCompany(key: 'settle_selected_company' | 'receive_settle_selected_company') {
  const { companyId: id, outgoingCompanyId, companyName: name } = usePage().query
  const companyId = (key === 'settle_selected_company' ? outgoingCompanyId || id : id || outgoingCompanyId) || ''
  const chosen = readHandOver(key)
  return { companyId, companyName: name || (sameId(chosen?.id, companyId) ? chosen!.name : '') }
}
