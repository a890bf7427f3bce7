/*
 * Sets up attendance groups: working hours, networks, places, holidays and rest days. The settings
 * pages keep their choices as JSON drafts in localStorage, which stored reads. In the phone app
 * the choices have to pass from one web view to another before the group itself is saved, so that
 * test checks the stored group instead of a draft.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, newPage, open, openPhone, press, useBrowser } from './browser'

const RULES = '/pages/attendance-worker/attendance-rules'
const HOLIDAYS = '/garment/checking/legalHolidays/page'

useBrowser()

/**
 * A key that isn't there gives null, not an error. The key is handed over as an argument because
 * the function runs in the page, where the variables of the test don't exist.
 */
const stored = (page: Page, key: string) => page.evaluate((key) => JSON.parse(localStorage.getItem(key) ?? 'null'), key)

it('sets the workdays of a group, and a shift for them', async () => {
  const page = await open(`${RULES}/attendanceTime`)
  await press(page, '确定')
  await page.getByText('请选择工作日').waitFor()
  // 周日 is tapped twice and so ends up unselected. The draft keeps the order of the taps in
  // selectDay, 5, 1, 3, but sorts them in week as 1, 3, 5.
  for (const day of ['周五', '周一', '周日', '周三', '周日']) await press(page, day)
  await press(page, '确定')
  await page.getByText('请设置上下班时间').waitFor()

  await page.getByText('未设置').click()
  await page.locator('.nav-icon').click()
  await page.getByRole('checkbox', { name: '夜班' }).first().click()
  await press(page, '确定')
  await page.getByLabel('下班时间').getByText('次日 06:00').waitFor()
  await press(page, '确定')
  await page.getByText('夜班 22:00-次日 06:00').waitFor()
  await press(page, '确定')
  // An end on the next day is stored with 24 hours added: 06:00 becomes 30:00, so it stays greater
  // than the begin of 22:00.
  await expect
    .poll(() => stored(page, 'attendanceGroupTimeSetting'))
    .toMatchObject({
      selectDay: [5, 1, 3],
      selectedShifts: [{ id: 4, name: '夜班' }],
      flows: {
        week: [1, 3, 5],
        time_range: [{ banci_id: 4, list: [{ type: 2, begin: '22:00', end: '30:00', end_is_next_day: true }] }],
      },
    })
})

it('changes the hours and the networks of a group in the phone app, where each page has its own web view', async () => {
  const phone = await openPhone({ route: `${RULES}/addGroup?id=2` })
  // Views are numbered in the order they open, and the number of a closed one isn't used again:
  // after views 3 and 4 are gone, the next page is view 5.
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const tap = (number: number, name: string) => view(number).getByRole('button', { name, exact: true }).click()
  const group = view(1)
  await group.locator('.form-line', { hasText: '考勤时间' }).click()
  await view(2).getByText('上下班时间').click()
  await view(3).locator('.nav-icon').click()
  await view(4).getByRole('checkbox', { name: '夜班' }).first().click()
  await tap(4, '确定')
  await view(3).getByText('次日 06:00').first().waitFor()
  await tap(3, '确定')
  await view(2).getByText('夜班 22:00-次日 06:00').waitFor()
  // A tap toggles the day. The saved week has only 1 to 5, so Saturday was selected before.
  await tap(2, '周六')
  await tap(2, '确定')
  await group.locator('.form-line', { hasText: '打卡方式' }).click()
  await view(5).getByText('HeYi-Workshop-2F').click()
  await tap(6, '删除 HeYi-Office')
  await tap(6, '确定')
  // The removal is awaited in each view before going back, so that the change has reached the page
  // below by the time it is used.
  await view(6).getByText('HeYi-Office').waitFor({ state: 'detached' })
  await view(6).locator('.nav-back').click()
  await view(5).getByText('HeYi-Office').waitFor({ state: 'detached' })
  await view(5).locator('.nav-back').click()
  await tap(1, '保存')
  const saved = async () => (await ask('/garment/checking/rules/get?id=2')).data
  // toMatchObject ignores extra fields but not extra array items, so a single entry in wifi proves
  // that the other network was removed.
  await expect.poll(saved).toMatchObject({
    time_range: { week: [1, 2, 3, 4, 5], time_range: [{ type: 2, begin: '22:00', end: '30:00' }] },
    wifi: [{ ssid: 'HeYi-Workshop-2F' }],
  })
})

