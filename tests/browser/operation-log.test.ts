/*
 * Changes a bundle's quantity and looks for the entry on the log page, then switches filters and
 * checks the request that each switch sends. The browser's clock is fixed so that the date ranges
 * can be written out. The requests are told apart by their position, so the order of the clicks
 * matters.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, sentTo, useBrowser } from './browser'

useBrowser()

const PATH = '/qv/log/page'

it('finds who has changed a bundle, by days and by type, whatever else stands in the log', async () => {
  await ask('/garment/product/gongfei/changeNum', { id: 906, num: 19, refresh: true })
  const { data } = await ask(PATH, { pageNo: 1, pageSize: 10 })
  // A title cut off in the middle of its JSON. It has to be shown as it stands and must not keep
  // the other rows from appearing.
  data[1].log_title = '备注{"process_name":'
  await answerNext({ path: PATH, data, totalCount: 11 })

  const page = await open('/pages/operation-log/index', { Token: 'demo-owner' })
  await page.clock.install({ time: new Date('2026-03-03T10:00:00') })
  await page.getByText('备注{"process_name":').waitFor()
  await page.locator('article').first().getByText('件改为 19 件').waitFor()

  await page.getByText('操作类型').click()
  await page.getByRole('button', { name: '修改工菲数量' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => page.locator('article h2', { hasNotText: '修改工菲数量' }).count()).toBe(0)
  await page.getByRole('tab', { name: '上月' }).click()
  await page.getByText('2026-02-01 - 2026-02-28').waitFor()
  await page.getByText('操作类型').click()
  await page.getByRole('button', { name: '全部' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('tab', { name: '近7天' }).click()

  const days = (first: string, last: string) => [`${first} 00:00:00`, `${last} 23:59:59`]
  await expect.poll(async () => (await asked(PATH)).length).toBe(6)
  // The two skipped requests are the test's own and the one made when the page opened. After them
  // comes one for each change of filter.
  const [, , ofType, lastMonth, ofAll, week] = await sentTo(PATH)
  expect(ofType).toMatchObject({ filter: { log_sub_type: '修改工菲数量' }, op: { log_sub_type: 'EQ' } })
  expect(lastMonth).toMatchObject({ filter: { create_time: days('2026-02-01', '2026-02-28') } })
  expect(ofAll).toMatchObject({ op: { create_time: 'DATE_RANGE' } })
  // Choosing 全部 has to remove the key from the filter.
  expect(ofAll).not.toHaveProperty('filter.log_sub_type')
  // Seven days including today: 25 to 28 February are four, 1 to 3 March are three.
  expect(week).toMatchObject({ filter: { create_time: days('2026-02-25', '2026-03-03') } })
})
