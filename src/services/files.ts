/** Pictures and other files: picked on the device, uploaded, and named in records by their address. */
import { ApiFailure, get, uploadFile } from '@/core/http'
import { compressImage } from '@/core/pictures'
import { globals } from '@/screen/globals'
import { chooseFiles } from '@/screen/pictures'

/** A picture or file that has been uploaded. */
export interface UploadedImage {
  url: string
  path?: string
  /** These two come from the phone app only. */
  type?: 'image'
  size?: number
}

/** A picture of which only the address is known is that address alone. */
export type ImageList = (UploadedImage | string)[]

/** Permission to put one object into the storage. */
interface UploadPolicy {
  dir: string
  /** Without extension. */
  filename: string
  policy: string
  accessId: string
  signature: string
  success_action_status: string | number
  /** The storage's address, with or without a scheme. */
  host: string
}

const MOST_AT_ONCE = 9

/**
 * Lets the user pick pictures and uploads them. Gives those that have arrived, in the order of the pick: none when it
 * was cancelled. Fails when all have failed. The phone app may leave a cancelled pick unanswered.
 */
export async function chooseFile({ multiple = false, maxCount = 1 }): Promise<UploadedImage[]> {
  const count = multiple ? Math.min(maxCount, MOST_AT_ONCE) : 1
  if (!globals.isApp) return storeImages(await chooseFiles({ count }))
  const pictures = await uploadInApp('image', count)
  return pictures.map(({ path, url, size }) => ({ type: 'image', path, url, size }))
}

/** The phone app has the user pick files, and uploads them itself. */
function uploadInApp(accept: string, count: number): Promise<UploadedImage[]> {
  return new Promise((done, fail) => {
    sendMessageToApp('uploadFile', { accept, count }, ({ code, data, msg }) => {
      if (code === 200) done([].concat(data ?? []))
      else fail(new ApiFailure({ code, msg }))
      return true
    })
  })
}

/** One after another, to spare the phone and its connection. A picture that fails doesn't stop the others. */
async function storeImages(pictures: File[]) {
  const stored: UploadedImage[] = []
  let reason: unknown
  try {
    for (const picture of pictures) {
      // Two objects under one policy would have the same name.
      const { data: policy } = await get<UploadPolicy | undefined>('/upload/policy')
      if (!policy) throw new Error('获取 OSS 鉴权失败')
      await storeImage(picture, policy).then(
        (image) => stored.push(image),
        (failure) => console.warn('not uploaded', (reason = failure)),
      )
    }
  } catch (failure) {
    // Without a policy nothing more can follow. What has arrived stays.
    reason = failure
  }
  if (reason && !stored.length) throw reason
  return stored
}

async function storeImage(picture: File, policy: UploadPolicy): Promise<UploadedImage> {
  const extension = picture.name.split('.').pop()!.toLowerCase() || 'jpg'
  const name = `${policy.filename}.${extension}`
  const key = policy.dir + name
  const host = policy.host.startsWith('http') ? policy.host : `https://${policy.host}`
  const { status, data } = await uploadFile({
    url: host,
    name: 'file',
    file: await shrink(picture, name),
    formData: {
      key,
      signature: policy.signature,
      policy: policy.policy,
      OSSAccessKeyId: policy.accessId,
      success_action_status: String(policy.success_action_status),
    },
  })
  if (status !== 200) throw new Error(`the storage answered ${status} ${data}`)
  return { url: `${host}/${key}`, path: `/${key}` }
}

async function shrink(picture: File, name: string) {
  const address = URL.createObjectURL(picture)
  try {
    const small = await fetch(await compressImage(address))
    const content = await small.blob()
    return new File([content], name, { type: content.type })
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** One picture, kept by the back end itself instead of the storage. Rejects when the pick is cancelled. */
export async function chooseAndUpload(accept = ''): Promise<UploadedImage> {
  if (globals.isApp) return (await uploadInApp(accept || 'image', 1))[0]!
  const [file] = await chooseFiles()
  if (!file) throw new ApiFailure()
  const { data: answer } = await uploadFile({ url: '/index', file, name: 'file', formData: { path: 'front-image' } })
  if (answer?.code !== 200) throw new ApiFailure(Object(answer))
  return answer.data
}
