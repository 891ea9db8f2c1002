// What a collision was like at the moment of impact, as the judge wants to know it.
import { C } from '../../world/constants'
import { type Intersection, isTurned } from '../../world/junction'
import { trafficTurnAllowed } from '../../world/lanes'
import { light } from '../../world/signals'
import { type Box, vehicleBox } from '../contact/boxes'
import type { CrashKind } from '../contact/crash'
import type { Hittable } from '../contact/targets'
import type { OutsideLanes } from '../edges/road-edge'
import { TURN_EARLY_PSI } from '../turning/limits'
import { CAR_C, carVerdict } from './car-judge'
import { straightGhosts } from './car-turns'
import { type Encounter, lateralCut, vehiclePose } from './encounter'
import type { VerdictFacts } from './evidence'
import { oncTurning } from './other-turn'
import type { AccidentRoom } from './state'

/** m from a junction within which nobody may park */
const JUNCTION = 30
/** km/h by which a motorway is known, its lowest speed, and how well one has to see on it at most */
const MOTORWAY = 100
const MOTORWAY_SLOWEST = 60
const MOTORWAY_FOG = 40
/** m around a fork in which one may be slow, and of free lane without which one has to be */
const FORK = 250
const FREE = 60
/** m/s: rolling back a little is no reversing; a slower car stops on the line */
const REVERSES = -0.3
const RUNS = 1.5
/** s for which hard braking is to blame */
const BRAKED = 2.5

/** The player's own turn. */
interface OwnTurn {
  dir: 'L' | 'R' | null
  /** on red, signalled, and from a lane that doesn't allow it */
  red: boolean
  sig: boolean
  illegal: boolean
}

const kmh = (v: number): number => Math.round(Math.abs(v) * 3.6)

