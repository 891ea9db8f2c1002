// Now and then a tuned car draws up beside the player at a red light and races him to a flag behind the junction. It
// must come from out of sight, so it is called while he is still on his way to a light that will stop him.

import { clamp } from '../../core/math'
import { between } from '../../core/random'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { nearestLane } from '../../world/lanes'
import { cycleOf, greenOf, light, lightLeft } from '../../world/signals'
import { FRONT, REAR } from '../contact/boxes'
import { CROSS_CAR } from '../contact/targets'
import { frontOf, newCar, type TrafficCar } from '../traffic/car'
import { UNLIMITED } from '../traffic/following'
import type { PlayRoom, Racer, StreetRace } from './state'

/** m behind the player where the racer starts, and the chance that a junction that suits gets one */
const RACE_BACK = 125
const RACE_P = 0.45
/** m behind the stop line; yuan for the winner, and as his passenger's tip */
const FINISH = 100
const PRIZE = 50
const TIP = 3
/** Its own paint. */
const BRIGHT_GREEN = 10
/** A junction suits when its yellow comes in so many s, with the player so many m before the line. */
const YELLOW_IN = [8, 16] as const
const YELLOW_AT = [40, 75] as const
/** m/s of the racer: to the line, at most while it catches up, as it revs, and in the race */
const PACE = { line: 22, catching: 26, revving: 23, race: 19 }
/** s by which it misses the green */
const LATE = 0.45
/** m of lead, and s of the player's standing, that decide the race before the flag */
const LEAD = 60
const STANDS = 10
/** s until the next look: when the time doesn't suit, the racer came to nothing, it vanished, and after a race */
const PAUSE = { look: 0.5, missed: 6, vanished: [60, 90], raced: [60, 100] } as const

const AT_THE_KERB = ['board', 'ready', 'arrive', 'alight']

const isWithin = (value: number, [low, high]: readonly [number, number]): boolean => value >= low && value <= high

