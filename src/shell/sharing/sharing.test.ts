// Sharing and the leaderboard in the whole game, on the stand-ins of their hosts. Only the drawing is left out.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { goodRun, newCompany, runningCompany } from '../../bus/company.fixture'
import type { BusPart } from '../../bus/screens/part'
import { busShare } from '../../bus/screens/share'
import { settle as settleBus } from '../../bus/settle'
import { titlesModel } from '../../bus/title-wall'
import type { Save, TaxiShift } from '../../career/record'
import * as nembla from '../../channels/nembla/adapter'
import * as nemblaHost from '../../channels/nembla/stand-in'
import * as pimbo from '../../channels/pimbo/adapter'
import * as pimboHost from '../../channels/pimbo/stand-in'
import { controls, type Fault, hostError } from '../../channels/stand-in'
import { forgetControls, memoryShelf } from '../../channels/stand-in.fixture'
import { newRider } from '../../delivery/rider.fixture'
import { familyMan } from '../../family/home/home.fixture'
import { createGift } from '../../family/screens/gift'
import { newHaulier } from '../../freight/haulier.fixture'
import type { NoteRequest } from '../../social/posting'
import { createFamily } from '../../ui/family/family'
import { hostRules } from '../save/rules'
import { FakeStore } from '../storage/fake-store.fixture'
import { testGame } from '../test-game.fixture'
import { createNotes } from './notes'

/**
 * Moves the fake clock and lets the promises in between run. Whatever waits on a timer stands
 * still without it, which is why most posts are started with `void` or put beside a `pass()` in
 * `Promise.all`.
 */
const pass = (ms = 500) => vi.advanceTimersByTimeAsync(ms)
const callsOf = <Values>(name: string) =>
  controls().calls.flatMap(call => (call[0] === name ? [call[1] as Values] : []))
const notes = () => callsOf<NoteRequest>('postNote')

/**
 * Functions, so that each game gets a channel with empty shelves of its own. The tests of notes
 * play on nembla, those of the leaderboard on pimbo.
 */
const HOSTS = {
  nembla: () => nembla.createChannel(nemblaHost.standInHost(memoryShelf(), memoryShelf())),
  pimbo: () => pimbo.createChannel(pimboHost.standInHost(() => memoryShelf())),
}

async function playing(host: keyof typeof HOSTS, save: Save = familyMan(100), wait = 500) {
  const channel = HOSTS[host]()
  Object.assign(save.career, { orientSet: true, wheelSet: true })
  // The save goes in as text and the game loads its own copy, so a test that changes `save` after
  // this does not reach the game.
  const made = testGame(new FakeStore('ls', new Map([['quarvex/save/1', JSON.stringify(save)]])))
  const { game } = made
  const preview = { close() {} }
  game.channel = channel
  channel.extend!(game)
  game.cloud = undefined
  game.family = { ...createFamily(game), ...createGift(game) }
  const bus: Partial<BusPart> = {
    share: busShare,
    titlesModel: can => titlesModel(game.data, can),
    renderReceipt() {},
    sceneryProfile: () => 'community',
  }
  game.bus = bus as BusPart
  if (game.share) {
    // The card is turned into JSON in place of a picture, so a test can look for its words and
    // figures in the note's `image`.
    game.share.notes = createNotes(game, {
      draw: async card => JSON.stringify(card),
      // Hands the promise's resolver out as `preview.close`. Until a test calls it, the preview
      // counts as open and the share stays in flight.
      preview: () => ({ preview: true, closed: new Promise<void>(close => Object.assign(preview, { close })) }),
    })
  }
  // Not awaited, since loading may wait on the fake clock, which only the next line moves.
  void game.loading.load()
  await pass(wait)
  // `cash` is a function because a settlement can put another career in place; a number taken here
  // would go stale.
  return { ...made, preview, share: game.share!, cash: () => game.data.career.cash }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
// The controls, the spies and `hostRules` outlive a single game, so what one test sets would
// otherwise reach the next.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  forgetControls()
  delete hostRules.normalize
})

test('the first family note that is accepted brings the gift, once', async () => {
  const { game, share, seen, cash, ls } = await playing('nembla', familyMan(-120.5))
  // Two rounds of two presses each. The second press of a round meets the lock and is dropped, so
  // four calls make two notes.
  for (const _ of [1, 2]) {
    void share.postFamily()
    void share.postFamily()
    await pass()
  }
  // -120.5 + 888 = 767.5: the second note is accepted too, but adds nothing.
  expect([notes().length, cash(), game.data.career.led?.gift]).toEqual([2, 767.5, 888])
  expect(seen.toasts).toEqual(['家人群：爸给你打了 ¥888 零花钱'])
  expect(JSON.parse(ls.texts.get('quarvex/save/1')!).career).toMatchObject({ cash: 767.5, shareGift: true })
})

