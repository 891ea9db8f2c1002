import { existsSync } from 'node:fs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save } from '../../career/record'
import { createPackages } from '../../shell/packages/packages'
import { reopened, testGame } from '../../shell/test-game.fixture'
import { createFamily } from '../../ui/family/family'
import { SPACES } from '../home/catalogue'
import { familyMan, homeOwner } from '../home/home.fixture'
import { settleMortgage } from '../home/mortgage'
import { MSGS } from '../messages/taxi-lines'
import { settle } from '../settle'
import type { HomeAct } from './acts/desk'
import type { HomeSnapshot, LivedIn } from './home-snapshot'
import { createFamilyHome } from './part'
import { ANIMAL_BOXES, HOME_LAYER_BOXES, homePicture, type PictureKey } from './pictures'
import { homePriceText } from './rooms/rooms'

beforeEach(() => void vi.useFakeTimers())
// Gives the real clock back, so that no fake timer reaches into the next test.
afterEach(() => void vi.useRealTimers())

const nothing = (): void => {}
/**
 * The async form also lets promises run between the timers, which chains of storage writes need in
 * order to get to their end.
 */
const settled = (ms = 100) => vi.advanceTimersByTimeAsync(ms)

async function atHome(save: Save) {
  const device = testGame()
  const { game, seen } = device
  // Not awaited, because a timer inside the loading would fire only when settled moves the fake
  // clock.
  void game.loading.load()
  await settled()
  // Comes after the loading, which would otherwise put its own data over the save under test.
  game.data = save
  let shown: HomeSnapshot | undefined
  let act: HomeAct = nothing
  // The callback meant for the page is caught here, so press can call it the way a button would.
  const home = createFamilyHome(game, onAction => {
    act = onAction
    const page = {
      scrolled: () => 0,
      scrollTo: nothing,
      reveal: nothing,
      lead: () => true,
      followReader: () => nothing,
    }
    // The last snapshot doubles as the open flag: show sets it and hide clears it.
    return { ...page, show: snapshot => (shown = snapshot), hide: () => (shown = undefined), isOpen: () => !!shown }
  })
  // The home is spread last, so its methods win over those of createFamily with the same name.
  game.family = { ...createFamily(game), ...home }
  home.open()

  /** Presses what the screen offers, and says yes to a question. */
  async function press(action: string, payload?: unknown): Promise<void> {
    // Fails the test when a step is not open to the player, before the handler is reached.
    expect(shown!.actions).toContain(action)
    seen.answers = [true]
    // Hands over the snapshot on the screen, not a fresh one, so a press can be based on outdated
    // prices.
    act(action, payload, shown!)
    await settled()
  }
  return { ...device, press, act, view: () => shown as LivedIn & HomeSnapshot }
}

/**
 * Reads from storage instead of memory, so a change that was made but never written shows up as
 * missing.
 */
async function stored(device: Parameters<typeof reopened>[0]) {
  const { game } = reopened(device)
  void game.loading.load()
  await settled()
  return game.data.career
}

test('a first visit, a wish, the dog and its first chapter are all there after a reload', async () => {
  const save = familyMan(3080)
  // With picked false and an empty log he starts at the setup with no household marked, which is
  // why born is not offered yet.
  Object.assign(save.career.fam, { picked: false, log: [] })
  const home = await atHome(save)
  const { press, view } = home
  expect(view().actions).not.toContain('born')
  for (const action of ['who:ma', 'pick:pup']) await press(action)
  await press('born', { petName: '<豆包>' })
  expect(view().chat.messages[0].text).toContain('豆包的饭')
  expect(view().tabs.map(({ dot }) => dot)).toEqual([false, true, false])

  await press('wish:bone')
  await press('wish:dog')
  await press('home-dog-read:0')
  expect(view().actions.filter(action => /^(wish|home-dog-read)/.test(action))).toEqual([])
  // The bone and the dog together use up exactly 3080: cash ends at 0 and the ledger has the whole
  // sum under wish.
  const { cash, led, fam } = await stored(home)
  expect([cash, led!.sp.wish, fam!.who, fam!.pet, fam!.dogStory!.chapter]).toEqual([0, 3080, 'ma', '豆包', 1])

  expect(view().growth.spaces[0].layers.map(({ id }) => id)).toEqual(['pup'])
  // Changes the record without drawing it. The press on the tab that follows brings a new
  // snapshot, and only that one offers chapter 1.
  settle(home.game.data.career.fam, 10)
  await press('home-tab:family')
  await press('home-dog-read:1')
  expect(view().growth.spaces[0].layers.map(({ id }) => id)).toEqual(['pup', 'dog'])
})

