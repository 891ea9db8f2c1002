/*
 * Checks the order and the time limits by which the map's parts and its art are fetched and
 * installed. The parts are made up: they come at once, after a set time, with an error or not at
 * all, while fake time is moved by hand. Required parts decide whether the map is ready, optional
 * ones may be missing, and art follows once the map is there. Recorded `load` calls show the try
 * number of a fetch, and the `install` hooks show the order of installation.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceClock } from '../clock'
import { testGame } from '../test-game.fixture'
import { createMapPackage, type MapPart } from './map-package'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const MODULE = { default: { install() {} } }
const comes = () => Promise.resolve(MODULE)
const comesAfter =
  (ms: number, install = () => {}) =>
  () =>
    new Promise<typeof MODULE>(resolve => setTimeout(resolve, ms, { default: { install } }))
const fails = () => Promise.reject(new Error('offline'))
const hangs = () => new Promise<never>(() => {})
const part = (name: string, load: MapPart['load'], optional = false) => ({ name, load: vi.fn(load), optional })

function setUp(...parts: MapPart[]) {
  const { game, seen } = testGame()
  return { game, seen, map: createMapPackage(game, { parts, art: [], signTexts: () => [] }, deviceClock) }
}

test('pictures may be missing, roads may not; the next try goes on where the last one stopped', async () => {
  // The roads' `load` looks this up when called, so the second try can succeed where the first one
  // hung.
  let road: MapPart['load'] = hangs
  const [plants, roads, cities] = [part('plants', fails, true), part('roads', n => road(n)), part('cities', comes)]
  const { map } = setUp(plants, roads, cities)
  const first = [map.load(), map.load()]
  await vi.advanceTimersByTimeAsync(8000)
  expect([await Promise.all(first), map.ready]).toEqual([[false, false], false])
  road = comes
  expect([await map.load(), map.ready]).toEqual([true, true])
  // Roads were fetched as try 0 and try 1. Plants may be missing and cities had come, so neither
  // is fetched again, and the two simultaneous loads caused one fetch.
  expect([plants, roads, cities].map(({ load }) => load.mock.calls.flat())).toEqual([[0], [0, 1], [0]])
})

test('a part that came after its time is not fetched again', async () => {
  let arrive = () => {}
  const roads = part('roads', () => new Promise(resolve => (arrive = () => resolve(MODULE))))
  const { map } = setUp(roads)
  const first = map.load()
  await vi.advanceTimersByTimeAsync(8000)
  expect(await first).toBe(false)
  // Too late for the first load, but kept: the second load succeeds without another fetch.
  arrive()
  await vi.advanceTimersByTimeAsync(0)
  expect([await map.load(), roads.load.mock.calls.length]).toEqual([true, 1])
})

test('all parts are fetched side by side and installed in order; the pictures share one patience', async () => {
  const installed: string[] = []
  const timed = (name: string, ms: number) =>
    part(
      name,
      comesAfter(ms, () => void installed.push(name)),
      name !== 'roads',
    )
  const { map } = setUp(timed('roads', 3000), timed('late', 20_000), part('lost', hangs, true), timed('quick', 100))
  void map.load()
  await vi.advanceTimersByTimeAsync(11_010)
  // `quick` came at 100 ms but had to wait for the roads at 3000 ms. `late` and `lost` no longer
  // hold the map up.
  expect([map.ready, ...installed]).toEqual([true, 'roads', 'quick'])
  // Now at 20,010 ms, just past the 20,000 that `late` takes. It gets there in time because its
  // fetch began at 0, beside the others, and it is installed although the map was ready before.
  await vi.advanceTimersByTimeAsync(9000)
  expect(installed.at(-1)).toBe('late')
})

test('on a narrow line the roads may take longer, while pictures keep coming', async () => {
  // Hanging roads are given up within 8000 ms in the first test. Here the plants arrive at 7000
  // ms, a sign that the line still works, and the roads may take their 14,000.
  const { map } = setUp(part('roads', comesAfter(14_000)), part('plants', comesAfter(7000), true))
  const answer = map.load()
  await vi.advanceTimersByTimeAsync(14_000)
  expect(await answer).toBe(true)
})

test('art is asked for after the map, again at the next drive, and has the streets built anew once', async () => {
  let answer: MapPart['load'] = fails
  const signs = part('signs', n => answer(n))
  const roads = part('roads', comesAfter(1000))
  const { game } = testGame()
  const map = createMapPackage(game, { parts: [roads], art: [signs], signTexts: () => [] }, deviceClock)
  map.fetch()
  // Joins the fetch that `map.fetch` began, so the roads are asked for once.
  const loaded = map.load()
  await vi.advanceTimersByTimeAsync(900)
  // At 900 ms the roads are still on their way, and art must not compete with them for the line.
  expect([roads.load.mock.calls.length, signs.load.mock.calls.length]).toEqual([1, 0])
  await vi.advanceTimersByTimeAsync(200)
  expect(await loaded).toBe(true)
  await vi.advanceTimersByTimeAsync(0)
  const rebuilt = vi.fn()
  // Replaces the renderer's `world` by a spied property: setting it to null is how the streets
  // come to be built anew.
  Object.defineProperty(game.renderer, 'world', { get: () => ({ mapWorld: true }), set: rebuilt })
  // The signs failed on try 0. The first drive starts try 1, which comes at 30,000 ms, in the
  // middle of the second drive. That drive and the third start no further try, and the streets are
  // rebuilt once.
  answer = comesAfter(30_000)
  for (let drive = 0; drive < 3; drive++) {
    map.prepare(() => {})
    await vi.advanceTimersByTimeAsync(20_000)
  }
  expect([signs.load.mock.calls.flat(), rebuilt.mock.calls]).toEqual([[0, 1], [[null]]])
})

test('what else wants the line waits for the map and its art, also while they are only fetched ahead', async () => {
  const { game } = testGame()
  const [roads, signs] = ['roads', 'signs'].map(name => part(name, comesAfter(1000)))
  const map = createMapPackage(game, { parts: [roads], art: [signs], signTexts: () => [] }, deviceClock)
  const isFree = vi.fn()
  map.fetch()
  void map.idle().then(isFree)
  await vi.advanceTimersByTimeAsync(500)
  void map.load()
  // At 1900 ms the roads, done at 1000, have been followed by the signs, which take until 2000.
  // The load that began at 500 must not release the waiting caller early; at 2100 the line is
  // free.
  await vi.advanceTimersByTimeAsync(1400)
  expect(isFree).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(isFree).toHaveBeenCalled()
})

test('the player waits for the map where he is, and is told when it does not come', async () => {
  let road: MapPart['load'] = fails
  const { game, seen, map } = setUp(part('roads', n => road(n)))
  game.saves.loaded = true
  const proceed = vi.fn()
  // The second press during the wait brings no second notice.
  expect([map.prepare(proceed), map.prepare(proceed)]).toEqual([false, false])
  await vi.advanceTimersByTimeAsync(0)
  expect(seen.toasts).toEqual(['正在加载地图，请稍候', '地图加载失败，请重试'])
  road = comes
  map.prepare(proceed)
  await vi.advanceTimersByTimeAsync(0)
  // One call in total: the two presses that ended in failure left no `proceed` behind to run now.
  expect(proceed).toHaveBeenCalledTimes(1)
  expect(map.prepare(proceed)).toBe(true)
})
