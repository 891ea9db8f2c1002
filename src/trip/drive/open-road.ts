// Between the cities a motorway has no limit. Before whatever can't be taken at that speed, the allowed speed falls as a
// coasting car's does, so that lifting the throttle is all it takes. Speeds in m/s unless a name says km/h.
import { hwTarget, hwTopFor } from '../../sim/car/top-speed'
import { FRONT } from '../../sim/contact/boxes'
import { noseLength } from '../../sim/edges/drivable'
import { requireMap } from '../../sim/map-drive'
import type { Sim } from '../../sim/sim'
import { C } from '../../world/constants'
import type { Gore } from '../../world/highway/route'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { topKmh, topWeatherK } from '../top-speed'
import { jamAhead } from './traffic'

/** km/h, the limit of a road without one */
export const NO_LIMIT = 999

/** m before a place where the easing begins, and where it has to be over */
const RELEASE = 750
const SETTLED = 250
/** m within which forks, gates and bends are looked for, and jams */
const LOOK = 800
const LOOK_FOR_JAMS = 1000
/** A coasting car loses 0.65 + AIR × v² m/s². */
const AIR = 0.0008
const COAST = 0.65 / AIR
/** rad in a segment */
const SHARP = C.SEG / 650
/** by which the car may be faster before its throttle is lifted */
const SLACK = 0.5 / 3.6
/** share of the top speed below which the weather is told of, and above which it may be again */
const WEATHER = { told: 0.97, over: 0.99 }

/** The allowed speed `d` m before a place that may be driven at `usual`. */
export function eased(top: number, usual: number, d: number): number {
  if (d >= RELEASE || top <= usual) return top
  if (d <= SETTLED) return usual
  const coasted = (top ** 2 + COAST) * Math.exp(-2 * AIR * (RELEASE - d)) - COAST
  return Math.max(usual, Math.sqrt(Math.max(0, coasted)))
}

function nextFork({ gores }: World, front: number): Gore | null {
  let next: Gore | null = null
  for (const fork of gores) {
    if (fork.dir || fork.kind === 'on' || fork.z + noseLength(fork) < front - 2) continue
    if (!next || fork.z < next.z) next = fork
  }
  return next
}

function nextBend(world: World, front: number): Segment | null {
  for (let s = world.segAt(front); s && s.z < front + LOOK; s = world.segAt(s.z + C.SEG)) {
    if (s.hw === 'hw' && Math.abs(s.dth) > SHARP) return s
  }
  return null
}

/** All arcs of one bend go by the straight before them, however the road is laid anew. */
function straightBefore({ mapAt, mapS = 0 }: Segment): number {
  const edge = mapAt && requireMap().queries.edge(mapAt.edge)
  if (!edge) return -1
  let left = mapAt.fwd ? mapS : edge.len - mapS
  let straight = -1
  for (const [i, piece] of edge.pieces.entries()) {
    if (piece.t === 'line') straight = i
    left -= piece.t === 'line' ? piece.len : Math.abs(piece.r * piece.ang)
    if (left <= 0) break
  }
  return straight
}

/** Until a fork is decided its nose is laid as the ramp, and is the main line all the same. */
function isOnNose(world: World, z: number): boolean {
  for (const fork of world.gores) {
    if (fork.dir === 'R' || fork.kind === 'on') continue
    const past = z + FRONT - fork.z
    if (world.segAt(z)?.gs === fork.id || (past >= -5 && past <= noseLength(fork) + 2)) return true
  }
  return false
}

type Reason = '' | '枢纽' | '服务区分岔' | '收费站' | '枢纽急弯'

export class OpenRoad {
  /** nothing limits the car but itself */
  isOpen = false
  /** allowed now; 0 away from the main line */
  capKmh = 0
  /** the car is faster than that */
  cuts = false
  /** what the cruise control holds in place of its setting, or 0 */
  heldKmh = 0

  /** the nearest place to ease off for: m to it, what it is, and its segment */
  private readonly next = { d: 0, reason: '' as Reason, at: null as Segment | null }
  private readonly lastTold = { at: null as Segment | null, band: 0 }
  /** the nearest band told of each place */
  private readonly told = new Map<string, number>()
  private readonly jamTold = { edge: '', fwd: false }
  private weatherTold = false

