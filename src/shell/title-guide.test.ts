/*
 * Plays the purchase of the title hints through a whole game on fake time, from the open title
 * wall to the save. Each test opens the wall with a given amount of cash, then checks the career
 * data and what the wall shows.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { unlockTitleGuide } from '../taxi/driver/title-guide'
import { appsGame, driver } from '../ui/apps/apps.fixture'
import type { TitleWall } from '../ui/apps/models/titles'

beforeEach(() => void vi.useFakeTimers())

/**
 * The fake clock stands still by itself, so whatever waits on a timer has to run alongside this or
 * before it.
 */
const settled = () => vi.advanceTimersByTimeAsync(10_000)

/**
 * Two yes answers are queued, so a test can tell from those left whether a question was asked.
 * `wall` is a function because it has to read the sheet's content as it is now.
 */
async function atWall(cash: number) {
  const made = appsGame(driver({ cash }))
  await Promise.all([made.start(), settled()])
  made.press('app:titles')
  made.seen.answers = [true, true]
  return { ...made, wall: () => made.shown.home!.sheet!.content as TitleWall }
}

// 3000 - 1100 leaves 1900; the second purchase changes nothing.
test('the hints of all titles are bought once, and stand in the ledger', async () => {
  const { game, seen, wall } = await atWall(3000)
  expect(wall().titles.filter(({ name, hint }) => name === '？？？' && !hint)).toHaveLength(27)
  game.titleGuide.buy()
  await settled()
  game.titleGuide.buy()
  await settled()
  const { cash, led, titleGuideUnlocked } = game.data.career
  expect([cash, led!.sp.titleGuide, titleGuideUnlocked]).toEqual([1900, 1100, true])
  expect(seen.toasts).toEqual(['获得天眼'])
  expect(wall().titles.filter(({ name, hint }) => name !== '？？？' && hint)).toHaveLength(27)
  expect(() => unlockTitleGuide(game.data)).toThrow('称号获取提示已经解锁，无需重复购买')
})

// 1100 - 1099.9 gives the missing 0.1.
test('who has too little keeps it, and is not even asked', async () => {
  const { game, seen, wall } = await atWall(1099.9)
  game.titleGuide.buy()
  await settled()
  expect([game.data.career.cash, seen.answers.length, wall().guide!.reason]).toEqual([1099.9, 2, '还差 ¥0.1'])
  expect(() => unlockTitleGuide(game.data)).toThrow('存款不足 ¥1100')
})

test('its button follows a save that fails, and one that succeeds, behind the open wall', async () => {
  const { game, ls, idb, wall } = await atWall(3000)
  for (const store of [ls, idb]) store.faults = Array(20).fill('lose')
  await Promise.all([game.saves.save(), settled()])
  expect(wall().guide).toMatchObject({ canBuy: false, reason: '请先等待当前进度保存确认' })
  for (const store of [ls, idb]) store.faults = []
  await Promise.all([game.saves.save(), settled()])
  expect(wall().guide!.canBuy).toBe(true)
})