it('shows the holidays of another year, also after a failure', async () => {
  const page = await open(`${RULES}/legalHolidayCalendar`)
  await page.getByText('节假日安排').waitFor()
  const year = new Date().getFullYear() + 1
  // The failure is ordered only after the first year has been shown, so it hits the request for
  // the next one. The tap on 加载失败 then tries again.
  await answerNext({ path: HOLIDAYS, code: 500, msg: '' })
  await page.getByRole('tab', { name: String(year) }).click()
  await page.getByText('加载失败').click()
  await page.getByText(`${year}-10-01 ~ ${year}-10-07`).waitFor()
  await page.locator('.van-calendar .free').getByText('元旦').first().waitFor()
  // The failed try and the second one together must not leave the months in the list twice.
  expect(await page.getByText(`${year}年1月`).count()).toBe(1)
})

it('takes a place from the map and gives it a name', async () => {
  const page = await open(`${RULES}/checkinMethod`)
  const draft = () => stored(page, 'checkinLocationSetting')
  // Plays the part of the map: it opens that page, writes the chosen place as the map would, and
  // goes back. Without a range, that key is left unset.
  async function pick(place: object, range?: number) {
    await press(page, '添加')
    await page.waitForURL(/positioning/)
    await page.evaluate(
      (picked) => picked.forEach(([key, value]) => localStorage.setItem(key as string, JSON.stringify(value))),
      [['selectedLocation', place], ...(range ? [['punch-in-range', range]] : [])],
    )
    await page.goBack()
  }
  const place = { ...{ lng: 120.1, lat: 30.2 }, ...{ province: '浙江省', city: '杭州市', area: '西湖区' } }
  await pick({ ...place, address: '文三路 9 号', name: '东门' }, 500)
  await page.getByText('详细地址：浙江省杭州市西湖区文三路 9 号东门').waitFor()
  // A picked place only fills the form. Nothing is stored until it is confirmed.
  expect(await draft()).toBeNull()
  const name = page.getByPlaceholder('例如：工厂大门')
  // Blanks alone count as no name, and blanks around a name are cut off before it is stored.
  await name.fill('  ')
  await press(page, '确定')
  await page.getByText('请输入地点名称').waitFor()
  await name.fill(' 工厂大门 ')
  await press(page, '确定')
  // The stored address joins province, city, district, street and the place's own name 东门, while
  // name holds what the user typed.
  await expect.poll(draft).toMatchObject({
    enableLocation: true,
    location: { ...place, name: '工厂大门', address: '浙江省杭州市西湖区文三路 9 号东门', range: 500, area_id: '' },
  })

  await pick({ ...place, address: '文一路', name: '仓库' })
  // Cancelling drops the new place, and the one confirmed before stays in the draft.
  await press(page, '取消')
  expect((await draft()).location.name).toBe('工厂大门')
  await pick({ ...place, address: '文一路', name: '仓库' })
  await press(page, '确定')
  // No range came with this place, so the 500 of the earlier one is kept.
  await expect.poll(draft).toMatchObject({ location: { name: '仓库', range: 500 } })
  // Both keys are used up by now. If they stayed, the next visit would take up the old choice
  // again.
  expect([await stored(page, 'selectedLocation'), await stored(page, 'punch-in-range')]).toEqual([null, null])
  await press(page, '删除 仓库')
  await press(page, '确定')
  await expect.poll(draft).toEqual({ enableLocation: true, location: null })
})

