/*
 * Places cars in the middle of a turn and checks what turnOf and verdictFacts make of them. Each
 * kind of car takes its own route: a ghost is reckoned back along its arc, an oncoming car is read
 * from its path, and a car in traffic from its entry in carTurns.
 */
import { expect, it } from 'vitest'
import type { Intersection } from '../../world/junction'
import { path } from '../../world/junction-path'
import { straightDrive, trafficCar } from '../test-drive.fixture'
import type { GhostCar, OncomingCar } from '../traffic/car'
import { carVerdict } from './car-judge'
import { carTurns } from './car-turns'
import { yawOf } from './encounter'

it.each([1, -1] as const)('a car on an arc (%s) is traced back to where its turn began', turn => {
  const sim = straightDrive()
  const from = { x: 3.5, z: -50, th: 0.3 }
  const R = 8
  const turned = 0.6
  const at = { ...from }
  // Steps this fine keep the summed arc within the two decimals compared below.
  const steps = 10_000
  for (let i = 0; i < steps; i++) {
    at.th += (turn * turned) / steps
    at.x += (Math.sin(at.th) * R * turned) / steps
    at.z -= (Math.cos(at.th) * R * turned) / steps
  }
  // arc is what is left of the quarter turn, so ghostTurn finds 0.6 rad done: 0.6 / 1.571 = 0.382.
  const ghost = { ...at, len: 4.5, w: 1.8, v: 5, z0: 50, turn, R, arc: Math.PI / 2 - turned } as GhostCar
  sim.ghosts = [ghost]
  const known = sim.turnOf(ghost)!
  expect(known.fromX).toBeCloseTo(from.x, 2)
  expect(known.fromZ).toBeCloseTo(from.z, 2)
  expect(known.fromYaw).toBeCloseTo(yawOf(from.th), 5)
  expect(known).toMatchObject({ dir: turn > 0 ? 'R' : 'L', progress: expect.closeTo(0.382, 2) })
})

it('an oncoming car that turns left across the way is to blame; one that has finished its turn crosses no more', () => {
  const sim = straightDrive()
  const IF = sim.world.frame(200, { x: 0, y: 0, z: 0, th: 0, rx: 0, rz: 0 })
  const it = { id: 1, zStop: 200, zStart: 205, zEnd: 230, off: 0, dir: null, cross: [], IF, allGreen: true }
  sim.world.inters = [it as unknown as Intersection]
  const bend = (10 * Math.PI) / 2
  // From the lane beside the yellow line, 40 m ahead, straight on for 18 m, and round to the player's right.
  const P = path(-7, 40, Math.PI, [
    [18, 0],
    [bend, -0.1],
    [20, 0],
  ])
  // s is the car's front; less half its length, the middle is nine tenths through the bend.
  const car = { len: 4.5, w: 1.8, v: 5, s: 18 + 0.9 * bend + 2.25, it, P, z: 210, lane: 0 } as unknown as OncomingCar
  sim.onc = [car]
  Object.assign(sim.p, { z: 208, x: 3.5, v: 12 })
  const facts = sim.verdictFacts('撞车', car)
  expect(facts).toMatchObject({ kind: 'cross', carTurn: true, carTurnCut: true, carTurnIllegal: false })
  expect(carVerdict.judge(facts)).toMatchObject({ verdict: 'them', share: 1 })
  // Now the middle is at 1.1 bends, past the end of the last one, so oncTurning says no.
  car.s += 0.2 * bend
  expect(sim.verdictFacts('撞车', car)).toMatchObject({ carTurn: false })
})

it('what a car did at its junction counts as far as it has come; within its own lane it cuts across nobody', () => {
  const sim = straightDrive()
  const car = trafficCar({ z: 205, x: 0, v: 8 })
  sim.cars = [car]
  const road = sim.world.frame(200, { x: 0, y: 0, z: 0, th: 0, rx: 0, rz: 0 })
  const turn = { fromX: road.x, fromZ: road.z, fromYaw: yawOf(road.th), lane: 0, allowed: 'S', dir: 'R' as const }
  // Only S is allowed from this lane, which makes the right turn illegal.
  carTurns.set(car, { ...turn, start: 200, end: 225 })
  Object.assign(sim.p, { z: 200, x: 3.5, v: 12 })
  const facts = () => sim.verdictFacts('撞车', car)
  expect(facts()).toMatchObject({ carTurn: true, carTurnCut: false, carTurnIllegal: true })
  // Same turn, but the car has now left the middle of its lane by 1.8 m.
  Object.assign(car, { x: 1.8 })
  expect(facts()).toMatchObject({ carTurnCut: true })
  // Its middle is beyond end, 225, so progress exceeds 1 and the illegal turn no longer counts
  // either.
  car.z = 230
  expect(facts()).toMatchObject({ carTurn: false, carTurnIllegal: false })
})