test('who drove before he chose his home finds no word of a single man in its chat', async () => {
  const save = familyMan(0)
  // A row holds its id, the speaker and the text. The three rows go into the log as messages from
  // before a household was chosen.
  const said = ['p12', 's7', 'p1'].map(id => MSGS.find(row => row[0] === id)!)
  Object.assign(save.career.fam, { picked: false, log: said.map(([, w, t]) => ({ w, t, d: 1 })) })
  const home = await atHome(save)
  // Supplies the message lines as a package, so that born can compare the old log with them.
  home.game.packages = createPackages({ familyLines: async () => ({ default: { MSGS } }) }, home.game.clock)
  for (const action of ['pick:kid', 'born']) await home.press(action)
  const texts = (await stored(home)).fam!.log.map(({ t }) => t)
  // Of the three old texts only the last may survive the choice of this household.
  expect(texts.filter(text => said.some(row => row[2] === text))).toEqual([said[2][2]])
})

test('a piece whose write failed stands in the room, nothing else can be changed, and a retry takes the money once', async () => {
  const home = await atHome(homeOwner(3000))
  const { press, view, ls, idb, game } = home
  const before = view()
  // Both stores get a row of faults, as one working store could be enough to keep the purchase.
  for (const store of [ls, idb]) store.faults = Array(9).fill('lose')
  await press('home-buy:living-sofa')
  await settled(30_000)
  expect(view().growth.items.map(({ reason }) => reason)).toEqual(['还差 ¥1,950', '待保存确认', ''])
  expect(view().subtitle).toContain('¥3000.0')
  // Tabs, spaces and paging are filtered out since they stay open during a change; of the rest
  // only help and retry may remain.
  expect(view().actions.filter(action => !/^home-(tab|space|chat)/.test(action))).toEqual([
    'home-save-help',
    'home-save-retry',
  ])
  // Goes round press on purpose: a late click with a snapshot from before the purchase must be
  // dropped while the transaction is open. The check after the retry finds only the sofa owned.
  home.act('home-buy:living-light', null, before)

  for (const store of [ls, idb]) store.faults = []
  await press('home-save-retry')
  // From 3000 to 800 the sofa costs 2200; a second charge would not leave this sum.
  expect([(await stored(home)).cash, Object.keys(game.data.career.homeEstate.owned)]).toEqual([800, ['living-sofa']])
  expect(view().growth.justBought).toMatchObject({ id: 'living-sofa', name: '妈' })
  await settled(4500)
  expect(view().growth.justBought).toBeNull()
})

test('a price that was seen before an instalment buys nothing', async () => {
  const { press, game, seen } = await atHome(homeOwner(3000))
  // Alters the career behind the screen, so the snapshot still shows the balance before the
  // instalment. 3000 less 220 gives 2780, and the refused light takes nothing further.
  settleMortgage(game.data.career)
  await press('home-buy:living-light')
  expect([seen.toasts.pop(), game.data.career.cash]).toEqual(['余额或价格已更新，请重新购买', 2780])
})

test('the home goes from the wishes to its card and into the album, and a new life keeps only the savings', async () => {
  const home = await atHome(familyMan(19900))
  const { press, view } = home
  const groupOf = (wish: string) => view().wishGroups.find(({ rows }) => rows.some(({ id }) => id === wish))
  // Before he owns a home, every item leads to the housing step instead of a purchase.
  expect(view().growth.items.map(({ buyAction }) => buyAction)).toEqual(Array(3).fill('home-housing'))
  await press('wish:home')
  expect(groupOf('home')).toMatchObject({
    id: 'house',
    rows: [{ mortgage: { installment: 220, remainingTerms: 150 } }],
  })
  expect(groupOf('lift')!.rows.find(({ id }) => id === 'lift')).toMatchObject({ progress: 2, why: '存款还差 ¥32900.0' })
  // The wishes are the third tab; its dot stands for the unread day on which the home came true.
  expect(view().tabs[2].dot).toBe(true)
  await press('home-big-read:home')
  expect([view().big, view().album.map(({ id }) => id)]).toEqual([[], ['wish-home']])

  await press('reborn')
  expect(view()).toMatchObject({ picked: false, setup: { selected: false } })
  expect(await stored(home)).toMatchObject({ cash: 100, homeEstate: { foundation: null }, fam: { wishes: {} } })
})

test('prices are grouped, and every picture of the rooms is there', () => {
  // The amounts are in tenths of a yuan: 12345 becomes 1,234.5, and null is worded as unavailable,
  // not as 0.
  expect([0, 7700, 12345, 165000, null].map(homePriceText)).toEqual(['¥0', '¥770', '¥1,234.5', '¥16,500', '暂不可用'])
  const keys = [...SPACES, ...Object.keys({ ...HOME_LAYER_BOXES, ...ANIMAL_BOXES })] as PictureKey[]
  // The path is relative to the working directory, so the test has to run from the folder that
  // holds public.
  expect(keys.filter(key => !existsSync(`public/${homePicture(key)}`))).toEqual([])
})