it('lists the networks that the phone is connected to', async () => {
  // Two networks, of which only the second has a hardware address. Hall is therefore stored with
  // an empty bssid.
  const networks = 'Hall, Office a4-5e-60-c2-18-07'
  const phone = await openPhone({ route: `${RULES}/wifiCheckin`, networks })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const page = view(1)
  const draft = async () => (await stored(phone, 'checkinWifiSetting'))?.wifiList
  const toast = (text: string) => phone.getByTestId('toast').getByText(text).waitFor()
  const add = page.getByRole('button', { name: '添加' })
  await add.click()
  await expect.poll(draft).toEqual([{ ssid: 'Hall', bssid: '', strict_mode: 1 }])
  await add.click()
  await toast('这个 Wi-Fi 已经添加过了')
  await phone.evaluate("phone.settings.wifi = 'off'")
  await add.click()
  await toast('请打开手机的定位服务')

  await phone.evaluate("phone.settings.wifi = 'slow'")
  // The switch applies to networks added from now on: Office gets strict_mode 0, while Hall keeps
  // its 1.
  await page.getByRole('switch', { name: '新添加的 Wi-Fi 严格匹配 MAC 地址' }).click()
  // Setting the value from a script fires no event, so change is dispatched by hand on the next
  // line.
  await phone.evaluate(`document.querySelector('[name=route]').value = '${RULES}/addOfficeWifi'`)
  await phone.locator('[name=route]').dispatchEvent('change')
  await phone.getByRole('button', { name: 'Open', exact: true }).click()
  await view(2).getByText('正在获取 Wi-Fi…').waitFor()
  // The address was given in small letters with hyphens, and is shown and stored in capitals with
  // colons.
  await view(2).getByText('A4:5E:60:C2:18:07').click()
  await view(2).getByRole('button', { name: '保存' }).click()
  const office = { ssid: 'Office', bssid: 'A4:5E:60:C2:18:07', strict_mode: 0 }
  await expect.poll(draft).toEqual([{ ssid: 'Hall', bssid: '', strict_mode: 1 }, office])
  await page.getByRole('button', { name: '删除 Hall' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(draft).toEqual([office])
})

it('reads a group in full, once the shift that knows its times has come', async () => {
  const page = await open(`${RULES}/addGroup?id=6`)
  const preview = page.getByRole('button', { name: '预览' })
  await preview.waitFor()
  // Ordered only once the button is there, so the failure meets the shift that the preview asks
  // for.
  await answerNext({ path: '/garment/checking/banci/get', code: 500, msg: '' })
  await preview.click()
  await page.getByText('考勤组没有加载成功').waitFor()
  // Without the shift the times are unknown, so not even the group's name may be shown beside the
  // failure.
  expect(await page.getByText('考勤组名称').locator('visible=true').count()).toBe(0)
  await page.getByText('加载失败').click()
  await page.getByText('上午半天班 08:00-12:00').waitFor()
})

it('sets the rest days of a group, keeps those of the other kinds, and what else the group has laid down', async () => {
  const page = await newPage()
  const old = { begin: '2027-02-01 00:00:00', end: '2027-02-03 23:59:59', all_day: 1 }
  // 99 among the days of the month stands for its end and shows as the switch 月末休息. The field by
  // is nothing the page offers to change, and it has to survive saving.
  const draft = { syncHoliday: 1, by: 'the group', day_off_rule: { type: 2, month: [5, 99], special_day: [old] } }
  await page.addInitScript((draft) => {
    localStorage.setItem('attendanceGroupRestDaySetting', JSON.stringify(draft))
  }, draft)
  await open(`${RULES}/restday_type`, undefined, page)
  await page.getByRole('switch', { name: '月末休息', checked: true }).waitFor()
  await page.getByRole('button', { name: '5', exact: true, pressed: true }).waitFor()
  await press(page, '1')

  await page.getByRole('tab', { name: '按日期' }).click()
  const now = new Date()
  // Day 12 is chosen twice and before 11, yet days ends up as 11, 12: sorted and without a
  // duplicate.
  for (const day of ['12', '11', '12']) {
    await page.getByRole('button', { name: '添加' }).first().click()
    // The calendar starts with January, so the index from getMonth fits without adding 1.
    const month = page.locator('.van-calendar__month').nth(now.getMonth())
    await month.getByRole('gridcell', { name: day, exact: true }).click()
    await press(page, '确定')
    await page.locator('.van-calendar').waitFor({ state: 'hidden' })
  }

  await press(page, '添加')
  const sheet = page.locator('.van-popup', { hasText: '添加特殊休息日' })
  const confirm = sheet.getByRole('button', { name: '确定' })
  await confirm.click()
  await page.getByText('请选择开始和结束日期').waitFor()
  for (const label of ['开始日期', '结束日期']) {
    await sheet.locator('.form-line', { hasText: label }).click()
    await press(page, '确定')
  }
  // Once the day is no longer a full one, the times are required too, so the same button now
  // complains about those.
  await sheet.getByRole('switch', { name: '全天休息' }).click()
  await confirm.click()
  await page.getByText('请选择开始和结束时间').waitFor()
  for (const label of ['开始时间', '结束时间']) {
    await sheet.locator('.form-line', { hasText: label }).click()
    await press(page, '确定')
  }
  await confirm.click()
  await press(page, '删除 2027-02-01 00:00 ~ 2027-02-03 23:59 全天')
  await page.getByRole('tab', { name: '按周' }).click()
  for (const day of ['周三', '周一']) await press(page, day)
  await press(page, '确定')

  const twoDigits = (number: number) => String(number).padStart(2, '0')
  // Built from local parts, since toISOString gives the date in UTC, which can be the day before
  // or after.
  const date = (day: number) => [now.getFullYear(), twoDigits(now.getMonth() + 1), twoDigits(day)].join('-')
  const today = date(now.getDate())
  // The tab that is open when confirming decides the type, here 1 for weeks. What was chosen for
  // months and dates is kept beside it, and toEqual makes sure that nothing else has changed or
  // been added.
  await expect
    .poll(() => stored(page, 'attendanceGroupRestDaySetting'))
    .toEqual({
      syncHoliday: 0,
      by: 'the group',
      day_off_rule: {
        type: 1,
        week: [1, 3],
        month: [1, 5, 99],
        days: [date(11), date(12)],
        special_day: [{ begin: `${today} 09:00:00`, end: `${today} 09:00:00`, all_day: 0 }],
        biweekly_shift: { single_begin_date: '', weekend: [6, 7], single: [6] },
      },
    })
})
