import { expect, test } from 'vitest'
import { testGame } from './test-game.fixture'

async function atWall(cash: number) {
  const made = testGame()
  const { game } = made
  await game.loading.load()
  Object.assign(game.data.career, { orientSet: true, wheelSet: true, cash })
  await game.saves.save()
  game.home.openApp = () => 'titles'
  made.seen.toasts.length = 0
  made.seen.answers = [true, true]
  return made
}

const settled = () => new Promise(resolve => setTimeout(resolve, 50))

test('the hints of all titles are bought once, and stand in the ledger', async () => {
  const { game, seen } = await atWall(3000)
  game.titleGuide.buy()
  await settled()
  game.titleGuide.buy()
  await settled()
  const { cash, led, titleGuideUnlocked } = game.data.career
  expect([cash, led!.sp.titleGuide, titleGuideUnlocked]).toEqual([1900, 1100, true])
  expect(seen.toasts).toEqual(['获得天眼', '称号获取提示已经解锁，无需重复购买'])
})

test('who has too little keeps it', async () => {
  const { game, seen } = await atWall(1099.9)
  game.titleGuide.buy()
  await settled()
  expect([game.data.career.cash, seen.toasts]).toEqual([1099.9, ['存款不足 ¥1100']])
})