export const streetRace = {
  raceTick(dt: number): void {
    if (this.race) this.runRace(this.race, dt)
    else if (this.playState.racer) this.raceComeTick(dt)
    else this.lookForRace(dt)
  },

  lookForRace(dt: number): void {
    const { p } = this
    this.playState.raceIn -= dt
    if (this.playState.raceIn > 0 || p.v < 8 || p.gear === 'R' || this.hz) return
    const it = this.world.nextInter(p.z + FRONT - 0.5)
    if (!it || it.kingG || this.rideStopsBefore(it.zStop + 30)) return
    const way = it.zStop - p.z - FRONT
    if (!isWithin(way, [100, Math.max(280, 14 * p.v)])) return
    const untilYellow = greenOf(it) - ((this.t + it.off) % cycleOf(it))
    // Whoever is slow will most likely speed up.
    const suits = isWithin(untilYellow, YELLOW_IN) && isWithin(way - Math.max(p.v, 12) * untilYellow, YELLOW_AT)
    // A junction that suits has one chance.
    this.playState.raceIn = suits ? way / p.v + 3 : PAUSE.look
    if (suits && this.chance() <= RACE_P) this.callRacer(it)
  },

  rideStopsBefore(z: number): boolean {
    const { order } = this
    if (!order) return false
    if (order.stage === 'pickup') return order.z < z
    return order.stage === 'trip' ? !order.chase && order.destZ < z : AT_THE_KERB.includes(order.stage)
  },

  callRacer(it: Intersection): void {
    const { p, chance } = this
    const lanes = Math.abs(p.x) > C.LANE / 2 ? [0] : chance() < 0.5 ? [-C.LANE, C.LANE] : [C.LANE, -C.LANE]
    const z = p.z - REAR - RACE_BACK - CROSS_CAR.len
    const x = lanes.find(lane => this.clearAt(lane, z - 12, z + CROSS_CAR.len + 12))
    if (x === undefined) return
    const type = chance() < 0.5 ? 'car' : 'hatch'
    const car = newCar({ z, x, v: PACE.line, vd: PACE.catching, ...CROSS_CAR, col: BRIGHT_GREEN, type, rcome: true })
    this.cars.push(car)
    this.playState.racer = { car, it, t: 0 }
  },

  /** The racer catches up, keeps behind the player while the light is green, and stops level with him. */
  raceComeTick(dt: number): void {
    const { p } = this
    const call = this.playState.racer
    if (!call) return
    const { car, it } = call
    const color = light(it, this.t)
    const front = p.z + FRONT
    const toLine = it.zStop - front
    const behind = p.z - REAR - frontOf(car)
    const waits = color !== 'g' && toLine > -1
    call.t += dt
    if (color !== 'g') call.red = true
    if (waits && toLine < 40 && p.v < 6) car.stopZ = front + 0.3
    else if (car.stopZ !== undefined) delete car.stopZ
    car.vd = color === 'g' ? clamp(p.v + (behind - 8) / 2, 0, Math.max(PACE.catching, p.v + 10)) : PACE.line
    this.steerRacer(car, behind)

    const isLevel = isWithin(frontOf(car) - front, [-2.5, 4.5]) && car.v < 1.5
    const isBeside = isLevel && isWithin(Math.abs(car.x - p.x), [2.5, 4.6]) && car.tx === car.x
    const hasTime = color === 'r' && lightLeft(it, this.t) >= 0.8
    if (isBeside && waits && toLine < 18 && p.v < 0.5 && hasTime) this.challenge(call)
    else if (this.hasMissedRace(call, behind)) this.dismissRacer(car)
  },

  /** Past slow cars and out of the player's lane, and then into the one next to his. */
  steerRacer(car: TrafficCar, behind: number): void {
    const { x } = this.p
    if (car.tx !== car.x || behind <= 0 || this.world.inInter(car.z, 5)) return
    const takes = (side: number) => {
      const lane = car.x + side * C.LANE
      const isOpen = Math.abs(lane) <= 3.6 && (Math.abs(lane - x) > 1.7 || behind > 70)
      if (!isOpen || !this.clearAt(lane, car.z - 9, frontOf(car) + 10, car)) return false
      car.tx = nearestLane(lane)
      return true
    }
    const aside = Math.abs(car.x - x)
    // Who crosses beyond the place where it stops holds nobody up.
    const reach = Math.min(35, (car.stopZ ?? UNLIMITED) - frontOf(car))
    const isHeldUp =
      aside < 1.7
        ? behind < 60
        : this.leader(car, car.x) < reach && !this.trafficState.isPlayerAhead && this.trafficState.aheadV < car.vd - 3
    if (isHeldUp && (takes(-1) || takes(1))) return
    if (aside > 5 && behind > 3 && behind < 80) takes(Math.sign(x - car.x))
  },

  hasMissedRace({ car, it, t, red }: Racer, behind: number): boolean {
    const { p } = this
    const front = p.z + FRONT
    // The red is over, or he has stopped for something else.
    if (light(it, this.t) === 'g' && (red || (p.v < 2 && t > 3))) return true
    return front > it.zStop + 2 || !this.cars.includes(car) || car.z > front + 30 || behind > 200 || t > 40
  },

  dismissRacer(car: TrafficCar): void {
    delete car.stopZ
    car.rcome = false
    this.plainCar(car)
    this.playState.racer = null
    this.playState.raceIn = PAUSE.missed
  },

  challenge({ car, it }: Racer): void {
    delete car.stopZ
    Object.assign(car, { rival: true, rcome: false, v: 0, vd: PACE.revving, brake: true })
    this.playState.racer = null
    this.race = { car, it, state: 'wait', finish: it.zStop + FINISH, t: 0 }
    this.emit('sfx', 'rev')
    this.emit('toast', `旁边的改装车在轰油门挑衅你！绿灯后比谁先冲过 ${FINISH * C.SCALE} 米`, 'info')
    this.emit('race')
  },

  runRace(race: StreetRace, dt: number): void {
    const { p } = this
    const { car, it, finish } = race
    race.t += dt
    if (!this.cars.includes(car)) {
      this.race = null
      this.playState.raceIn = between(this.chance, PAUSE.vanished)
      this.emit('race')
    } else if (race.state === 'wait') {
      // Its nose may be over the line, where the light no longer holds it.
      car.v = 0
      if (light(it, this.t) === 'g') this.startRace(race)
      else if (it.zStop < p.z - 20) this.raceEnd(null)
    } else {
      if (race.t > LATE) car.vd = PACE.race
      const mine = p.z + FRONT
      const his = frontOf(car)
      if (Math.max(mine, his) >= finish) this.raceEnd(mine >= his)
      else if (his - mine > LEAD || (race.t > STANDS && p.v < 1)) this.raceEnd(false)
    }
  },

  startRace(race: StreetRace): void {
    race.state = 'go'
    race.t = 0
    race.car.vd = 0.01
    this.emit('sfx', 'rev')
    this.emit('toast', '绿灯！冲！', 'good')
  },

  /** @param win null for a race without a result */
  raceEnd(win: boolean | null): void {
    const { race } = this
    if (!race) return
    race.car.rival = false
    this.plainCar(race.car)
    this.race = null
    this.playState.raceIn = between(this.chance, PAUSE.raced)
    this.emit('race')
    if (win === null) return
    if (win) {
      this.addBonus('race', PRIZE)
      this.count('raceWin')
      this.emit('coins', PRIZE)
      this.style(`起步较量赢了 · 奖金 +¥${PRIZE}`, TIP)
    } else this.emit('toast', '输了，对方扬长而去', 'bad')
    const pool = win ? 'raceWin' : 'raceLose'
    if (this.order?.stage === 'trip') this.sayLine(pool)
  },
} satisfies PlayRoom