// A refusal is an ordinary answer that is not accepted, so it brings no toast. The other two end
// as errors, and the code of the error chooses between the two texts.
test.each<[string, Fault, string[]]>([
  ['refuses', { answer: { errMsg: 'postNote:fail cancel' } }, []],
  ['fails', { error: hostError('busy') }, ['没能打开发布页，请稍后再试']],
  ['never answers', { never: true }, ['发布页未响应，已恢复游戏，请稍后再试']],
])('a host that %s pays nothing, and the lock ends', async (_, postNote, toasts) => {
  const { share, seen, cash } = await playing('nembla')
  controls().faults = { postNote }
  void share.postFamily()
  // Long enough for the case without an answer to run into its timeout.
  await pass(20_000)
  expect([cash(), share.inFlight, seen.toasts]).toEqual([100, false, toasts])
})

test('nothing is posted from a save that is not confirmed, nor without the cards', async () => {
  const { game, share, seen } = await playing('nembla')
  // Only the first save is turned down. The second post gets past it and then stops at the missing
  // notes, hence two different toasts.
  vi.spyOn(game.saves, 'save').mockResolvedValueOnce(false)
  await share.postSavings()
  share.notes = undefined
  void share.postSavings()
  await pass()
  expect(seen.toasts).toEqual(['进度还没有确认保存，请先在设置里重试保存，再去发布', '没能打开发布页，请稍后再试'])
  expect([notes(), share.inFlight]).toEqual([[], false])
})

test('a preview holds purchases up until it is closed, and pays nothing', async () => {
  const { game, share, seen, cash, preview } = await playing('nembla')
  controls().faults = { postNote: { answer: { preview: true } } }
  void share.postFamily()
  await pass()
  // The preview is still open here, so the purchase is refused with the first toast expected
  // below.
  expect(await game.transactions.begin('assist', 'assist', '', () => {})).toBe(false)
  preview.close()
  await pass()
  expect([seen.toasts, share.inFlight, cash()]).toEqual([['分享正在处理，请稍后再布置'], false, 100])
})

// The host takes the note at 1000 ms, while the settlement cannot be stored. The gift has to wait
// for the settlement: paid into the old career, it would be missing once the candidate takes that
// career's place.
test('a note that is accepted while a settlement is being written pays after it', async () => {
  const { game, share, cash } = await playing('nembla', runningCompany())
  controls().faults = { postNote: { late: 1000 } }
  void share.postFamily()
  await pass()
  const broken = vi.spyOn(game.storage, 'set').mockResolvedValue(false)
  void game.transactions.begin('bus', 'settle', '', save => settleBus(save, false))
  await pass(20_000)
  // Taken from the candidate before the retry, so the last check shows that both the run's money
  // and the gift are in the save.
  const settled = game.transactions.open!.candidate.career.cash
  expect(game.data.career.shareGift).toBeUndefined()
  broken.mockRestore()
  void game.transactions.retry()
  await pass(3000)
  expect([cash(), game.data.career.shareGift]).toEqual([settled + 888, true])
})

test('a bus shares its last receipt and its earned titles, and no others', async () => {
  const save = newCompany()
  save.career.homeApp = 'bus'
  // The order matters: the run made last is the one whose id `postReceipt` accepts.
  const [older, last] = [goodRun(save), goodRun(save)]
  const { share } = await playing('nembla', save)
  const posts = [
    ...[older, last].map(receipt => () => share.postReceipt('bus', receipt)),
    ...['first_run', 'fifty_runs', 'constructor'].map(id => () => share.postTitle('bus', id)),
    () => share.postTitle('taxi', 'first_run'),
    share.postSavings,
  ]
  // One after the other, since posts started together would be dropped by the lock. Seven tries
  // leave three notes: the last receipt, the title `first_run` and the savings. `constructor` is
  // tried because plain objects inherit a property of that name.
  for (const post of posts) await Promise.all([post(), pass()])
  // Amounts are cut off from the ¥ on, so the check does not depend on what the runs earned.
  expect(notes().map(({ title }) => title.replace(/¥.*/, ''))).toEqual([
    '一站一站，平安送达，',
    '我拿到了称号「始发一班」',
    '开公交攒家底，存款 ',
  ])
  expect(notes()[2].text).toMatch(/完整跑完 2 班.*上一班高光：优秀停靠/s)
})

test.each<[string, () => Save, RegExp]>([
  ['taxi', () => familyMan(5), /"好评率","暂无"/],
  ['freight', newHaulier, /"所在地","落霞".*"1 辆"/],
  ['delivery', newRider, /"商铺","[1-9]\d* 家"\],\["小区","[1-9]\d* 个"/],
])('the savings card of the %s home has its own figures', async (homeApp, made, figures) => {
  // `homeApp` is what turns the same call into another card. The delivery pattern also demands
  // counts that do not begin with 0.
  const save = made()
  Object.assign(save.career, { homeApp })
  const { share } = await playing('nembla', save)
  await Promise.all([share.postSavings(), pass()])
  expect(notes()[0].image).toMatch(figures)
})

