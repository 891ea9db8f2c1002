// A lawful driver on a tour through many junctions, and a watch on everything that the traffic does around him.

import { pick, rng } from '../../core/random'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { nearestLane } from '../../world/lanes'
import { type Box, distance, FRONT, overlapDepth, seenFrom } from '../contact/boxes'
import type { Emit } from '../events'
import { Sim, type SimOptions } from '../sim'
import { dayShift, TICK, testOptions } from '../test-drive.fixture'

const rushHour = () => dayShift({ clock: 8 * 60, end: 1e6, bridgeVersion: 1, tunnelVersion: 4 })
const LANES = { L: -C.LANE, S: 0, R: C.LANE }

export const BUS_BODY = { front: 7.5, rear: 2, width: 2.5, wheelbase: 5.5 }

/** Takes no orders, and at each junction one of `ways`, with the flow of a one-way street. */
export class TourSim extends Sim {
  ways: readonly Direction[] = ['L', 'S', 'R']
  private readonly draw = rng(this.world.seed)
  private readonly wishes = new WeakMap<Intersection, Direction>()

  override orders(): void {}

  wishAt(it: Intersection): Direction {
    if (!this.wishes.has(it))
      this.wishes.set(
        it,
        pick(
          this.draw,
          this.ways.filter(way => LANES[way] * it.xd >= 0),
        ) ?? 'S',
      )
    return this.wishes.get(it)!
  }

  override goalLane(): number {
    const { p, world } = this
    const it = world.nextInter(p.z)
    const here = nearestLane(p.x)
    if (world.inInter(p.z, 25)) return here
    const isOpen = (lane: number) => this.clearForPlayer(lane, p.z - 20, p.z + 20)
    const isShut = (lane: number) =>
      world.obst.some(o => Math.abs(o.x - lane) < 2.1 && o.z + o.len > p.z && o.z < p.z + 150)
    const wanted = [it ? LANES[this.wishAt(it)] : 0, 0, C.LANE, -C.LANE].find(lane => !isShut(lane)) ?? 0
    const next = here + Math.sign(wanted - here) * C.LANE
    return isOpen(next) ? next : here
  }

  /** Only the tour decides where to go. */
  override turnCheck(): void {
    const front = this.frontZ()
    const it = this.world.nextInter(front - 25)
    if (!it || it.dir || front < it.zStop) return
    const wish = this.wishAt(it)
    const dir = Math.abs(this.p.x - LANES[wish]) < 1 ? wish : 'S'
    if (dir !== 'S' || front > it.zStop + 17) this.decide(it, dir)
  }

  tourStep(): void {
    const { p, world } = this
    // Whoever draws the road lays it that far: a junction must not appear under a car.
    world.ensure(Math.floor((p.z + 1100) / C.SEG))
    const it = world.nextInter(p.z - 20)
    const signals = it && !it.dir && it.zStop - p.z < 60 && this.wishAt(it) === 'L' && p.x < -2.5
    if (signals) Object.assign(this, { blink: -1, blinkAuto: false })
    const driver = { steer: 0, gas: false, brake: false }
    this.autoInput(driver)
    this.step(TICK, driver)
  }
}

export const tour = (seed: number, more: Partial<SimOptions> = {}): TourSim =>
  new TourSim(testOptions(seed, { shift: rushHour(), ...more }))

export interface Vehicle {
  o: { v: number }
  kind: string
  box: Box
}

/** Every vehicle but the player's. */
export function vehicles(sim: Sim): Vehicle[] {
  return [
    ...sim.cars.map(o => ({ o, kind: o.type, box: sim.roadBox(o) })),
    ...sim.onc.map(o => ({ o, kind: `${o.it ? 'path' : 'oncoming'} ${o.type}`, box: sim.oncomingBox(o) })),
    ...sim.ghosts.map(o => ({ o, kind: `ghost ${o.type}`, box: o })),
    ...sim.world.inters.flatMap(it => it.cross.map(o => ({ o, kind: 'crossing', box: sim.crossBox(it, o) }))),
  ]
}

/** Those who are in each other by more than a touch. */
export function overlaps(all: Vehicle[]): [Vehicle, Vehicle][] {
  return all.flatMap((one, i) =>
    all
      .slice(0, i)
      .flatMap((other): [Vehicle, Vehicle][] => (overlapDepth(one.box, other.box) > 0.3 ? [[one, other]] : [])),
  )
}

/** Before the windscreen, as far as a car is more than a speck, or in the mirrors. */
function isSeen(sim: Sim, { box }: Vehicle): boolean {
  const { ahead, right } = seenFrom(sim.playerPose(), box)
  return Math.abs(right) < Math.abs(ahead) && Math.hypot(ahead, right) < (ahead > 0 ? 400 : 120)
}

/** Who comes or goes in the player's sight while `step` passes. */
export function comeOrGo(sim: Sim, step: () => void): string[] {
  const before = vehicles(sim).map(one => ({ ...one, box: { ...one.box } }))
  step()
  const now = vehicles(sim)
  const isAmong = (one: Vehicle, all: Vehicle[]) =>
    all.some(other => distance(one.box, other.box) < 1.5 && one.box.len === other.box.len)
  return [
    ...before.filter(one => isSeen(sim, one) && !isAmong(one, now)).map(({ kind }) => `${kind} vanishes`),
    ...now.filter(one => isSeen(sim, one) && !isAmong(one, before)).map(({ kind }) => `${kind} appears`),
  ]
}

export interface Place {
  /** m from the player's front to the stop line, and his lane */
  before: number
  x: number
  /** s of the light's cycle: green ends at 45, red begins at 48 */
  phase: number
  v?: number
}

/** The player before a junction whose three streets are two-way, with nobody around yet. */
export function atJunction(seed: number, { before, x, phase, v = 0 }: Place, more: Partial<SimOptions> = {}) {
  const sim = new Sim(testOptions(seed, { shift: rushHour(), ...more }))
  const { world, p } = sim
  const suits = (one: Intersection) => one.zStop > 400 && one.owIn && one.owS && one.owX
  while (!world.inters.some(suits)) world.ensure(world.last() + 100)
  const it = world.inters.find(suits)!
  world.ensure(it.i0 + 220)
  for (const passed of world.inters) if (passed.zStop < it.zStop) passed.dir = 'S'
  world.obst = []
  it.off = phase
  Object.assign(p, { z: it.zStop - before - (sim.body?.front ?? FRONT), x, v })
  sim.setOutHere()
  sim.cars.length = sim.onc.length = 0
  Object.assign(sim.rideState, { offerIn: 1e9 })
  Object.assign(sim.playState, { raceIn: 1e9 })
  return { sim, it }
}

/** The same, and nobody comes by himself. What the drive tells is noted. */
export function aloneAtJunction(place: Place, more: Partial<SimOptions> = {}) {
  const told: string[] = []
  const emit: Emit = (type, ...[value]) => void told.push(type === 'toast' || type === 'sfx' ? `${value}` : type)
  const { sim, it } = atJunction(5, place, { emit, ...more })
  sim.density = () => 0
  return { sim, it, told }
}
