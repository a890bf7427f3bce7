/*
 * Sizes above two million pixels shrink in proportion and round down: 1920 × 1080 gives 1885 ×
 * 1060.
 */
import { expect, it } from 'vitest'
import { fittingSize } from './pictures'

it.each([
  [4000, 3000, 1632, 1224],
  [1920, 1080, 1885, 1060],
  [2000, 1000, 2000, 1000],
])('brings %i × %i down to %i × %i', (width, height, newWidth, newHeight) =>
  expect(fittingSize(width, height)).toEqual({ width: newWidth, height: newHeight }),
)
