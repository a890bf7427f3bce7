/** A person as pages hold them: a staff record, or a shorter one of the page's own making. */
export interface Person {
  realname?: string
  name?: string
  mobile?: string
  pos?: { name?: string } | null
  posName?: string
}

export function personName({ realname, name }: Person): string {
  return realname || name || ''
}

/** Mobile number and position, as far as they are known. */
export function personDetail({ mobile, pos, posName }: Person): string {
  return [mobile, pos?.name || posName].filter(Boolean).join(' · ')
}
