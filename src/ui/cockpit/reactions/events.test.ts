/*
 * Checks what the player gets to see, hear or keep when a drive reports something. Events go
 * through the real handlers into a fake game whose parts write their calls into one list, so an
 * expectation covers wording, order and silence together. Work put off until after the step runs
 * on timers, which the tests concerned fake and advance by hand. Slow motion is measured on its
 * own, frame by frame.
 */
import { expect, test, vi } from 'vitest'
import { silentSound } from '../../../cabin/silent.fixture'
import type { Game } from '../../../shell/game'
import { newGame } from '../../../shell/save/defaults'
import type { BusEffect, Emit } from '../../../sim/events'
import type { DrivingView } from '../overlay/overlay'
import { createEvents } from './events'
import { createSlowMotion } from './slow-motion'

type Career = 'taxi' | 'bus' | 'freight' | 'trip'
const SHIFTS: Record<Career, object> = {
  taxi: { kind: 'day' },
  bus: { service: 'bus', bus: { runId: 'run-1' } },
  freight: { service: 'freight' },
  trip: { kind: 'trip' },
}

/** A drive whose events are heard; `said` notes what came of them, in order. */
function listening(career: Career, more: object = {}) {
  const said: string[] = []
  // An argument passed as undefined joins as an empty string; the trim removes the blank it leaves
  // at the end.
  const note =
    (what: string) =>
    (...values: unknown[]): void =>
      void said.push([what, ...values].join(' ').trim())
  /** Answers every call with a note of its name. */
  const noted = <T>(own: object = {}) =>
    new Proxy(own, {
      // The object's own members win; any other name yields a recorder, so a newly called method
      // shows up in `said` instead of failing.
      get: (target, name: string) => Reflect.get(target, name) ?? note(name),
    }) as T
  const data = { ...newGame(), shift: SHIFTS[career] }
  const transactions = { open: null as unknown }
  const game = {
    data,
    mode: 'drive',
    paused: false,
    transactions,
    sim: null,
    sound: { ...silentSound(), play: note('plays') },
    saves: { save: note('saves') },
    clock: { after: (ms: number, work: () => void) => setTimeout(work, ms) },
    cockpit: noted(),
    energy: { refresh() {} },
    family: noted(),
    veil: { changing: () => false },
    shifts: { endShift: note('ends the shift') },
    bus: { settle: note('settles the bus run') },
    freight: { settle: note('settles the freight run'), operate: note('operates') },
    ...more,
  } as unknown as Game
  const emit: Emit = createEvents(game, noted<DrivingView>(), {
    notices: noted({ toast: note('says') }),
    king: noted(),
    slowMotion: createSlowMotion(),
  })
  return { emit, said, game, transactions }
}

test('a shift that is over ends after its last words, and waits for an open save', () => {
  vi.useFakeTimers()
  for (const [career, event, end] of [
    ['taxi', 'over', 'ends the shift'],
    ['bus', 'bus-over', 'settles the bus run true'],
  ] as const) {
    const { emit, said, game, transactions } = listening(career)
    transactions.open = {}
    // Without `complete` in the report, the bus run counts as complete, hence the `true` in the
    // expected note.
    emit(event, { run: null })
    expect(said, 'never from inside the step').toEqual([])
    vi.advanceTimersByTime(5000)
    expect(said).toEqual([])
    transactions.open = null
    // The wait is tied to the drive, not to the data: a new record of the same shift must not
    // cancel the end.
    game.data = structuredClone(game.data)
    // The open save is looked for every 200 ms, so one second is ample for the next look.
    vi.advanceTimersByTime(1000)
    expect(said).toEqual([end])
  }
  const { emit, said, game } = listening('taxi')
  emit('over')
  // A different `sim` makes the pending look give up without another try.
  game.sim = {} as Game['sim']
  vi.advanceTimersByTime(5000)
  expect(said, 'another drive has begun').toEqual([])
  vi.useRealTimers()
})

