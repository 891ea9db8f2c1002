/*
 * Takes a car past a junction, along a double yellow line and onto the pavement, and checks fines,
 * toasts and the ride's bonus. Light cases are films: play() sets position, speed and clock for
 * each picture, then calls rules() and endMove(), so nothing is driven in between. The yellow-line
 * cases take real steps instead. Each scene() brings its own sim, junction and list of toasts.
 */
import { describe, expect, it, test } from 'vitest'
import type { Career } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import type { Direction, Intersection } from '../../world/junction'
import type { Sim, SimOptions } from '../sim'
import { coast, drive, gas, StraightWorld, straightDrive, TICK } from '../test-drive.fixture'

/** Phases of the lights, s. */
const GREEN = 10
const YELLOW = 46
const RED = 50

interface Scene {
  sim: Sim
  it: Intersection
  told: string[]
}

function scene(options: Partial<SimOptions> = {}): Scene {
  const told: string[] = []
  const sim = straightDrive({
    emit: (type, ...values) => {
      if (type === 'toast') told.push(String(values[0]))
    },
    ...options,
  })
  const it = { id: 1, zStop: 200, zStart: 205, zEnd: 230, off: 0, dir: null, cross: [] } as unknown as Intersection
  sim.world.inters = [it]
  return { sim, it, told }
}

/** The car's front is `d` metres behind the stop line when the lights are in that phase. */
type Picture = [d: number, phase: number, v?: number, dir?: Direction]

function play({ sim, it }: Scene, film: Picture[]): void {
  for (const [d, phase, v = 10, dir] of film) {
    // The front is 2 m ahead of p.z: d = -1 puts z at 197 and the front at 199, just short of the
    // line at 200; d = 31 puts the front at 231, past zEnd.
    Object.assign(sim.p, { z: it.zStop - 2 + d, v })
    Object.assign(sim.moveState, { v })
    sim.t = phase
    // A direction stays until another picture names one, so a turn decided before the line still
    // holds at the exit.
    if (dir) it.dir = dir
    sim.rules(false)
    sim.endMove()
  }
}

describe('a red light', () => {
  // Each row holds a name, a film, the fine and how the toasts begin. Entering on red only warns;
  // the light at the exit decides between the fine of 30 and a narrow escape. At 1.5 m/s the entry
  // does not count, and a line first crossed on green stays settled after backing up.
  test.each<[string, Picture[], number, string[]]>([
    [
      'costs who crosses on red and leaves on red',
      [
        [-1, RED],
        [1, RED],
        [31, RED],
      ],
      30,
      ['红灯', '闯红灯'],
    ],
    [
      'forgives who leaves on green',
      [
        [-1, RED],
        [1, RED],
        [31, GREEN],
      ],
      0,
      ['红灯', '险过'],
    ],
    [
      'is no matter for a right turn',
      [
        [-1, RED],
        [1, RED],
        [31, RED, 10, 'R'],
      ],
      0,
      ['红灯'],
    ],
    [
      'nor for one that was decided before',
      [
        [-1, RED, 10, 'R'],
        [1, RED],
        [31, RED],
      ],
      0,
      [],
    ],
    [
      'lets those pass who come on yellow',
      [
        [-1, YELLOW],
        [1, YELLOW],
        [31, RED],
      ],
      0,
      [],
    ],
    [
      'lets a car stand on the line',
      [
        [-1, RED],
        [1, RED, 1.5],
        [31, RED],
      ],
      0,
      [],
    ],
    [
      'counts a line once',
      [
        [-1, GREEN],
        [1, GREEN],
        [-3, RED, -1],
        [1, RED],
        [31, RED],
      ],
      0,
      [],
    ],
    [
      'is settled once',
      [
        [-1, RED],
        [1, RED],
        [31, RED],
        [29, RED, -1],
        [31, RED],
      ],
      30,
      ['红灯', '闯红灯'],
    ],
  ])('%s', (_, film, fine, words) => {
    const now = scene()
    play(now, film)
    expect(now.sim.shift.today.fines).toBe(fine)
    // A toast that starts with none of the words becomes undefined and fails the case, so an empty
    // list demands silence.
    expect(now.told.map(text => words.find(word => text.startsWith(word)))).toEqual(words)
  })

  it('is crossed also by who crashes on the line', () => {
    const now = scene()
    play(now, [[-1, RED]])
    // Only p.v drops to 0 in the crash; moveState keeps what the film left, and the front now lies
    // at 202.
    Object.assign(now.sim.p, { z: now.it.zStop, v: 0 })
    now.sim.rules(false)
    expect(now.it.redIn).toBe(true)
  })
})

