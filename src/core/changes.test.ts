/*
 * Tests merging and retried saves against a `stored` variable that plays the back end. Flags
 * decide whether a write is kept and whether its answer gets through, so each test can part what
 * is stored from what the caller hears. The steps within a test build on each other: each save
 * starts from what the one before left behind.
 */
import { expect, it } from 'vitest'
import { topPage } from '@/screen/page-stack'
import { layChanges, layList, savingChanges, savingNew } from './changes'
import { ApiFailure } from './http'

// Both sides changed `colours`, so `layList` joins them: red stays, blue goes as the user dropped
// it, white is new in `now`, and green comes last. Only the other side changed `price`, so 2
// holds.
it('lays only what the user has changed over a record as it stands now', () => {
  const before = { name: 'a', price: 1, colours: ['red', 'blue'] }
  const after = { name: 'b', price: 1, colours: ['red', 'green'] }
  const now = { name: 'a', price: 2, colours: ['red', 'blue', 'white'] }
  expect(layChanges(before, after, now, { colours: (...lists) => layList(...lists) })).toEqual({
    name: 'b',
    price: 2,
    colours: ['red', 'white', 'green'],
  })
})

it('counts changes as saved when only the answer got lost, and lets them be taken back afterwards', async () => {
  let stored = { price: 1, name: 'a' }
  let isOnline = true
  let takes = true
  const save = savingChanges({
    loaded: stored,
    read: async () => {
      if (!isOnline) throw new ApiFailure()
      return { ...stored }
    },
    lay: layChanges,
    write: async (merged) => {
      if (takes) stored = merged
      // Thrown even after storing, so that only the read that follows can tell whether the write
      // arrived.
      throw new ApiFailure()
    },
  })
  isOnline = false
  await expect(save({ price: 2, name: 'a' })).rejects.toMatchObject({ msg: '没有成功，请检查网络后重试' })
  isOnline = true
  await expect(save({ price: 2, name: 'a' })).resolves.toMatchObject({ msg: '已经成功' })
  takes = false
  await expect(save({ price: 3, name: 'a' })).rejects.toMatchObject({ msg: '暂时没有查到，请稍后再点一次' })

  // Somebody else has changed the name, and the price was taken without a word.
  takes = true
  stored.name = 'b'
  const lost = save({ price: 3, name: 'a' })
  // The first read has begun while online; going offline now makes only the read after the write
  // fail. Price 3 is stored by then, but `before` still says 2.
  await Promise.resolve()
  isOnline = false
  await expect(lost).rejects.toMatchObject({ code: undefined })
  // An earlier try is still open here, so the bare failure comes through instead of the refusal
  // that the very first save got.
  await expect(save({ price: 1, name: 'a' })).rejects.toMatchObject({ code: undefined })
  isOnline = true
  // Its first read finds price 3 and counts that try as saved; then 3 to 1 is laid over the
  // record, and the name b stays.
  await save({ price: 1, name: 'a' })
  expect(stored).toEqual({ price: 1, name: 'b' })
})

it('adds a record once, and saves later changes with the one that has arrived, however many answers get lost', async () => {
  let stored: { price: number }[] = []
  let isOnline = false
  const answer = async () => {
    if (!isOnline) throw new ApiFailure()
    return { msg: '', data: undefined }
  }
  const addition = savingNew({
    write(draft: { price: number }) {
      stored.push({ ...draft })
      return answer()
    },
    async find({ price }) {
      const added = stored.find((row) => row.price === price)
      // The draft is assigned before the answer is made, so a change is stored even when its
      // answer gets lost.
      return added && ((draft) => (Object.assign(added, draft), answer()))
    },
  })
  await expect(addition({ price: 1 }).send(false)).rejects.toThrow()
  await expect(addition({ price: 2 }).arrived!()).rejects.toThrow()
  isOnline = true
  // Price 2 was stored though its answer got lost. Had `sent` stayed at 1, this draft would look
  // the same and 2 would remain.
  expect(await addition({ price: 1 }).arrived!()).toBe(true)
  expect(stored).toEqual([{ price: 1 }])

  stored = []
  await addition({ price: 1 }).send(false)
  stored = []
  expect(await addition({ price: 1 }).arrived!()).toBe(false)
})

it('changes nothing that was added on another page while an answer was still awaited', async () => {
  const stored: { name: string }[] = []
  const addition = savingNew({
    write: async (draft: { name: string }) => (stored.push({ ...draft }), { msg: '', data: undefined }),
    find: async ({ name }) => {
      const added = stored.find((row) => row.name === name)
      return added && (async (draft) => Object.assign(added, draft))
    },
  })
  topPage.value = {} as never
  const awaited = addition({ name: 'a' })
  await awaited.send(false)
  stored.pop()
  topPage.value = {} as never
  await addition({ name: 'b' }).send(false)
  // The work holds the last try of the page it was made on. With that of the newer page it would
  // find b and rename it to a.
  expect(await awaited.arrived!()).toBe(false)
  expect(stored).toEqual([{ name: 'b' }])
})
