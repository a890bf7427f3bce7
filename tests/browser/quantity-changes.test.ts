/*
 * Checks that a workshop's request for another quantity is sent, withdrawn or decided once,
 * whatever happens to the connection. A table of three actions is crossed with a table of three
 * mishaps, and one test body runs every pair. It prepares the order through the back end, acts on
 * the page with a double tap, and compares the number of requests, the state of the change and the
 * quantity of the bundle. A last test covers a request that is withdrawn while somebody is
 * deciding on it.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, findNothing, open, takeEverything, useBrowser } from './browser'

const PATH = '/garment/outgoing/changeNumFlow'
const WORKSHOP = 'demo-workshop'

useBrowser()

const buttons = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/**
 * Read anew at each call, because an approval changes the bundle's quantity.
 */
const getBundle = async () => (await ask('/garment/outgoing/order/get?id=6')).data.gongfeis[0]
const findChanges = async () => {
  const { gongfei_no } = await getBundle()
  const query = { pageNo: 1, pageSize: 10, outgoing_gongfei_no: gongfei_no }
  const { data } = await ask(`${PATH}/page`, query, WORKSHOP)
  return data.map(({ num, approval_status }: any) => [num, approval_status])
}

/** What happens to a request for 28 pieces, where the order says more, and how it then stands. */
const WORKS = [
  {
    work: 'apply',
    address: '/pages/out/change-num?id=6',
    Token: WORKSHOP,
    async prepare(page: Page) {
      const field = page.getByRole('textbox', { name: '申请数量' }).first()
      // A fraction is refused by the page, while '28.0' is a whole number and must be accepted as
      // 28.
      await field.fill('2.5')
      await buttons(page, '提交').first().click()
      await page.getByText('请输入大于 0 的整数').waitFor()
      await field.fill('28.0')
    },
    button: '提交',
    done: '申请已提交',
    status: 0,
  },
  {
    work: 'cancel',
    address: '/pages/out/change-num-records',
    Token: WORKSHOP,
    // Only opens the question; its 确定 is the button that gets the double tap.
    prepare: (page: Page) => buttons(page, '撤回').first().click(),
    button: '确定',
    done: '申请已撤回',
    status: 5,
  },
  {
    work: 'audit',
    address: '/pages/out/change-num-audit',
    Token: 'demo-owner',
    async prepare(page: Page) {
      await buttons(page, '审批').first().click()
      // Submitting without a decision must bring a message. The radio button is chosen after that.
      await buttons(page, '提交').click()
      await page.getByText('请选择同意或拒绝').waitFor()
      await page.getByRole('radio', { name: '同意' }).click()
    },
    button: '提交',
    done: '审批已提交',
    status: 1,
  },
]

/**
 * A request that got lost has changed nothing, so there the user has to tap again. In the other
 * two cases the first tap must be enough.
 */
const LOSSES = [
  { loss: 'two taps', play: { delay: 300 } },
  { loss: 'a lost answer', play: { lost: true } },
  { loss: 'a lost request', play: { broken: true }, again: true },
]

// Three actions with three mishaps give nine tests.
it.each(WORKS.flatMap((work) => LOSSES.map((loss) => ({ ...work, ...loss }))))(
  'does it once: $work, $loss',
  async ({ work, address, Token, prepare, button, done, status, play, again }) => {
    await ask('/garment/outgoing/order/receive', { id: 6 }, WORKSHOP)
    const bundle = await getBundle()
    // Withdrawing and deciding need a request that is already there, whereas 'apply' makes its own
    // on the page.
    if (work !== 'apply') await ask(`${PATH}/apply`, { outgoing_gongfei_id: bundle.id, num: 28 }, WORKSHOP)
    // Earlier calls to the same path are subtracted later, so only those of this test count.
    const before = (await asked(`${PATH}/${work}`)).length
    await takeEverything()

    const page = await open(address, { Token })
    await prepare(page)
    // Set up after the preparation, right before the tap whose request it is meant for.
    await answerNext({ path: `${PATH}/${work}`, ...play })
    await buttons(page, button).first().dblclick()
    if (again) {
      await findNothing(page)
      // The question about withdrawing has closed after the failure and must be opened again. The
      // other two forms still show their button.
      if (work === 'cancel') await prepare(page)
      await buttons(page, button).first().click()
    }
    await page.getByText(done).waitFor()

    // The lost request counts as well, so a retry makes two. Otherwise the double tap must have
    // sent just one.
    expect((await asked(`${PATH}/${work}`)).length - before).toBe(again ? 2 : 1)
    expect(await findChanges()).toEqual([[28, status]])
    // Only an approval, status 1, changes the bundle to 28. A request that is open (0) or
    // withdrawn (5) leaves the quantity as it was.
    expect((await getBundle()).num).toBe(status === 1 ? 28 : bundle.num)
  },
)

it('tells the sender that a request was withdrawn meanwhile', async () => {
  await ask('/garment/outgoing/order/receive', { id: 6 }, WORKSHOP)
  await ask(`${PATH}/apply`, { outgoing_gongfei_id: (await getBundle()).id, num: 28 }, WORKSHOP)
  await takeEverything()
  const page = await open('/pages/out/change-num-audit')
  // The form is opened while the request is still valid; the withdrawal comes afterwards, behind
  // the page's back.
  await buttons(page, '审批').first().click()
  await page.getByRole('radio', { name: '同意' }).click()
  const { data } = await ask(`${PATH}/page`, { pageNo: 1, pageSize: 1 }, WORKSHOP)
  await ask(`${PATH}/cancel`, { id: data[0].id }, WORKSHOP)
  await buttons(page, '提交').click()
  await page.getByText('这个申请已经处理过了').waitFor()
  await page.getByRole('radio', { name: '同意' }).waitFor({ state: 'hidden' })
  // The page must notice the withdrawal before it sends a decision, so no audit request may
  // appear.
  expect(await asked(`${PATH}/audit`)).toHaveLength(0)
})