  /** After the motorway's own rules, whose engine limit it replaces. */
  tick(sim: Sim, hasJams: boolean): void {
    const { world, p, car } = sim
    const s = world.segAt(p.z)
    this.isOpen = this.cuts = false
    this.capKmh = 0
    if (s?.hw !== 'hw') return
    const isBetweenCities = s.tripAt?.k === 'road'
    const top = isBetweenCities ? this.topInWeather(sim) : hwTarget(car)
    this.lookAhead(sim, s, hasJams)
    if (isBetweenCities) this.announce(sim)
    const allowed = eased(top, hwTarget(car, true), this.next.d)
    this.isOpen = isBetweenCities && this.next.d >= RELEASE
    this.capKmh = allowed * 3.6
    this.cuts = p.v > allowed + SLACK
    sim.vTop = hwTopFor(allowed, car.acc)
  }

  /** Holds the cruise control below its setting where the road asks for it. */
  holdCruise(sim: Sim): void {
    let cap = this.capKmh
    if (sim.cruiseKmh && this.heldKmh && !cap) {
      if (isOnNose(sim.world, sim.p.z)) cap = this.heldKmh
      // Off the main line it must not surge back.
      else sim.lowerCruise(this.heldKmh)
    }
    this.heldKmh = cap && sim.cruiseKmh > cap ? Math.max(20, Math.floor(cap)) : 0
  }

  private topInWeather(sim: Sim): number {
    const { car } = sim
    const { wet, storm, snow } = sim.weatherState
    const share = topWeatherK(wet, storm, snow)
    const kmh = topKmh(car.id) * share
    if (share > WEATHER.over) this.weatherTold = false
    else if (share < WEATHER.told && !this.weatherTold) {
      this.weatherTold = true
      sim.emit('toast', `${snow > wet ? '下雪了' : '下雨了'}，收着点开 · 无限速路段极速 ${Math.round(kmh)}`, 'info')
    }
    return kmh / 3.6
  }

  private easeFor(d: number, reason: Reason, at: Segment | null): void {
    const { next } = this
    next.d = d
    next.reason = reason
    next.at = at
  }

  private lookAhead(sim: Sim, { mapAt }: Segment, hasJams: boolean): void {
    const { world, p } = sim
    const { next, jamTold } = this
    const front = p.z + FRONT
    // Forks, gates and bends are known only once they are laid.
    const needed = Math.floor((front + LOOK) / C.SEG) + 1
    if (world.last() < needed) world.ensure(needed)

    const fork = nextFork(world, front)
    if (fork) this.easeFor(fork.z - front, fork.hub ? '枢纽' : '服务区分岔', world.segAt(fork.z - 1))
    else this.easeFor(Number.POSITIVE_INFINITY, '', null)
    const gate = requireMap().world.gateAhead(world, front, LOOK)
    if (gate !== null && gate - front <= next.d) this.easeFor(gate - front, '收费站', world.segAt(gate))
    const jam = hasJams ? jamAhead(world, front, LOOK_FOR_JAMS) : null
    if (jam !== null && jam <= next.d) this.easeFor(jam, '', null)
    const bend = nextBend(world, front)
    if (bend && Math.max(0, bend.z - front) < next.d) this.easeFor(Math.max(0, bend.z - front), '枢纽急弯', bend)

    if (jam === null || !mapAt || (jamTold.edge === mapAt.edge && jamTold.fwd === mapAt.fwd)) return
    jamTold.edge = mapAt.edge
    jamTold.fwd = mapAt.fwd
    sim.emit('toast', '前方拥堵约 500 米，走走停停，留意前车', 'info')
  }

  private announce(sim: Sim): void {
    const { lastTold } = this
    const { d, reason, at } = this.next
    if (!at || d <= 0 || d > RELEASE) return
    const band = d > SETTLED ? 1 : 2
    if (lastTold.at === at && lastTold.band === band) return
    lastTold.at = at
    lastTold.band = band
    const which = reason === '枢纽急弯' ? straightBefore(at) : reason === '收费站' ? '' : nextForkName(sim)
    const key = [reason, at.mapAt?.edge, at.mapAt?.fwd, which].join()
    if (band <= (this.told.get(key) ?? 0)) return
    this.told.set(key, band)
    const text = band === 1 ? `前方 3 km ${reason}，无限速路段暂停，注意减速` : `前方 1 km ${reason}，注意减速`
    sim.emit('toast', text, 'info')
  }
}

function nextForkName({ world, p }: Sim): string | undefined {
  const fork = nextFork(world, p.z + FRONT)
  return fork?.hub ?? fork?.mq?.sa
}