test('a report of the bus is shown once, and only in its own run', () => {
  const { emit, said } = listening('bus')
  const report = (runId: string, seq: number, ...effects: BusEffect[]) =>
    emit('bus-fun', { runId, seq, effects, view: null })
  const awards: BusEffect = {
    kind: 'awards',
    awards: [{ kind: 'smooth-stop' }, { kind: 'excellent-stop' }],
    chargedPoints: 12.34,
  }
  report('run-1', 2, { kind: 'ready' })
  report('run-1', 2, { kind: 'ready' })
  report('run-1', 1, awards)
  // Dropped for its run before its number is noted; otherwise the next report, also 3, would be
  // lost.
  report('run-9', 3, awards)
  report('run-1', 3, awards)
  expect(said).toEqual(['says 王者就绪 · 按喇叭发动 good', 'says 优秀停靠 · 王者值 +12.3 good'])
})

test('what belongs to one career is not heard in another', () => {
  for (const career of ['taxi', 'bus', 'trip'] as const) {
    const { emit, said } = listening(career)
    emit('freight-operation', 'load')
    emit('freight-checkpoint')
    emit('freight-complete')
    expect(said, career).toEqual([])
  }
})

test('a truck is saved and settled after its step, and not while another save is open', () => {
  vi.useFakeTimers()
  const { emit, said, transactions } = listening('freight')
  emit('freight-checkpoint')
  emit('freight-complete')
  // Opened after both events but before their timers run, so both must wait, and still finish in
  // the order they were reported.
  transactions.open = {}
  vi.advanceTimersByTime(1000)
  expect(said).toEqual([])
  transactions.open = null
  vi.advanceTimersByTime(1000)
  expect(said).toEqual(['saves', 'settles the freight run true'])
  vi.useRealTimers()
})

test('a car that was put elsewhere is let go of before it is saved', () => {
  const { emit, said } = listening('taxi')
  emit('vehicle-escaped')
  expect(said).toEqual(['clearInput true', 'escapeTransition', 'updatePhone', 'saves'])
})

const station = { name: '城北加油站', typeLabel: '加油站', distanceM: 800 }
/**
 * From here on distances differ in wording: 1234 m is told as 1.2 km, 800 m stays in metres.
 */
const far = { ...station, distanceM: 1234 }
const electric = { kind: 'ev', label: '电量', reserveKm: 0.3 }
const warnings = [
  [0.25, far, null, '油量 25%，前方 1.2 km 有城北加油站 info'],
  [0.25, null, electric, '电量 25%，附近没找到可用的补能站，请尽快找站 info'],
  [0.15, station, null, '油量偏低，前方 800 米 右侧有加油站 info'],
  [0.15, far, null, '油量偏低，前方 1.2 km 右侧有加油站 info'],
  [0.08, station, electric, '电量很低了，尽快补能 bad'],
  ['reserve', null, electric, '已进入备用电量，还能开约 1 公里 bad'],
  ['reserve', null, null, '已进入备用油量，还能开约 3 公里 bad'],
] as const

test.for(warnings)('at %s the driver is told where to fill up', ([level, ahead, view, text]) => {
  const { emit, said } = listening('taxi', { sim: { energyView: () => view } })
  emit('energy-warn', level, ahead as never)
  expect(said).toEqual([`says ${text}`])
})

test('a near miss slows time for a moment, and the next one not at once', () => {
  const slow = createSlowMotion()
  const pass = (seconds: number) => {
    let passed = 0
    // The small tolerance keeps rounding errors in `t` from adding a frame.
    for (let t = 0; t < seconds - 1e-9; t += 0.01) passed += slow.slowFrameTime(0.01)
    return passed
  }
  slow.begin()
  const first = slow.slowFrameTime(0.01)
  // Speed loss eases from 0.55 to 0.525 in this frame, about 0.0054 s of 0.01 s.
  expect(first).toBeCloseTo(0.0046, 3)
  // A whole slowdown costs 0.22 × 0.275 = 0.0605 s; what the first frame already lost is added
  // back.
  expect(pass(0.49)).toBeCloseTo(0.49 - 0.22 * 0.275 + (0.01 - first), 3)
  // Half a second has passed and the cooldown is 0.7 s, so this one is ignored and time runs in
  // full.
  slow.begin()
  expect(pass(0.3)).toBeCloseTo(0.3)
  // By now 0.8 s have passed: it takes effect, and 0.3 s shrink to about 0.24 s.
  slow.begin()
  expect(pass(0.3)).toBeLessThan(0.25)
})
