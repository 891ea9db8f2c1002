/*
 * Checks how the map's parts are loaded when downloads fail, hang or come late. The tests build a
 * map package from made-up parts on a test game and move fake time forward by hand. The `load` of
 * a part is a spy, so its recorded calls tell how often the part was fetched and with which try
 * number.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceClock } from './clock'
import { createMapPackage, type MapPart } from './map-package'
import { testGame } from './test-game.fixture'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const comes = () => Promise.resolve({})
const fails = () => Promise.reject(new Error('offline'))
const hangs = () => new Promise<never>(() => {})
const part = (name: string, load: MapPart['load'], optional = false) => ({ name, load: vi.fn(load), optional })

function setUp(...parts: MapPart[]) {
  const { game, seen } = testGame()
  return { game, seen, map: createMapPackage(game, { parts, art: [], signTexts: () => [] }, deviceClock) }
}

test('pictures may be missing, roads may not; the next try goes on where the last one stopped', async () => {
  // Looked up at the moment of the fetch, so the second try can end differently from the first.
  let road: MapPart['load'] = hangs
  const [plants, roads, cities] = [part('plants', fails, true), part('roads', n => road(n)), part('cities', comes)]
  const { map } = setUp(plants, roads, cities)
  const first = [map.load(), map.load()]
  await vi.advanceTimersByTimeAsync(8000)
  expect([await Promise.all(first), map.ready]).toEqual([[false, false], false])
  road = comes
  expect([await map.load(), map.ready]).toEqual([true, true])
  // Roads see try 0, then try 1. Plants failed but are optional, and cities had come, so neither
  // is fetched again; the two loads at the start shared one fetch.
  expect([plants, roads, cities].map(({ load }) => load.mock.calls.flat())).toEqual([[0], [0, 1], [0]])
})

test('a part that came after its time is not fetched again', async () => {
  let arrive = () => {}
  const roads = part('roads', () => new Promise(resolve => (arrive = () => resolve({}))))
  const { map } = setUp(roads)
  const first = map.load()
  await vi.advanceTimersByTimeAsync(8000)
  expect(await first).toBe(false)
  // The first load has already answered false; the second one takes this late result, hence one
  // fetch in total.
  arrive()
  await vi.advanceTimersByTimeAsync(0)
  expect([await map.load(), roads.load.mock.calls.length]).toEqual([true, 1])
})

test('the player waits for the map where he is, and is told when it does not come', async () => {
  let road: MapPart['load'] = fails
  const { game, seen, map } = setUp(part('roads', n => road(n)))
  game.saves.loaded = true
  const proceed = vi.fn()
  expect([map.prepare(proceed), map.prepare(proceed)]).toEqual([false, false])
  await vi.advanceTimersByTimeAsync(0)
  // Two presses, yet one notice of waiting and one of failure.
  expect(seen.toasts).toEqual(['正在加载地图，请稍候', '地图加载失败，请重试'])
  road = comes
  map.prepare(proceed)
  await vi.advanceTimersByTimeAsync(0)
  expect(proceed).toHaveBeenCalledTimes(1)
  expect(map.prepare(proceed)).toBe(true)
})
