/*
 * Follows the choice of a clock-in place, once with a map and once without. The first test goes
 * from the group's form down to the map, changes the place in three ways, and carries the result
 * back up until the group is saved. The second blocks the map's script, and finds a place by the
 * browser's position instead. Both end by comparing what was stored, in the back end or in
 * localStorage.
 */
import { expect, it } from 'vitest'
import { PHONE } from '../every-page'
import { ask, newPage, open, openPhone, useBrowser } from './browser'

useBrowser()

const SEARCH = '输入城市名+地名'

it('moves the place where a group clocks in, by dragging, searching and choosing on the map', async () => {
  const phone = await openPhone({ route: '/pages/attendance-worker/attendance-rules/addGroup?id=2' })
  // Pages opened on top of each other are frames with rising numbers: 1 is the group, 2 the ways
  // to clock in, 3 the place and 4 the map. Going back leads to the lower numbers.
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const tap = (number: number, name: string) => view(number).getByRole('button', { name, exact: true }).last().click()
  await view(1).locator('.form-line', { hasText: '打卡方式' }).click()
  await view(2).getByText('地点打卡').click()
  await tap(3, '添加')

  const map = view(4)
  const chosen = map.getByRole('option', { selected: true })
  await chosen.getByText('禾衣制衣成品仓库').waitFor()
  // Typed but not searched for, so that the check after the drag can show that moving the map
  // empties the field.
  await map.getByPlaceholder(SEARCH).fill('还没有搜索')
  const { x, y, width, height } = (await map.locator('#mapContainer').boundingBox())!
  await phone.mouse.move(x + width / 2, y + height / 2)
  await phone.mouse.down()
  // Moves 120 pixels right and 140 up from the middle, in four steps, so that the page gets moves
  // in between as from a real drag.
  await phone.mouse.move(x + width / 2 + 120, y + height / 2 - 140, { steps: 4 })
  await phone.mouse.up()
  await chosen.getByText('青麦面料市场').waitFor()
  expect(await map.getByPlaceholder(SEARCH).inputValue()).toBe('')

  await map.getByPlaceholder(SEARCH).fill('杭州 星河')
  await tap(4, '搜索')
  await chosen.getByText('禾衣制衣市区办事处').waitFor()
  await map.getByRole('option', { name: '星河大厦 新桥路12号', exact: true }).click()
  await map.getByText('打卡范围').click()
  await tap(4, '300米')
  await tap(4, '确定')

  await view(3).getByText('详细地址：浙江省杭州市拱墅区新桥路12号星河大厦').waitFor()
  // Replaces the name only: the saved address below has this name, but the coordinates and area of
  // the building chosen on the map.
  await view(3).getByPlaceholder('例如：工厂大门').fill('市区办事处')
  await tap(3, '确定')
  await view(3).getByText('市区办事处').waitFor()
  await view(3).locator('.nav-back').click()
  await view(2).getByText('300').waitFor()
  await view(2).locator('.nav-back').click()
  await tap(1, '保存')
  const saved = async () => (await ask('/garment/checking/rules/get?id=2')).data
  // Saving is polled for, as the tap doesn't wait for it. Fields of the rule that aren't named
  // here may have any value.
  await expect.poll(saved).toMatchObject({
    add_radius: 300,
    address: {
      ...{ name: '市区办事处', lng: 120.1552, lat: 30.2741 },
      ...{ province_id: 1, city_id: 101, area: '拱墅区', area_id: 10102 },
    },
  })
})

it('finds a place without a map, when its script can’t be had', async () => {
  // With the permission granted beforehand, 定位 gets this position without a prompt.
  const page = await newPage({
    ...PHONE,
    permissions: ['geolocation'],
    geolocation: { longitude: 120.0921, latitude: 30.2217 },
  })
  // Must be set before the page opens, or the script could already have been requested.
  await page.route('**/map/maps?*', (route) => route.abort())
  await open('/pages/attendance-worker/positioning', undefined, page)
  const confirm = page.getByRole('button', { name: '确定' })
  // Nothing is chosen yet, so this tap must bring the message and not store a place.
  await confirm.click()
  await page.getByText('请选择位置').waitFor()
  await page.getByRole('button', { name: '定位' }).click()
  await page.getByRole('option', { name: '茶山会议中心', selected: true }).waitFor()
  await confirm.click()
  // One string holds both entries, so a single poll waits for both. A missing entry becomes an
  // empty part of it.
  const stored = () => page.evaluate(() => [localStorage.selectedLocation, localStorage['punch-in-range']].join(' '))
  // The back end's list of cities doesn't have that area.
  const region = { province: '浙江省', city: '杭州市', area: '西湖区', province_id: 1, city_id: 101, area_id: '' }
  const place = { name: '茶山会议中心', address: '茶山路200号', lng: 120.0921, lat: 30.2217, ...region }
  // Compared as text, so the order of the keys counts too: name, address, lng, lat, then the
  // region. No range was chosen here, and 800 is stored for it.
  await expect.poll(stored).toBe(`${JSON.stringify(place)} 800`)
})
