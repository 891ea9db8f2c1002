/*
 * Sends action strings to the gear shop handler of a test game and looks at the last question,
 * sound and toast that follow. inShop sets up a career that meets the shop's conditions and
 * replaces the rules with stubs, so that outcomes depend on the numbers given here. The last test
 * builds a second handler with the real rules and installs the App first.
 */
import { expect, it, vi } from 'vitest'
import type { Save } from '../../career/record'
import { type SaveRules, saveRules } from '../../shell/save/rules'
import { testGame } from '../../shell/test-game.fixture'
import { createCareerSwitch } from './career-switch'
import type { HomeState } from './home'
import { createRiderGear } from './rider-gear'

/**
 * Prices count tenths: 6600 is shown as ¥660 and 1125 as ¥112.5. The bell's id contains a colon
 * itself, so an action may be split at its first colon only.
 */
const ITEMS: Record<string, object> = {
  raincoat: { name: '雨衣', priceMinor: 6600, effect: '雨天顾客照样给 5 星' },
  'bell:retro': { name: '汽车叭叭', priceMinor: 1125, look: true, kind: 'bell', value: 'bike-bell-retro' },
}

/** A rider in the shop, who says yes to everything. */
async function inShop(cash: number, unlocked = true) {
  const made = testGame()
  const { game, seen } = made
  await game.loading.load()
  Object.assign(game.data.career, { orientSet: true, wheelSet: true, cash, homeApp: 'delivery' })
  await game.saves.save()
  game.home.openApp = () => 'dgear'
  const questions: string[] = []
  game.askConfirm = async (text, proceed) => {
    questions.push(text)
    return proceed()
  }
  const shop = {
    gearItem: (id: string) => ITEMS[id],
    useLook: vi.fn(),
    buyGear: vi.fn((save: Save) => {
      // A flat 100 whatever the price: 700 becomes 600, which shows that the purchase ran on the
      // save, not what it cost.
      save.career.cash -= 100
    }),
  }
  const rules = { delivery: { access: () => ({ unlocked, installed: unlocked }), shop } } as unknown as SaveRules
  const play = vi.spyOn(game.sound, 'play')
  // Toasts left by the setup would otherwise pass for an answer to the first action.
  seen.toasts.length = 0
  const act = createRiderGear(game, rules)
  const press = async (action: string) => {
    act(action)
    // The handler gives back nothing to await, and a transaction that has not begun also counts as
    // not open; the pause below lets late steps finish.
    await vi.waitUntil(() => !game.transactions.open)
    await new Promise(resolve => setTimeout(resolve, 20))
    return [questions.at(-1), play.mock.lastCall?.[0], seen.toasts.at(-1)]
  }
  return { game, seen, shop, press }
}

it('buys gear when asked, and says what it is good for', async () => {
  const { game, press } = await inShop(700)
  const question = '花 ¥660 买雨衣？一次买断：雨天顾客照样给 5 星。'
  expect(await press('dgear-buy:raincoat')).toEqual([question, 'coin', '买好了雨衣'])
  expect(game.data.career.cash).toBe(600)
})

it('a look can be heard, bought and worn', async () => {
  const { shop, press } = await inShop(200)
  expect(await press('dgear-hear:bell:retro')).toEqual([undefined, 'bike-bell-retro', undefined])
  expect((await press('dgear-buy:bell:retro'))[0]).toBe('花 ¥112.5 买汽车叭叭？买了就换上，以后随时能换。')
  expect((await press('dgear-use:bell:retro'))[1]).toBe('ok')
  expect(shop.useLook.mock.lastCall?.[1]).toBe('bell:retro')
})

// 659.9 times 10 is 6599, one short of 6600.
it('who has too little is told before he is asked', async () => {
  const { press } = await inShop(659.9)
  expect(await press('dgear-buy:raincoat')).toEqual([undefined, undefined, '存款不足，雨衣要 ¥660'])
})

// The first id has no item; the second has one, but no branch knows its verb.
it.each(['dgear-buy:wings', 'dgear-sell:raincoat'])('%s does nothing', async action => {
  const { press } = await inShop(700)
  expect(await press(action)).toEqual([undefined, undefined, undefined])
})

it('the shop is closed to who is no rider', async () => {
  const { press } = await inShop(700, false)
  expect(await press('dgear-buy:raincoat')).toEqual([undefined, undefined, undefined])
})

it('installs the App and sells a paint by the rider’s real rules', async () => {
  const { game, seen } = await inShop(900)
  createCareerSwitch(game, {} as HomeState, saveRules, () => '').install('delivery')
  await vi.waitUntil(() => game.data.career.deliveryAppInstalled)
  createRiderGear(game, saveRules)('dgear-buy:paint:coral')
  await vi.waitUntil(() => seen.toasts.includes('买好了珊瑚红'))
  expect(game.data.career).toMatchObject({ cash: 20, delivery: { look: { paint: 'coral' } } })
})
