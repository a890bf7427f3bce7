/*
 * Scrolls the page around its limit of 90 px: there the shadow is gone already, but the text comes
 * only one pixel further down.
 */
import { expect, it } from 'vitest'
import { h, nextTick } from 'vue'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../../tests/page'
import NuvraHeader from './nuvra-header.vue'

it.each([
  [89, true, ''],
  [90, false, ''],
  [91, false, '返回'],
])('scrolled by %i px: shadow %s, text "%s"', async (scrollTop, hasShadow, text) => {
  const { page, wrapper } = onPage(() => () => h(NuvraHeader))
  emit(page, 'scroll', scrollTop)
  await nextTick()
  expect([wrapper.find('.raised').exists(), wrapper.text()]).toEqual([hasShadow, text])
})
