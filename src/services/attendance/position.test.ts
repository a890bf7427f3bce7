/*
 * Checks that a phone's answer gives either a position in numbers or a text that says why there is
 * none.
 */
import { expect, it } from 'vitest'
import { positionIn } from './position'

const UNKNOWN = '没有获取到位置，请检查定位权限'

// Zero is a valid latitude, but an empty text is not, and coordinates without any `errMsg` are
// refused.
it.each([
  [
    { errMsg: '', latitude: '30.5', longitude: 120 },
    { lat: 30.5, lng: 120 },
  ],
  [
    { errMsg: '', latitude: null, lat: 0, lng: '-1' },
    { lat: 0, lng: -1 },
  ],
  [{ latitude: 30.5, longitude: 120 }, UNKNOWN],
  [{ errMsg: '', latitude: '', longitude: 120 }, UNKNOWN],
  [{ errMsg: 'permission denied' }, '请允许应用使用定位'],
  [{ errMsg: 'GPS is off' }, 'GPS is off'],
  ['somewhere', UNKNOWN],
  [undefined, UNKNOWN],
])('reads the phone’s answer %j', (answer, found) => expect(positionIn(answer)).toEqual(found))
