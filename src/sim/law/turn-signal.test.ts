/*
 * Exercises the turn signal from the lever to the emitted events, on a simulated drive whose
 * handling and automatic signal are set by a career object. Manoeuvres that take time go through
 * `drive`, while cases at a threshold set the car's state by hand and run a single `blinkTick`.
 * Results are read from `sim.blink` and the signal state, or from lists that replaced `emit` and
 * `style` functions fill.
 */
import { describe, expect, it } from 'vitest'
import type { Career } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import type { Direction, Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import { brake, coast, drive, gas, straightDrive } from '../test-drive.fixture'

const AUTO = { autoBlink: true } as Career
const REAL = { steerReal: true } as Career

/** Steers the car one lane to the right, at a steady pace. */
function changeLane(sim: Sim): void {
  const lane = Math.round(sim.p.x / 3.5) + 1
  for (let i = 0; i < 240; i++) {
    // From x = -3.5 the target is x = 0, and 3.5 * 0.15 = 0.525 is capped to a heading of 0.12.
    // The cap ends 0.8 m short of the target, so the car straightens as it arrives, which the
    // lever needs to come back.
    const heading = Math.min(0.12, (lane * 3.5 - sim.p.x) * 0.15)
    drive(sim, 1 / 60, { ...coast, gas: sim.p.v < 12, steer: (heading - sim.p.psi) * 3 })
  }
}

/** A junction `d` metres ahead of the car's front. */
function junctionAhead(sim: Sim, d: number): Intersection {
  const zStop = sim.p.z + 2 + d
  const it = {
    id: 1,
    zStop,
    zStart: zStop + 5,
    zEnd: zStop + 30,
    dir: null,
    off: 0,
    cross: [],
  } as unknown as Intersection
  sim.world.inters = [it]
  return it
}

it('pushed a little the lever blinks three times, longer while it is held, and pushed on it latches', () => {
  const sim = straightDrive()
  sim.stalk(1, true)
  sim.stalk(0, true)
  drive(sim, 2, brake)
  expect(sim.blink).toBe(1)
  sim.holdStalk(true)
  drive(sim, 5, brake)
  expect(sim.blink).toBe(1)
  sim.holdStalk(false)
  // Of the 2.3 s of a short signal 2 were used before the hold and none during it, so it ends here
  // after 0.3 s; for 2 s more it still counts as given.
  drive(sim, 0.5, brake)
  expect([sim.blink, sim.signaled(1), sim.signaled(-1)]).toEqual([0, true, false])
  drive(sim, 2, brake)
  expect(sim.signaled(1)).toBe(false)

  sim.stalk(-1, true)
  // A short signal isn't latched, so the first key press latches it and only the second switches
  // it off.
  sim.stalkKey(-1)
  drive(sim, 9, brake)
  expect(sim.blink).toBe(-1)
  sim.stalkKey(-1)
  expect(sim.blink).toBe(0)
})

it('a missing signal is counted each time and explained once', () => {
  const told: unknown[] = []
  const sim = straightDrive({ emit: (...event: unknown[]) => void told.push(event[0]) })
  told.length = 0
  sim.sigTip()
  sim.sigTip()
  expect([sim.shift.today.noSig, told]).toEqual([2, ['toast']])
})

it.each([
  [{ autoBlink: true }, true],
  [{ autoBlink: true, steerReal: true }, false],
  [{}, false],
])('with %j the car signals by itself: %s', (career, automatic) => {
  expect(straightDrive({ career: career as Career }).autoBlinkEnabled()).toBe(automatic)
})

describe('a signalled lane change', () => {
  const signalled = (career: Career, wait: number) => {
    const sim = straightDrive({ career })
    const moves: string[] = []
    sim.style = text => void moves.push(text)
    Object.assign(sim.p, { x: -3.5, v: 12 })
    sim.stalk(1)
    drive(sim, wait, gas)
    changeLane(sim)
    return { sim, moves }
  }

  it('is a move of style when the signal came in time, at most every ten seconds', () => {
    const { sim, moves } = signalled({} as Career, 2)
    expect(moves).toEqual(['打灯变道'])
    sim.stalk(1)
    drive(sim, 1, coast)
    changeLane(sim)
    expect(moves).toEqual(['打灯变道'])
    // After 13 s the signal is older than the 12 s within which it earns praise.
    expect(signalled({} as Career, 13).moves).toEqual([])
  })

  it('brings the lever back, but not in the real handling: there its driver is reminded', () => {
    expect(signalled({} as Career, 2).sim.blink).toBe(0)
    const { sim } = signalled(REAL, 2)
    const told: unknown[] = []
    sim.emit = (type, ...values) => {
      if (type === 'toast') told.push(values[0])
    }
    for (let i = 0; i < 30; i++) drive(sim, 1, { ...coast, gas: sim.p.v < 12 })
    expect(sim.blink).toBe(1)
    expect(told).toEqual([expect.stringContaining('转向灯还亮着')])
  })

  it.each<[Direction, number]>([
    ['S', 0],
    ['R', 1],
  ])('keeps the signal for the junction behind it, until that is decided: %s', (dir, blink) => {
    const sim = straightDrive()
    const it = junctionAhead(sim, 140)
    Object.assign(sim.p, { x: -3.5, v: 12 })
    sim.stalk(1)
    changeLane(sim)
    // The junction is less than 150 m ahead and has no direction yet, so the returning lever
    // stays. Going straight then clears the signal, while a right turn only drops `keptFor`.
    expect([sim.blink, sim.signalState.keptFor]).toEqual([1, it])
    it.dir = dir
    sim.blinkTick(0.1)
    expect(sim.blink).toBe(blink)
  })
})

describe('the automatic signal', () => {
  it.each([
    [20, 70],
    [30, 105],
  ])('comes on before a turn of the navigation: at %i m/s from %i m on', (v, from) => {
    const sim = straightDrive({ career: AUTO })
    // At 20 m/s both bounds agree, 3.5 * 20 = 70 m; at 30 m/s the time decides, 3.5 * 30 = 105 m.
    // The stop line starts 1 m beyond the bound and ends 1 m within it.
    junctionAhead(sim, from + 1)
    sim.order = { stage: 'pickup', z: 1e6, flags: {}, cd: {}, plan: { 1: 'L' } } as unknown as TaxiOrder
    sim.p.v = v
    sim.blinkTick(0.1)
    expect(sim.blink).toBe(0)
    sim.p.z += 2
    sim.blinkTick(0.1)
    expect([sim.blink, sim.blinkAuto]).toEqual([-1, true])
  })

  it('shows a lane change that was steered, and no slide', () => {
    const sim = straightDrive({ career: AUTO })
    const shown: unknown[] = []
    sim.emit = (type, ...values) => {
      if (type === 'blink') shown.push(values[0])
    }
    Object.assign(sim.p, { x: -3.5, v: 12 })
    changeLane(sim)
    drive(sim, 2, coast)
    expect(shown).toEqual([1, 0])
    // 0.6 m off the middle and 1 m/s sideways exceed the drift thresholds of 0.45 and 0.9, but the
    // last turn of the wheel is more than 1.5 s old.
    Object.assign(sim.p, { x: 0.6, xv: 1, steer: 0 })
    sim.blinkTick(0.1)
    expect(sim.blink).toBe(0)
  })

  it('goes out with its setting; what the driver has set stays', () => {
    for (const isAuto of [true, false]) {
      // A copy, because the setting is switched off below and `AUTO` is shared with other tests.
      const sim = straightDrive({ career: { ...AUTO } })
      sim.setBlink(1, isAuto)
      sim.career.autoBlink = false
      sim.blinkTick(0.1)
      expect(sim.blink).toBe(isAuto ? 0 : 1)
    }
  })
})
