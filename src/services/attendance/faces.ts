/** The photos by which attendance devices know people. */
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import type { ImageList } from '@/services/files'
import { findStaff } from '@/services/people/staff'

/**
 * Asks for a single row by id, and gives an empty list where nobody is found or no photo is
 * stored.
 */
export async function getFacePhotos(id: Id): Promise<ImageList> {
  const { rows } = await findStaff({ filter: { id }, op: { id: 'EQ' }, pageNo: 1, pageSize: 1 })
  return rows[0]?.pic ?? []
}

export async function saveFacePhoto(id: Id, pic: { url: string }[]) {
  const answer = await post<string | null>('/garment/checking/equ/setPic', { pic, id })
  // Where `msg` is empty, the text in `data` takes its place.
  return { ...answer, msg: answer.msg || answer.data || '' }
}
