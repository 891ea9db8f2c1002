import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createCloud } from '../../shell/cloud/controller'
import { FakeStore } from '../../shell/storage/fake-store.fixture'
import { testGame } from '../../shell/test-game.fixture'
import { controls, hostError } from '../stand-in'
import { forgetControls, memoryShelf } from '../stand-in.fixture'
import { createChannel } from './adapter'
import { standInHost } from './stand-in'

let inCloud: Map<string, string>
const pass = (ms = 100) => vi.advanceTimersByTimeAsync(ms)
/**
 * Two parses, because a cloud entry is the JSON text of an archive, and its `data` is in turn the
 * JSON text of a save.
 */
const cloudCash = () => [...inCloud.values()].map(text => JSON.parse(JSON.parse(text).data).career.cash)
const uploads = () => controls().calls.filter(([name]) => /ateArchive$/.test(name)).length
/**
 * Only the list fails, which is enough: a look ends there, before it reads a copy or uploads.
 */
const OFFLINE = { getArchiveList: { error: hostError('offline') } }

/** A phone; each call is a visit to the game on it. */
function device(texts = new Map<string, string>()) {
  const small = new Map<string, string>()
  return async (wait = 100) => {
    const channel = createChannel(standInHost(name => memoryShelf(name === 'cloud' ? inCloud : texts)))
    Object.assign(channel.storage, { get: (key: string) => small.get(key) ?? null, set: small.set.bind(small) })
    const made = testGame(new FakeStore('ls'), new FakeStore('idb'), channel)
    const { game, page } = made
    const splash = { skip: undefined as (() => void) | undefined }
    game.boot.action = (_, press) => Object.assign(splash, { skip: press })
    Object.assign(game, { channel, cloud: createCloud(game, channel.cloudSave!, page) })
    void game.loading.load()
    await pass(wait)
    return {
      ...made,
      splash,
      view: () => game.cloud!.view()!,
      conclusion: () => game.cloud!.view()!.diag!.lines.find(({ label }) => label === '结论')!.value,
      async earn(cash: number) {
        Object.assign(game.data.career, { cash, orientSet: true, wheelSet: true })
        void game.saves.save()
        await pass()
      },
    }
  }
}

/** Two phones that went on from one save: the cloud has 300 yuan, the first phone 200. */
async function diverged() {
  const [first, second] = [device(), device()]
  // The first phone uploads 100, and the second, still empty, takes that over and uploads 300. The
  // first then reaches 200 offline, so its marks do not cover the write behind 300, and its next
  // visit finds a conflict.
  await (await first()).earn(100)
  await (await second()).earn(300)
  controls().faults = { ...OFFLINE }
  await (await first()).earn(200)
  // That visit is over, and asks the cloud no more.
  vi.clearAllTimers()
  controls().faults = {}
  return { first, second, visit: await first() }
}

beforeEach(() => {
  vi.useFakeTimers()
  inCloud = new Map()
})
afterEach(() => {
  vi.useRealTimers()
  forgetControls()
})

test("a device without a save takes the cloud's, and goes on over it", async () => {
  await (await device()()).earn(100)
  const visit = await device()()
  expect([visit.game.data.career.cash, visit.seen.toasts]).toEqual([100, ['已从 Pimbo 云存档 恢复进度']])
  await visit.earn(150)
  expect([cloudCash(), visit.view().kind]).toEqual([[150], 'synced'])
  expect(visit.game.saves.statusWithCloud()).toBe('Pimbo 本地存储 · 云端已同步')
})

test('a device that is ahead uploads, also when it never heard of its last upload', async () => {
  const phone = device()
  const visit = await phone()
  await visit.earn(100)
  controls().faults = { ...OFFLINE }
  await visit.earn(120)
  expect([visit.view().kind, visit.conclusion()]).toEqual(['held', '列表未取得：请查看上方接口错误'])
  await (await phone()).earn(140)
  // The cloud's 100 was written earlier in the visit that 120 and 140 carry on, so the mark of
  // that visit covers it and 140 goes up without a question.
  controls().faults = {}
  expect([(await phone()).view().kind, cloudCash()]).toEqual(['synced', [140]])
})

test('a save from before the cloud is not taken for a stranger once it is uploaded', async () => {
  const unmarked = JSON.stringify({ v: 3, career: { cash: 50 } })
  // Loading uploads the text as it is, without marks. The write of 80 must then carry the mark
  // made from that text, or the cloud's copy of 50 would look like foreign progress.
  const visit = await device(new Map([['quarvex/save/1', unmarked]]))()
  await visit.earn(80)
  expect([visit.view().kind, visit.seen.help, cloudCash()]).toEqual(['synced', null, [80]])
})

