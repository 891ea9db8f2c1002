/*
 * Checks the paid tow through `towRescue` and `towView` on small simulated drives. A random sweep
 * comes first, with the car wedged in on many kinds of road. Then the road behind is closed or
 * filled with cars, so that a landing must be found further back or cleared. The last tests cover
 * the refusals and the price of a daily shift.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import { rng } from '../../core/random'
import type { Segment } from '../../world/segments'
import type { Sim } from '../sim'
import { coast, dayShift, drive, gas, highwayRoad, straightDrive, testDrive, trafficCar } from '../test-drive.fixture'
import type { GhostCar, TrafficCar } from '../traffic/car'
import { overlapDepth } from './boxes'

it('a tow frees a car from anywhere, never ahead and never back across a toll barrier', () => {
  const { world } = highwayRoad()
  const barriers = [...new Set(world.segs.map(s => s.zb))].filter(zb => zb !== undefined)
  const R = rng(5)
  const kinds = new Set<Segment['hw']>()
  let refused = 0
  for (let i = 0; i < 200; i++) {
    const sim = testDrive(1, { world })
    const z = 60 + R() * (world.last() * 5 - 400)
    const x = (R() * 2 - 1) * 5
    Object.assign(sim.p, { z, x, psi: R() < 0.2 ? Math.PI : R() - 0.5 })
    // One car 2 m ahead and one 7 m back on the player's own line; with the two beside it, the
    // player is boxed in.
    const wedge = [trafficCar({ z: z + 2, x }), trafficCar({ z: z - 7, x })]
    sim.cars.push(...wedge, trafficCar({ z: z - 2, x: x + 2 }), trafficCar({ z: z - 2, x: x - 2 }))
    const front = sim.frontEdge(sim.playerPose(), z)
    // Taken before the tow can move or charge anything, since a refusal must leave player, cars
    // and shift as they were.
    const before = JSON.stringify([sim.p, sim.cars, sim.shift])

    if (!sim.towRescue().ok) {
      refused++
      expect(JSON.stringify([sim.p, sim.cars, sim.shift])).toBe(before)
      continue
    }
    kinds.add(world.segAt(z)!.hw)
    const box = sim.playerBox()
    expect(sim.collisionTargets().filter(target => overlapDepth(box, target.box) > 0)).toEqual([])
    expect(sim.collisionRoadOutside(box, sim.p.z)).toBeLessThan(1e-6)
    expect(sim.frontEdge(sim.playerPose(), sim.p.z)).toBeLessThan(front + 0.01)
    // Finds barriers that the car was carried back over: from 505 to 495, one at 500 would be
    // listed.
    expect(barriers.filter(zb => zb <= z && zb > sim.p.z)).toEqual([])
    expect(sim.shift.today.tow).toBe(22)
  }
  expect(refused).toBeLessThan(4)
  expect(kinds.size).toBeGreaterThan(5)
})

/** Roadworks on all lanes from `from` to `to`. */
function close(sim: Sim, from: number, to: number): void {
  for (const x of [-3.5, 0, 3.5]) sim.world.roadWork(from, x, to - from)
}

it('where nothing nearby is free, it goes back to road that was driven, and says how far', () => {
  const said: unknown[] = []
  const sim = straightDrive({ emit: (type, ...values) => void (type === 'toast' && said.push(values[0])) })
  while (sim.p.z < 300) drive(sim, 0.5, gas)
  while (sim.p.v > 0) drive(sim, 0.5, { ...coast, brake: true })
  const { z } = sim.p
  // The drive has left trail spots about 8 m apart. Those of the last 60 m are now closed, so the
  // newest free one lies a little beyond, hence 60 to 80 below.
  close(sim, z - 60, z + 10)
  expect(sim.towRescue().ok).toBe(true)
  const back = z - sim.p.z
  expect(back).toBeGreaterThan(60)
  expect(back).toBeLessThan(80)
  // A distance is told only above 40 m, in tens: 67 m becomes 70.
  const tens = Math.round(back / 10) * 10
  expect(said).toEqual([`附近没有空位，拖车把车拖回了后方约 ${tens} 米的安全位置 · 救援费 ¥22`])
})

it('ordinary traffic goes out of the way of a tow, an ambulance does not', () => {
  const towed = (more: Partial<TrafficCar>) => {
    const sim = straightDrive()
    sim.p.z = 400
    close(sim, 360, 410)
    // 72 rows of three make 216 cars, too close together for a vehicle to fit between rows.
    for (let z = 0; z < 360; z += 5) for (const x of [-3.5, 0, 3.5]) sim.cars.push(trafficCar({ ...more, z, x }))
    const ghost = { ...{ x: 3.5, z: -300, th: 0, len: 4.5, w: 1.8, v: 0 } } as GhostCar
    sim.ghosts.push(ghost)
    return { ok: sim.towRescue().ok, gone: 216 - sim.cars.length, z: sim.p.z }
  }
  const free = towed({})
  expect(free.ok).toBe(true)
  expect(free.gone).toBeGreaterThan(0)
  expect(free.z).toBeLessThan(360)
  // `amb` makes a car `inEvent`, so `isJustTraffic` turns it down. Removal starts only when all
  // blockers of a place may go, so none is missing.
  expect(towed({ amb: true })).toEqual({ ok: false, gone: 0, z: 400 })
})

it.each<[state: string, prepare: (sim: Sim) => void, reason: string]>([
  ['after the shift', sim => Object.assign(sim, { over: true }), '本班已结束'],
  ['with passengers at the doors', sim => Object.assign(sim, { order: { stage: 'board' } }), '乘客上下车时不能叫'],
  ['on the move', sim => Object.assign(sim.p, { v: 0.6 }), '先停稳再叫'],
])('no tow comes %s', (_, prepare, reason) => {
  const sim = straightDrive()
  prepare(sim)
  const before = JSON.stringify(sim.p)
  expect(sim.towView()).toEqual({ priceMinor: 220, ok: false, reason })
  expect(sim.towRescue()).toEqual({ ok: false, reason })
  expect(JSON.stringify(sim.p)).toBe(before)
  expect(sim.shift.today.tow).toBeUndefined()
})

it('a tow costs the same for everyone in the daily challenge', () => {
  const daily = { key: 1, seed: 1, name: '', h0: 8, n: 0, e: 0, today: true }
  const sim = straightDrive({ shift: dayShift({ daily }), career: {} as Career })
  expect(sim.towRescue()).toEqual({ ok: true, priceMinor: 200 })
  // 200 is in 0.1 yuan, so the shift is charged ¥20.
  expect(sim.shift.today.tow).toBe(20)
})