export const accidentFacts = {
  /** Also counts the collision among those of the last minute. */
  verdictFacts(kind: CrashKind, c: Hittable): VerdictFacts {
    const { t, p, world, signalState: signals, accidentState: past } = this
    const hit = past.impact?.c === c && past.impact.t === t ? past.impact : null
    const { pv, v: cv, x, xv } = hit ?? { pv: p.v, v: c.v ?? 0, x: p.x, xv: p.xv }
    const box = hit?.box ?? this.boxOf(c)
    past.hits = [...past.hits.filter(time => t - time < CAR_C.window), t]

    const s = world.segAt(p.z)
    const lim = this.limEff()
    const laneChange = t - signals.changedT
    const carCut = t - (c.laneT ?? Number.NEGATIVE_INFINITY)
    const turn = this.verdictTurn()
    const reverse = kind === '倒车撞车' || pv < REVERSES
    const otherX = box ? world.project(box.x, box.z, p.z).u : Number.NaN
    const youLateral = !reverse && !turn.dir && lateralCut(x - Math.round(x / C.LANE) * C.LANE, xv, otherX - x)
    const unsignalled = laneChange < CAR_C.cutin[1] && !signals.wasSignalled
    const isOutside = this.moveState.isOffRoad
    const shoulder = isOutside ? this.hwEdge() : ''
    const lowVis = this.stormy() || this.snowing()
    const night = this.hour() >= 19 || this.hour() < 6
    const isStreet = Boolean(s?.ow) && !s?.one && s?.kind === 0 && !this.junction && !world.inInter(p.z, 0)
    const rv = kmh(pv)
    return {
      kind: kind === '剐蹭' ? 'side' : this.verdictKind(c, box, pv, cv, laneChange, carCut),
      scrape: kind === '剐蹭',
      rv,
      cv: kmh(cv),
      ...this.parkingFacts(c),
      reverse,
      laneChange,
      carCut,
      youLateral,
      lane: t - Math.max(0, signals.laneSince),
      brakeCheck: this.rage?.phase === 'cut' && c === this.rage.car,
      wrong: !reverse && isStreet && p.x < -C.HALF,
      riderRed: this.verdictRed(pv),
      ...this.verdictCarTurn(c, box),
      carStraightGhost: straightGhosts.has(c),
      turnSpeeding: Math.abs(pv) > (lim * 1.2) / 3.6,
      youTurn: turn.dir,
      youTurnIllegal: turn.illegal,
      redRight: turn.red,
      noSignal: youLateral ? !this.signaled(xv > 0 ? 1 : -1) : unsignalled || (turn.dir !== null && !turn.sig),
      lim,
      rvMax: Math.round(lim * 1.1),
      cvMax: Math.round(lim * 1.1),
      rainMax: Math.round(lim * 0.8),
      wayOver: rv >= lim * 1.5,
      rain: this.precipitating(),
      lowVis,
      visMax: s?.hw && s.hw !== 'sa' ? MOTORWAY_FOG : CAR_C.lowVisKmh,
      night,
      highBeam: night && this.hi && !signals.isDipped,
      bell: t - signals.honkedT < CAR_C.bell,
      shoulder,
      sidewalk: isOutside && !shoulder && !this.walkWhy(),
      hwSlow: this.hwTooSlow(rv, lim, lowVis, shoulder),
      hardBrake: t - past.hardBrakeT < BRAKED,
      fatigue: false,
      food: this.order?.stage === 'trip',
      hits: past.hits.length,
      sameCar: false,
      taxi: true,
      freight: false,
    }
  },

  boxOf(c: Hittable): Box | null {
    return this.collisionTargets().find(({ o }) => o === c)?.box ?? null
  },

  parkingFacts(c: Hittable): Partial<VerdictFacts> {
    const o = this.world.obst.find(other => other === c)
    const accidentScene = Boolean(c.accidentScene)
    if (!o || !c.parked || c.parkingViolation !== 'lane') return { parked: false, accidentScene }
    const isNear = (it: Intersection) => o.z + o.len >= it.zStop - JUNCTION && o.z <= it.zEnd + JUNCTION
    return {
      parked: true,
      accidentScene,
      parkingJunction: this.world.inters.some(isNear),
      parkingHighway: this.world.segAt(o.z)?.hw === 'hw' && o.x - o.w / 2 < C.HALF,
    }
  },

  /** How the two met, by their boxes: the collision itself only knows who drove into whom. */
  verdictKind(c: Hittable, box: Box | null, pv: number, cv: number, laneChange: number, carCut: number): Encounter {
    const oncoming = this.onc.find(car => car === c)
    if (!box || (oncoming && oncTurning(oncoming))) return 'cross'
    const me = vehicleBox(this.playerPose(), this.body)
    const kind = carVerdict.classify(vehiclePose(me, pv), vehiclePose(box, cv))
    // Who is hit from behind just after he changed lanes has cut in.
    const hasCutIn = (kind === 'rear' && laneChange < CAR_C.cutin[1]) || (kind === 'ahead' && carCut < CAR_C.cutin[1])
    return hasCutIn ? 'side' : kind
  },

  verdictTurn(): OwnTurn {
    const { p, world, turnIt } = this
    if (turnIt) {
      const taken = this.turnState.taken?.it === turnIt ? this.turnState.taken : null
      const dir = taken?.dir ?? (isTurned(turnIt) ? turnIt.dir : null)
      const allowed = taken?.allowed ?? trafficTurnAllowed(turnIt, p.x)
      const illegal = dir !== null && !allowed.includes(dir)
      return { dir, red: taken?.red ?? false, sig: taken?.sig ?? true, illegal }
    }
    const it = this.junction?.it ?? world.inInter(p.z, 0)
    if (!it || Math.abs(p.psi) <= TURN_EARLY_PSI) return { dir: null, red: false, sig: true, illegal: false }
    const dir = p.psi > 0 ? 'R' : 'L'
    return {
      dir,
      red: dir === 'R' && world.inters.some(({ redIn, redDone, dir: taken }) => redIn && !redDone && !taken),
      sig: this.signaled(dir === 'R' ? 1 : -1),
      illegal: !trafficTurnAllowed(it, p.x).includes(dir),
    }
  },

  /** Whether the player runs a red light: the crossing of this very step is not noted yet. */
  verdictRed(pv: number): boolean {
    const front = this.frontZ()
    return this.world.inters.some(it => {
      const crosses = this.maxFront < it.zStop && front >= it.zStop && front < it.zEnd && pv > RUNS
      const turnsRight = it.dir ? it.dir === 'R' : this.p.psi > TURN_EARLY_PSI
      return ((it.redIn && !it.redDone) || crosses) && light(it, this.t) === 'r' && !turnsRight
    })
  },

  /** Below the lowest speed of a motorway, without an excuse. */
  hwTooSlow(rv: number, lim: number, lowVis: boolean, edge: OutsideLanes): boolean {
    const { world, p } = this
    if (lowVis || edge || lim < MOTORWAY || rv <= CAR_C.stoppedKmh || rv >= MOTORWAY_SLOWEST) return false
    if (world.segAt(p.z)?.hw !== 'hw' || world.gores.some(({ z }) => Math.abs(z - p.z) <= FORK)) return false
    return this.laneObstacleGap(FREE) >= FREE
  },
} satisfies AccidentRoom
