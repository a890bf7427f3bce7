import { expect, it } from 'vitest'
import { address, answerNext, ask, asked, press, setCompanyClock, takeEverything, useBrowser } from './browser'
import { beginWeek, CHECKING, clockIn, clockOn, day, MONDAY, openClock, setTime, TODAY, WORKER } from './time-clock'

useBrowser()

const PUNCH = `${CHECKING}/record/create`

/**
 * Unlike `ask` it takes any token, so it can act as the worker, and it needs none for the login
 * itself. It returns only `data`, so a refusal isn't reported here.
 */
async function post(path: string, body: object, Token = '') {
  const headers = { Token, 'Content-Type': 'application/json' }
  const answer = await fetch(`${address}/fast/com${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
  return (await answer.json()).data
}

it('takes a worker through a week, of which the office reads what has happened', { timeout: 240_000 }, async () => {
  await beginWeek()
  const phone = await openClock({ who: WORKER })
  const page = clockOn(phone)
  const clock = page.locator('.clock')

  await clockIn(phone, 0, '07:55', '已打卡')
  await clock.getByText('下班打卡').waitFor()
  await page.locator('.figures div', { hasText: '出勤天数' }).getByText('1', { exact: true }).waitFor()
  await clockIn(phone, 0, '17:31', '已打卡')
  await clock.getByText('下班已打卡').waitFor()
  // Twenty minutes after eight, which comes back as `lateness_time` 20 in the month's report.
  await clockIn(phone, 1, '08:20', '迟到')
  await clockIn(phone, 1, '17:30', '已打卡')

  // Two kilometres from the gate, and then at it. In the evening she forgets to clock out.
  await phone.getByLabel('Latitude').fill('30.2061')
  await phone.getByLabel('Latitude').blur()
  await setTime(phone, `${day(2)} 07:50:00`)
  await page.getByText(/2\d{3} ?米/).waitFor()
  // Counted before the taps, so the comparison below shows that neither the refused tap nor the
  // next one sent a punch.
  const sent = (await asked(PUNCH)).length
  await clock.click()
  await phone.getByTestId('toast').getByText('现在不能打卡').waitFor()
  await phone
    .getByTestId('toast')
    .getByText(/2\d{3} ?米/)
    .waitFor()
  await phone.getByLabel('Latitude').fill('30.1861')
  await phone.getByLabel('Latitude').blur()
  // This tap only makes the page look again where the phone is. After that the clock offers a
  // punch, which takes a tap of its own.
  await clock.click()
  await clock.getByText('点击打卡').waitFor()
  expect((await asked(PUNCH)).length).toBe(sent)
  await clockIn(phone, 2, '07:58', '已打卡')

  await clockIn(phone, 3, '07:59', '已打卡')
  // The evening left open on day 2 is counted as 缺卡 by now, on the day after.
  await page.locator('.figures div', { hasText: '缺卡' }).getByText('1').waitFor()
  const { token, user } = await post('/index/login', { mobile: WORKER, pwd: '123456' })
  const apply = async (apply_type: number, start_date: string, end_date: string) => {
    const request = {
      apply_type,
      start_date,
      end_date,
      apply_time: 3600,
      reason: '忘记',
      images: [],
      flows: [{ staff_id: 1 }],
    }
    await post(`${CHECKING}/apply/create`, request, token)
    // Takes the first application of the list for the one just made. As `post` hides a refusal,
    // the code of the approval is what shows that there was something to approve.
    const [application] = await post(`${CHECKING}/apply/page`, { filter: { staff_id: user.user.id } }, token)
    expect((await ask(`${CHECKING}/apply/agree`, { id: application.id, memo: '' })).code).toBe(200)
  }
  // The first application covers the forgotten evening of day 2, the second the whole of day 4.
  // Approved, they bring 缺卡 back to 0 and keep day 4 from counting as absence.
  await apply(3, `${day(2)} 17:00:00`, `${day(2)} 18:00:00`)
  await apply(1, `${day(4)} 08:00:00`, `${day(4)} 17:30:00`)
  await clockIn(phone, 3, '17:35', '已打卡')

  await setTime(phone, `${day(4)} 09:00:00`)
  await page.getByText('今天还没有打卡记录').waitFor()
  await clockIn(phone, 5, '07:45', '已打卡')
  await clockIn(phone, 5, '17:32', '已打卡')

  // Five days were worked: 0, 1, 2, 3 and 5. The pattern is anchored at both ends, so it fixes all
  // four figures, and the poll gives the page time to catch up.
  await expect
    .poll(() => page.locator('.figures').innerText())
    .toMatch(/^5\s+出勤天数\s+1\s+迟到\s+0\s+早退\s+0\s+缺卡$/)
  const month = { year: MONDAY.year(), month: MONDAY.month() + 1, staffIds: [user.user.id] }
  expect((await ask(`${CHECKING}/statistic-report/month/report/page`, month)).data).toMatchObject([
    {
      ...{ plan_work_days: 5, work_days: 5, absence_days: 0, lack_num: 0, leave_num: 1 },
      ...{ lateness_num: 1, lateness_time: 20, early_leave_num: 0 },
    },
  ])
})

it('sends one punch a clock, also when its answer is lost', async () => {
  await takeEverything()
  const phone = await openClock({ who: WORKER })
  const page = clockOn(phone)
  const clock = page.locator('.clock')
  await setTime(phone, `${day(0)} 07:55:00`)

  await answerNext({ path: PUNCH, lost: true })
  // The punch is stored but its answer lost, and the next two looks at the day fail too. So the
  // page can't know at first what became of it and has to offer 加载失败 instead of a new punch.
  await answerNext({ path: TODAY, code: 500, msg: '', times: 2 })
  await clock.getByText('点击打卡').click()
  await clock.getByText('加载失败').click()
  await clock.getByText('下班打卡').waitFor()
  await page.locator('li').getByText('07:55').waitFor()
  await phone.getByTestId('toast').getByText('已经成功').waitFor()
  // Still 07:55, and the punch of that time is already in the list; another tap mustn't send it
  // again.
  await clock.getByText('点击打卡').click()
  expect(await asked(PUNCH)).toHaveLength(1)

  await setTime(phone, `${day(0)} 08:05:00`)
  // Here the page finds no trace of the punch, so it has to say so and leave the clock ready for
  // another try.
  await answerNext({ path: PUNCH, broken: true })
  await clock.getByText('点击打卡').click()
  await phone.getByTestId('toast').getByText('暂时没有查到').waitFor()
  await clock.getByText('点击打卡').waitFor()
})

it('makes no second punch for whoever opens the clock anew while the first one is on its way', async () => {
  await takeEverything()
  await beginWeek()
  const phone = await openClock({ who: WORKER })
  await setTime(phone, `${day(0)} 07:50:00`)
  const page = clockOn(phone)
  const tap = () => page.locator('.clock').getByText('点击打卡').click()
  // Four seconds are enough to close the clock and open it again while the answer is still out.
  await answerNext({ path: PUNCH, delay: 4000 })
  await tap()
  // The request must have reached the back end before the page is closed, or there would be no
  // first punch to find.
  await expect.poll(() => asked(PUNCH)).toHaveLength(1)
  await phone.getByRole('button', { name: 'Close', exact: true }).click()
  await phone.getByRole('button', { name: 'Clock in' }).click()
  // The reopened clock is a new frame, so anything it knows of the first punch can't come from the
  // old page's memory.
  const next = phone.frameLocator('[data-testid="view-2"]')
  await next.locator('.clock').getByText('点击打卡').click()
  await next.getByText('上次可能已经保存').waitFor()
  await press(next, '上班打卡')
  await next.locator('li', { hasText: '07:50' }).getByText('已打卡').waitFor()
  expect(await asked(PUNCH)).toHaveLength(1)

  // At noon she clocks out at the gate's machine, and taps the page, which has stayed on and doesn't know it.
  const noon = `${day(0)} 12:00:00`
  await setCompanyClock(noon)
  await phone.clock.setSystemTime(noon)
  const { token } = await post('/index/login', { mobile: WORKER, pwd: '123456' })
  // Sends the body of her first punch again with her own token, in place of the machine. It goes
  // into the log too, which is why two are expected at the end.
  await post(PUNCH, (await asked(PUNCH))[0]!.body as object, token)
  // The slow answer leaves the page with its old state at the moment of the tap. It has to wait
  // for the new one and then report 下班已打卡 rather than punch.
  await answerNext({ path: TODAY, delay: 2000 })
  await next.locator('.clock').click()
  await phone.getByTestId('toast').getByText('下班已打卡').waitFor()
  expect(await asked(PUNCH)).toHaveLength(2)
})

it('asks whoever taps again after a night, and would clock in for the next one', async () => {
  // 30:00 is 06:00 of the following day, so the punch at 06:05 on day 1 still ends the shift begun
  // on day 0.
  await beginWeek('22:00', '30:00')
  const phone = await openClock({ who: WORKER })
  await clockIn(phone, 0, '21:55', '已打卡')
  const clock = clockOn(phone).locator('.clock')
  await setTime(phone, `${day(1)} 06:05:00`)
  await clock.getByText('下班打卡').click()
  await phone.getByTestId('toast').getByText('下班打卡成功').waitFor()
  await clock.getByText('上班打卡').waitFor()
  await setTime(phone, `${day(1)} 06:10:00`)
  // The clock already offers the next shift, which starts at 22:00, almost sixteen hours away. A
  // tap now is more likely a repeat, so the page asks, and cancelling leaves it at two punches.
  await clock.getByText('点击打卡').click()
  await clockOn(phone).locator('.van-dialog').getByText('上班时间是 22:00').waitFor()
  await clockOn(phone).locator('.van-dialog__cancel').click()
  expect(await asked(PUNCH)).toHaveLength(2)
})

it('doesn’t take a day that has not come for that of somebody without a group', async () => {
  // A failed answer mustn't be read as an empty one. The page shows 加载失败, and asking for leave
  // gives an error until the day has been loaded; only then does the form open.
  await answerNext({ path: TODAY, code: 500, msg: '服务器繁忙' })
  const phone = await openClock({ who: WORKER })
  await clockOn(phone).getByRole('button', { name: '加载失败' }).waitFor()
  await clockOn(phone).getByRole('button', { name: '请假' }).click()
  await phone.getByTestId('toast').getByText('数据获取失败').last().waitFor()
  await clockOn(phone).getByRole('button', { name: '加载失败' }).click()
  await clockOn(phone).locator('time').waitFor()
  await clockOn(phone).getByRole('button', { name: '请假' }).click()
  await phone.frameLocator('[data-testid="view-2"]').getByText('请假时间').waitFor()
})

it('lets a manager approve who is in no group himself', async () => {
  const { data } = await ask(`${CHECKING}/rules/my-today-rule`)
  // Deletes the very group that gives the manager a rule today, so the clock has nothing to show
  // him while 审批 must still work.
  await ask(`${CHECKING}/rules/del`, { ids: [data.id] })
  const phone = await openClock()
  await clockOn(phone).getByText('没有考勤规则').waitFor()
  await clockOn(phone).getByRole('button', { name: '审批' }).click()
  await phone.frameLocator('[data-testid="view-2"]').getByText('待处理').waitFor()
})

it('never shows one person’s face as another’s', async () => {
  const phone = await openClock()
  const page = clockOn(phone)
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: '人脸照片' }).click()
  const faces = page.locator('.photo .thumbnail')
  await faces.waitFor()

  const choose = async (name: string) => {
    await page.locator('.pick-open').click()
    const sheet = page.locator('.van-popup').last()
    await sheet.getByText(name).click()
    await sheet.getByRole('button', { name: '确定' }).click()
  }
  // `where` limits the delay to requests for a single person, so that the list in the picker isn't
  // held up by it.
  await answerNext({ path: '/company/staff/page', where: { pageSize: 1 }, delay: 1500 })
  await choose('李桂兰')
  // The former face has to go while the new person's answer is still on its way, not when it
  // arrives.
  await faces.waitFor({ state: 'detached' })
  // Now the lookup fails, so there is no photo to show. Neither of the earlier faces may stand in
  // for it, and saving has to stop before anything is sent to the machines.
  await answerNext({ path: '/company/staff/page', where: { pageSize: 1 }, code: 500, msg: '' })
  await choose('张春梅')
  await page.getByRole('button', { name: '保存并同步到考勤机' }).click()
  await phone.getByTestId('toast').getByText('请上传人脸照片').waitFor()
  expect(await faces.count()).toBe(0)
  expect(await asked(`${CHECKING}/equ/setPic`)).toEqual([])
})