// The launch data must be set before the game is made, as the start reads it. In the second game
// the host never answers; 3000 ms lies beyond the 2500 ms that the start waits, so it reaches the
// home screen without a challenge.
test('the start takes a challenge from the host, and does not wait long for one', async () => {
  controls().options.launchData = '{"k":"vq1","n":50,"t":2}'
  expect((await playing('nembla')).game.data.challenge).toMatchObject({ n: 50 })
  controls().faults = { getLaunchOptions: { never: true } }
  const { game, seen } = await playing('nembla', undefined, 3000)
  expect([seen.screen, game.data.challenge]).toEqual(['home', null])
})

/**
 * Ends a shift with made-up figures: gross 100 and comm 10 give the net of 90 that the leaderboard
 * test counts on.
 */
async function endShift({ game }: Awaited<ReturnType<typeof playing>>) {
  game.shifts.start('day')
  await pass()
  Object.assign((game.data.shift as TaxiShift).today, { gross: 100, comm: 10, trips: 2, stars: [5, 5] })
  void game.shifts.endShift()
}

test('a receipt asks to follow once the host has answered, until the player does', async () => {
  const made = await playing('nembla')
  await endShift(made)
  await pass()
  // The receipt was drawn anew with the line once the status had come. After the player follows,
  // both the receipt and the settings lose it.
  expect(made.seen.receipt?.follow).toMatchObject({ status: 0 })
  made.answerReceipt('follow')
  await pass()
  expect([made.seen.receipt?.follow, made.share.followView(), made.seen.toasts.at(-1)]).toEqual([
    null,
    null,
    '已关注作者，谢谢支持',
  ])
})

test('a new life asks to follow in its own turn, though its first receipt has the number of an old one', async () => {
  const { game, seen, share } = await playing('nembla')
  // The first ask is not checked, as the host's status may arrive only during the pass that
  // follows.
  const ask = () => [share.receiptFollow('taxi:1', [])?.status, game.data.career.followAsk]
  ask()
  await pass()
  expect(ask()).toMatchObject([0, { plain: 1 }])
  seen.answers = [true, true]
  await Promise.all([game.resetGame(), pass()])
  // The key is still the granted one, but the new career has no `followAsk`, so the turn is taken
  // again and counted from 1. Going by the key alone would show the line without counting it.
  expect(ask()).toMatchObject([0, { plain: 1 }])
})

test('a shift is counted once and sent only when it is saved, however often that is tried', async () => {
  const made = await playing('pimbo')
  const { game, seen } = made
  await endShift(made)
  await pass()
  made.answerReceipt('garage')
  game.mode = 'garage'
  // From here the second settlement stays open through all its tries, and the board has only the
  // first score.
  const broken = vi.spyOn(game.storage, 'set').mockResolvedValue(false)
  await endShift(made)
  await pass(20_000)
  expect([game.transactions.open?.kind, callsOf('submitScore').length]).toEqual(['settle', 1])
  broken.mockRestore()
  void game.transactions.retry()
  await pass(3000)
  // The score is the week's total: 90, then 90 + 90 = 180. Had a failed try been counted as well,
  // it would be higher.
  expect(callsOf('submitScore')).toMatchObject([
    { board: 2, score: 90 },
    { board: 2, score: 180 },
  ])
  expect(seen.receipt?.cityKing?.title).toMatch(/^本周养家榜 第 \d+ 名$/)
})

test('a bus run counts with its blessings, and not again as a duplicate', async () => {
  const { game } = await playing('pimbo', runningCompany())
  for (const _ of [1, 2]) {
    // Spread first, so the round figures replace the real money while `duplicate` from the second
    // settlement is kept.
    const blessed = (save: Save) => ({
      ...settleBus(save, false),
      money: { netMinor: 1234 },
      adBuff: { totalMinor: 66 },
    })
    void game.transactions.begin('bus', 'settle', '', blessed)
    await pass()
  }
  // (1234 + 66) / 10 = 130. The second receipt is a duplicate, so it neither raises the total to
  // 260 nor sends a score.
  expect([game.data.career.cityKing?.bus, callsOf('submitScore')]).toMatchObject([130, [{ board: 3, score: 130 }]])
})

// The shift goes to the week's board, 2, in both cases. Only a challenge with the date of the
// device's clock also reaches board 1; yesterday's gets a line that says so.
test.each([
  [20261026, [2, 1], '今日挑战榜 第'],
  [20261025, [2], '这班不是今天的挑战'],
])('on the 26th the challenge of %i goes to the boards %j', async (key, boards, line) => {
  vi.setSystemTime(new Date(2026, 9, 26, 12))
  const { game } = await playing('pimbo')
  const summary = { net: 600, trips: 3, dailyN: 1, daily: { key }, rankKey: '' }
  // Called at once, as if the save were confirmed. `count` also fills in `rankKey`, so the key of
  // the line can be built only after it.
  game.cityKing!.count('taxi', summary, game.data.career)!()
  const shown = () => game.cityKing!.line('taxi', `taxi:${summary.rankKey}`, true)
  await pass()
  // This look is not checked; the pass after it gives the board time to answer before the line is
  // read again.
  shown()
  await pass()
  expect(callsOf<{ board: number }>('submitScore').map(({ board }) => board)).toEqual(boards)
  expect(shown()?.title).toContain(line)
})
