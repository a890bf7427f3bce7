/** Whose wages a page shows: of whoever its address names, else of whoever is signed in. */
import { ApiFailure } from '@/core/http'
import { useRecord } from '@/core/record'
import { t } from '@/core/translation'
import { usePage } from '@/screen'
import { useUserStore } from '@/store/user'

export function usePerson() {
  const asked = parseInt(String(usePage().query.id), 10) || undefined
  const { getUserInfo } = useUserStore()

  const { record: person, end } = useRecord(async () => {
    const user = (await getUserInfo())?.user
    if (!user?.company_id) throw new ApiFailure({ msg: t('salary.Failed-to-obtain') })
    return { companyId: user.company_id, staffId: asked ?? user.id }
  })
  return { asked, person, end }
}
