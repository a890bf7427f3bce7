/** What the object storage holds, and who may add to it. */
import { randomUUID } from 'node:crypto'

/** Stands in stored addresses for the server that a request reached; whoever answers puts its name there. */
const SERVER = 'http://this-server'

const HOST = `${SERVER}/storage`

export interface StoredFile {
  type: string
  content: Buffer | string
}

export const files = new Map<string, StoredFile>()

/** Keeps a file under this path and gives its address. */
export function keep(path: string, file: StoredFile) {
  files.set(path, file)
  return `${HOST}/${path}`
}

export type Policy = ReturnType<typeof issuePolicy>

const issued = new Map<string, Policy>()

/** Permission to store one object under a name that nobody else has. */
export function issuePolicy() {
  const policy = {
    dir: 'uploads/',
    filename: randomUUID(),
    policy: randomUUID(),
    accessId: 'velquor-demo',
    signature: randomUUID(),
    success_action_status: '200',
    host: HOST,
  }
  issued.set(policy.policy, policy)
  return policy
}

/** Whether the fields of an upload keep to a policy. It holds for one upload. */
export function usePolicy({ key = '', ...fields }: Record<string, string>) {
  const policy = issued.get(fields.policy!)
  const isKept =
    policy &&
    policy.signature === fields.signature &&
    policy.accessId === fields.OSSAccessKeyId &&
    key.replace(/\.[^./]+$/, '') === policy.dir + policy.filename
  if (isKept) issued.delete(policy.policy)
  return !!isKept
}
