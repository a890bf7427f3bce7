import { expect, it } from 'vitest'
import { processText } from './settlements'

it.each([
  [{ process_no: 3, process_name: '合肩' }, '3·合肩'],
  [{ process_no: '', process_name: '合肩' }, '合肩'],
  [{ process_no: '3' }, '3'],
  [{}, '-'],
])('names the process %j', (report, text) => expect(processText(report)).toBe(text))