test('green lights in a row are a wave, until one is not', () => {
  const now = scene()
  const moves: string[] = []
  now.sim.style = text => void moves.push(text)
  const cross = (phase: number) => {
    // The same junction serves all six crossings, and a line counts once, hence the reset before
    // each.
    now.sim.setOutHere(0)
    play(now, [
      [-1, phase],
      [1, phase],
    ])
  }
  for (const phase of [GREEN, GREEN, GREEN, YELLOW, GREEN, GREEN]) cross(phase)
  expect(moves).toEqual(['绿波 ×2', '绿波 ×3', '绿波 ×2'])
})

// At 20 m/s the reach ends between 160 and 161 m; at 25 m/s it covers 175 m, so it grows with
// speed.
test.each([
  [160, 20, true],
  [161, 20, false],
  [175, 25, true],
])('a light %i m ahead is shown at %i m/s: %s', (d, v, isShown) => {
  const { sim, it } = scene()
  Object.assign(sim.p, { z: it.zStop - 2 - d, v })
  expect(Boolean(sim.aheadLight())).toBe(isShown)
})

describe('the double yellow line', () => {
  class TwoWayWorld extends StraightWorld {
    override block(): void {
      super.block()
      for (const s of this.segs) s.ow = 7
    }
  }
  const beside = (steerReal: boolean) => {
    const world = new TwoWayWorld(1)
    world.ensure(400)
    const now = scene({ world, career: { steerReal } as Career })
    now.sim.world.inters = []
    now.sim.order = { stage: 'trip', destZ: 1e6, flags: {}, cd: {}, pax: { tag: {} } } as unknown as TaxiOrder
    Object.assign(now.sim.p, { x: -4.3, v: 10 })
    return now
  }

  it('keeps the car in its own half, tells once, and costs the bonus', () => {
    const { sim, told } = beside(false)
    for (let i = 0; i < 300; i++) {
      sim.step(TICK, { ...gas, steer: -0.15 })
      expect(sim.p.x).toBeGreaterThan(-4.8)
    }
    expect(told).toEqual(['压双黄线了！对面是对向车道，这单没有守法奖励了'])
    expect(sim.order!.flags.yellow).toBe(true)
    Object.assign(sim.p, { x: 0, psi: 0 })
    drive(sim, 5, coast)
    sim.p.x = -4.6
    // The flag was set the first time, so this toast no longer mentions the bonus.
    drive(sim, TICK, coast)
    expect(told).toHaveLength(2)
    expect(told[1]).toBe('压双黄线了！对面是对向车道')
  })

  it('may be crossed in the real handling, and behind a turn for a moment', () => {
    const { sim, told } = beside(true)
    // Coasting from 10 m/s for 2 s covers about 20 m, which stays inside the 30 m of grace.
    Object.assign(sim.turnState, { graceZ: sim.p.z + 30 })
    Object.assign(sim.p, { x: -6 })
    drive(sim, 2, coast)
    expect(sim.p.x).toBeCloseTo(-6)
    expect(told).toEqual([])
  })
})

test('on the pavement the passenger suffers, once for each time', () => {
  const { sim, told } = scene()
  const order = { stage: 'trip', comfort: 100, calm: 9, cd: {}, flags: {}, pax: { tag: { id: 'normal', mul: 1.5 } } }
  sim.order = order as unknown as TaxiOrder
  for (const offRoad of [false, true, true, false, true]) {
    sim.rules(offRoad)
    // Set by hand after rules(), which needs the former value to tell a new time on the pavement
    // from a lasting one: five steps give two.
    Object.assign(sim, { onWalk: offRoad })
  }
  expect(told).toEqual(['开上人行道了！', '开上人行道了！'])
  // Two times cost 24 of comfort, while calm stops at 0.
  expect([order.comfort, order.calm, sim.shift.today.walks]).toEqual([76, 0, 2])
})
