import { expect, it } from 'vitest'
import { formatShiftLine } from './shifts'

it.each([
  [{ name: '早班', time: '08:00-16:00', duration: '8小时' }, '早班 08:00-16:00 8小时'],
  [{ name: '早班', time: '', duration: 8 }, '早班 8 小时'],
  [{ name: '早班', duration: '' }, '早班'],
])('writes %j in one line', (shift, line) => expect(formatShiftLine(shift)).toBe(line))
