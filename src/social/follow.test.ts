/*
 * Tests the daily turn counter and the follow line against a made-up host. The counter is a plain
 * function over a career object, so its test feeds it receipts in order and reads the stored
 * result. The line's tests start in `following`, which lays overrides over a usual host and waits
 * until the first status answer is in. Its clock stands still at 60,000 ms, so a known status does
 * not go stale during a test.
 */
import { expect, test, vi } from 'vitest'
import { createFollow, type FollowHost, takeFollowTurn } from './follow'

/**
 * A zero timer fires after the queued promise callbacks, by which time the build, the refresh and
 * the status answer have followed one another.
 */
const settled = () => new Promise(go => setTimeout(go))

async function following(host: Partial<FollowHost>) {
  const usual = { buildVersion: async () => 0, askStatus: async () => ({ follow_status: 0 }), now: () => 60_000 }
  const follow = createFollow({ ...usual, askToFollow: async () => ({ follow_status: 1 }), ...host }, () => {})
  expect(follow.view(), 'before the host has told its build').toBeNull()
  await settled()
  return follow
}

test('receipts ask once a day: twice without a reason, and once for each reason', () => {
  const career = { followAsk: 'damaged' as never }
  const receipts: [number, string[]][] = [
    [1, []],
    [1, ['level']],
    [2, []],
    [3, []],
    [3, ['family']],
    [4, ['family']],
    [5, ['family', 'beat']],
  ]
  // Day 3 is refused with both plain turns spent, and a refusal stores no day, so 'family' can
  // still ask on day 3. On day 4 it is used up; on day 5 'beat' is the new reason.
  expect(receipts.map(receipt => +takeFollowTurn(career, ...receipt)).join('')).toBe('1010101')
  expect(career.followAsk).toEqual({ day: 5, plain: 2, moments: ['family', 'beat'] })
})

test.each([
  [9_509_999, null],
  [9_510_000, { status: 0, pending: false, note: '' }],
])('on build %i the line is %j', async (build, view) =>
  expect((await following({ buildVersion: async () => build })).view()).toEqual(view),
)

test.each([
  [{ errCode: 20002 }, ''],
  [{ errCode: '15404' }, '今天的关注提醒次数已用完，明天再试'],
  [null, '关注没有成功，请稍后再试'],
])('a request that fails with %j leaves the note "%s"', async (error, note) => {
  const follow = await following({ askToFollow: () => Promise.reject(error) })
  await follow.request()
  expect(follow.view()).toEqual({ status: 0, pending: false, note })
})

test('the host is asked to follow once, and an older answer does not undo it', async () => {
  let answer = (_: unknown) => {}
  const askToFollow = vi.fn(async () => ({ follow_status: 1 }))
  const follow = await following({ askToFollow, askStatus: () => new Promise(resolve => (answer = resolve)) })
  await Promise.all([follow.request(), follow.request()])
  // This answers the question asked before the request. The request has raised the revision since,
  // so the 0 is dropped and the line stays hidden for a follower.
  answer({ follow_status: 0 })
  await settled()
  expect([follow.view(), askToFollow.mock.calls.length]).toEqual([null, 1])
})