test('a burst of saves on a slow host costs two uploads', async () => {
  const visit = await device()()
  controls().faults = { createArchive: { late: 3000 } }
  // The five saves take half a second. The first is uploading for three seconds; the second queues
  // a look, and the next three add none, so that look finds 5.
  for (const cash of [1, 2, 3, 4, 5]) await visit.earn(cash)
  await pass(4000)
  expect([uploads(), cloudCash()]).toEqual([2, [5]])
})

test.each([
  [0, 200, 300],
  [1, 300, 200],
])('of two progresses the player takes number %i, and the other is kept', async (which, chosen, kept) => {
  const { first, visit } = await diverged()
  expect([visit.seen.help?.cloud?.kind, visit.game.cloud!.entry()!.pending, cloudCash()]).toEqual([
    'conflict',
    true,
    [300],
  ])
  // Choice 0 is the device's own 200, choice 1 the cloud's 300. `write` names the cloud file that
  // was compared, so the answer holds only while that file stands.
  const { id, write } = visit.view().choices[which]
  const answer = visit.answerHelp(`restore:cloud:${id}`, write)
  await pass()
  expect([await answer, visit.seen.reloads]).toEqual([{ ok: true }, 1])
  const { game } = await first()
  const others = game.storage.recoveryList().map(({ data }) => data.career.cash)
  expect([game.data.career.cash, cloudCash(), others, game.cloud!.entry()!.ok]).toEqual([
    chosen,
    [chosen],
    [kept],
    true,
  ])
})

test('a choice that was put off comes back only when the cloud has changed, and a stale one is refused', async () => {
  const { first, second, visit } = await diverged()
  visit.answerHelp('cloud-later')
  const quiet = await first()
  expect([quiet.seen.help, quiet.view().kind]).toEqual([null, 'conflict'])

  // Taken before the second phone uploads 400. Even the local choice goes stale then, as its
  // `write` is the file id of the cloud's copy.
  const { id, write } = quiet.view().choices[0]
  await (await second()).earn(400)
  quiet.game.saveHelp.open()
  const answer = quiet.answerHelp(`restore:cloud:${id}`, write)
  await pass()
  expect([await answer, cloudCash()]).toEqual([{ started: false, error: '云端进度有更新，请重新选择' }, [400]])
  expect((await first()).seen.help).not.toBeNull()
})

test('a look by hand changes nothing', async () => {
  const { visit } = await diverged()
  const before = uploads()
  visit.answerHelp('cloud-diag')
  await pass()
  expect([visit.conclusion(), uploads()]).toEqual(['本次重新读取成功：与本机进度不同；本次只检测，未切换进度', before])
})

test('a copy that comes after the player has begun replaces nothing', async () => {
  await (await device()()).earn(100)
  controls().faults = { readFile: { late: 5000 } }
  // 2500 ms is past the two seconds after which the start counts as slow, but short of the five
  // that the read takes, so the player can skip while the copy is on its way.
  const visit = await device()(2500)
  visit.splash.skip!()
  await pass()
  await visit.earn(7)
  await pass(10_000)
  expect([visit.game.data.career.cash, visit.view().kind, cloudCash()]).toEqual([7, 'conflict', [100]])
})

test('the cloud does not undo a reset', async () => {
  const phone = device()
  const visit = await phone()
  await visit.earn(100)
  controls().faults = { ...OFFLINE }
  visit.seen.answers = [true, true]
  await visit.game.resetGame()
  await pass()
  controls().faults = {}
  // 0 in the cloud shows that the reset was uploaded over the 100; had the 100 been restored, both
  // would read 100.
  expect([(await phone()).game.data.career.cash, cloudCash()]).toEqual([0, [0]])
})

test.each([
  [{ readFile: { answer: { data: '{"v":99,"career":{}}' } } }, '已读到内容或云档信息：校验未通过，未恢复'],
  [{ readFile: { answer: { data: '{' } } }, '已读到内容或云档信息：校验未通过，未恢复'],
  [{ getArchiveData: { never: true as const } }, '下载或读取失败：本次未读到有效云档'],
  [{ getArchiveList: { answer: { saves: 3 } } }, '列表未取得：请查看上方接口错误'],
  [{ updateArchive: { error: hostError('full') } }, '本设备云档暂未确认，这一轮暂停上传'],
])('a cloud that answers %j stays as it is', async (faults, conclusion) => {
  const phone = device()
  await (await phone()).earn(100)
  controls().faults = faults
  const visit = await phone(9000)
  await visit.earn(150)
  await pass(30_000)
  expect([cloudCash(), visit.view().kind, visit.conclusion()]).toEqual([[100], 'held', conclusion])
})
