/*
 * Checks how decisions, withdrawals and submissions of applications find out whether they have
 * arrived, with the back end replaced by mocks. A test first sets what the back end would say now,
 * then asks the work's `arrived` or calls its `send`. The outcomes are true for arrived, false for
 * not arrived, and a text where something else has happened instead.
 */
import { expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import { decision, submission, withdrawal, type ApplicationDraft } from './application-changes'
import type { AttendanceApplication } from './applications'

const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
// The rest of the module stays real, since the code under test also takes `refused` and
// `nothingIfRefused` from it.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))
vi.mock('@/store/user', () => ({ signedInStaff: async () => ({ id: 7 }) }))

const [AGREED, REFUSED] = [true, false]

// The application was read while waiting for approver 7. Approver 8 now means that an agreement
// went through, but that a refusal didn't, as refusing would have ended it with status 4.
it.each([
  ['still waits', { status: '2', approval_id: 7 }, AGREED, false],
  ['waits for the next approver', { status: '2', approval_id: 8 }, AGREED, true],
  ['waits for the next approver', { status: 2, approval_id: 8 }, REFUSED, t('onboarding.decided')],
  ['is approved', { status: 3 }, AGREED, true],
  ['is approved', { status: 3 }, REFUSED, t('onboarding.decided')],
  ['is refused', { status: 4 }, REFUSED, true],
  ['still waits, for nobody knows whom', { status: 2 }, AGREED, undefined],
  ['is withdrawn', { status: 5 }, AGREED, t('onboarding.decided')],
  ['is gone', null, REFUSED, t('onboarding.decided')],
])('knows of an application that %s (%j) whether it was decided so: %j', async (_state, now, isAgreed, outcome) => {
  get.mockResolvedValueOnce({ data: now })
  const reload = vi.fn()
  const application = { id: 1, status: 2, approval_id: 7 } as AttendanceApplication
  expect(await decision(application, { isAgreed }, reload).arrived!()).toBe(outcome)
  // The page is reloaded where it shows an outdated state: on a text, and on undefined, when the
  // answer doesn't name the approver.
  expect(reload).toHaveBeenCalledTimes(typeof outcome === 'boolean' ? 0 : 1)
})

// The last column is the approver known when the list was read, 7 if left out. With '' nobody can
// tell whether the turn has passed on, so the decision is sent and the back end judges.
it.each([
  ['still waits', { status: '2', approval_id: '7' }, 1],
  ['still waits, on a list that didn’t say for whom', { status: 2, approval_id: 7 }, 1, ''],
  ['waits for the next approver', { status: 2, approval_id: 8 }, 0],
  ['is approved', { status: 3, approval_id: 7 }, 0],
])('sends a decision on an application that %s (%j) so many times: %i', async (_state, now, times, turn: Id = 7) => {
  get.mockResolvedValueOnce({ data: now })
  post.mockReset().mockResolvedValue({ data: '' })
  const reload = vi.fn()
  const application = { id: 1, status: 2, approval_id: turn } as AttendanceApplication
  await decision(application, { isAgreed: AGREED }, reload)
    .send(false)
    .catch((failure) => expect(failure.msg).toBe(t('onboarding.decided')))
  // Either the decision is posted or the page reloads, so the two counts add up to 1.
  expect(post).toHaveBeenCalledTimes(times)
  expect(reload).toHaveBeenCalledTimes(1 - times)
})

it.each([
  [{ status: 2, can_cancel: true }, false],
  [{ status: 5, can_cancel: false }, true],
  [{ status: '3', can_cancel: 0 }, t('onboarding.decided')],
])('knows of %j whether it is withdrawn', async (now, outcome) => {
  get.mockResolvedValueOnce({ data: now })
  expect(await withdrawal(1).arrived!()).toBe(outcome)
})

it('tells of an application that has arrived before the user changed it', async () => {
  const sent = { apply_type: 1, start_date: 'A', end_date: 'B', reason: 'ill' } as ApplicationDraft
  const changed = { ...sent, end_date: 'C' }
  const rows: object[] = []
  post.mockImplementation(async (path: string, draft: ApplicationDraft) => {
    if (path.endsWith('/page')) return { data: { rows: [...rows] } }
    // The record is stored and the request fails all the same, as when the answer gets lost. The
    // comparison is by identity, so sending the changed draft stores nothing.
    if (draft === sent) rows.push({ ...sent, id: 1, apply_type: '1', status: '2' })
    throw new ApiFailure()
  })
  await expect(submission(sent).send(false)).rejects.toThrow()
  expect(await submission({ ...sent }).arrived!()).toBe(true)
  // Both drafts share type and start date, from which the work's name is made, so the changed one
  // is told of the earlier arrival. After its own failed sending, the same question gives false.
  expect(await submission(changed).arrived!()).toBe(t('salary.earlier-arrived'))
  await expect(submission(changed).send(false)).rejects.toThrow()
  expect(await submission(changed).arrived!()).toBe(false)
})
