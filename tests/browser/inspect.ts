import { open } from './browser'

export const REWORKS = '/pages/quality-control/repairDetail'

/** An inspector finds a bundle by its ticket and begins to register a fault in its second process. */
export async function inspect(ticket: string) {
  const page = await open('/pages/quality-control/qcAdministration')
  await page.getByPlaceholder('输入工菲号搜索').fill(ticket)
  await page.getByRole('button', { name: '查找' }).click()
  await page.getByRole('radio').nth(1).click()
  await page.getByRole('button', { name: '登记次品' }).click()
  await page.getByText('返工说明').waitFor()
  return { page, shown: page.locator('.page:visible') }
}
