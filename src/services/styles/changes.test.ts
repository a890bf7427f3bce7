/*
 * Tests how a user's edits are merged into a record that others may have changed since it was
 * loaded. The first tests call the merging functions directly with the states before, after and
 * now; the last one drives a whole save against a small store whose answers get lost.
 */
import { expect, it } from 'vitest'
import { layChanges, layList, savingChanges } from '@/core/changes'
import { ApiFailure } from '@/core/http'
import { layTable } from './processes'

// The user swapped blue for green while somebody else added white and raised the price. Blue goes,
// white stays, and green comes last.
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

/**
 * Turns 'sew:1 press:2' into numbered rows, with numbers that follow the position. A process
 * therefore gets another number as soon as one before it is deleted.
 */
const rows = (text: string) =>
  text.split(' ').map((row, at) => ({ no: at + 1, name: row.split(':')[0]!, price: row.split(':')[1]! }))

// In the first case iron became press and still takes the raised 8, while pack keeps the user's
// own 4 over the 7. Tag, which others deleted, stays away, and their new check is kept.
it.each([
  ['a process was renamed', 'sew:1 press:2 pack:4 tag:4 sort:5', 'sew:9 press:8 pack:4 sort:5 check:6'],
  ['others were deleted as well', 'iron:2 wrap:3 tag:4', 'iron:8 wrap:7 check:6'],
  ['its neighbour was deleted', 'sew:1 wrap:3 tag:4', 'sew:9 wrap:7 check:6'],
])('keeps prices that were raised meanwhile, also where %s', (_, edited, saved) => {
  const before = { process: rows('sew:1 iron:2 pack:3 tag:4') }
  const now = { process: rows('sew:9 iron:8 pack:7 check:6') }
  expect(layTable(before, { process: rows(edited) }, now).process).toEqual(rows(saved))
})

it('gives a new process nothing of the one that was deleted before it', () => {
  // Number and price are equal, but the new row has no `ic`. It must take neither the raised 9 nor
  // the 7.
  const tag = { no: 1, name: 'tag', price: '4', ic: 7 }
  const sort = { no: 1, name: 'sort', price: '4' }
  const merged = layTable({ process: [tag] }, { process: [sort] }, { process: [{ ...tag, price: '9' }] })
  expect(merged.process).toEqual([sort])
})

it('counts changes as saved when only the answer got lost, and lets them be taken back afterwards', async () => {
  let stored = { price: 1, name: 'a' }
  let isOnline = true
  let takes = true
  // One function serves all the saves below, as it has to remember between calls what was stored.
  const save = savingChanges({
    loaded: stored,
    read: async () => {
      if (!isOnline) throw new ApiFailure()
      return { ...stored }
    },
    lay: layChanges,
    // It throws even when it has stored the record, so only reading again can tell whether the
    // save arrived.
    write: async (merged) => {
      if (takes) stored = merged
      throw new ApiFailure()
    },
  })
  isOnline = false
  await expect(save({ price: 2, name: 'a' })).rejects.toMatchObject({ msg: '没有发送成功，请重试' })
  isOnline = true
  await expect(save({ price: 2, name: 'a' })).resolves.toMatchObject({ msg: '已经成功' })
  takes = false
  await expect(save({ price: 3, name: 'a' })).rejects.toMatchObject({ msg: '没有发送成功，请重试' })

  // Somebody else has changed the name, and the price was taken without a word.
  takes = true
  stored.name = 'b'
  const lost = save({ price: 3, name: 'a' })
  // Lets the save read while still online. The check after writing then finds no connection, and
  // the outcome stays unknown.
  await Promise.resolve()
  isOnline = false
  await expect(lost).rejects.toMatchObject({ code: undefined })
  await expect(save({ price: 1, name: 'a' })).rejects.toMatchObject({ code: undefined })
  isOnline = true
  // Price 1 is what was loaded at first, yet it has to be written, since the store now holds 3.
  // The unchanged 'a' must not undo the other user's 'b'.
  await save({ price: 1, name: 'a' })
  expect(stored).toEqual({ price: 1, name: 'b' })
})
