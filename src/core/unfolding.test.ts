/*
 * Checks that cards are matched by the text of their id, not by object: 5 is "5", but 56 is
 * neither 5 nor 6.
 */
import { expect, it } from 'vitest'
import { useUnfolding } from './unfolding'

it('keeps a card open when its record comes again', () => {
  const { isUnfolded, unfold } = useUnfolding()
  unfold({ id: 5 })
  unfold({ id: 6 })
  expect([{ id: '5', name: 'new' }, { id: 6 }, { id: 56 }].map(isUnfolded)).toEqual([true, true, false])
  unfold({ id: '5' })
  expect([{ id: 5 }, { id: 6 }].map(isUnfolded)).toEqual([false, true])
})
