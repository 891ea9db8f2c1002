// A delivery rider rolls out of a shop, waits at the kerb, darts into the lane while the player can still brake, rides along
// for some seconds and goes back.
import { clamp } from '../../core/math'
import { between } from '../../core/random'
import { C } from '../../world/constants'
import { REAR } from '../contact/boxes'
import type { Ebike } from '../state'
import { allowSpeed, UNLIMITED } from '../traffic/following'
import { EBIKE } from './ebike-view'
import type { EventRoom } from './state'

/** m from the centre line: where he waits, and where he rides when the player is in the right lane or the middle one */
const EB_CURB = C.HALF + 1
const LANE = { right: 3.3, middle: 0.9 }
/** m/s along the road and across it, by phase; m/s² */
const PACE = { door: 1.4, wait: 0, in: 5.5, ride: 5.5, out: 5.5 }
const ACROSS = { door: 2.4, wait: 0, in: 3.2, ride: 1.6, out: 1.6 }
const BRAKING = 6
const STARTING = 2.5
/** He darts out so many metres or seconds before the player; from and fully at these m/s earlier still. */
const TRIGGER = { least: 38, time: 3.2, fast: 16.7, faster: 22.2 }
/** m beyond that where his shop is looked for, from and to */
const SHOP = [60, 115] as const
/** s: in the lane, at the kerb and held up at most, on the ground after a hit, in any one phase */
const RIDE = [3.5, 5] as const
const PATIENCE = { kerb: 25, held: 3 }
const DOWN = 3
const LONGEST = 90
/** m before a junction where he leaves the lane at the latest */
const LEAVES = 22
/** m from the player where he is gone */
export const EBIKE_GONE = { behind: 120, ahead: 220 }
const DODGE_TIP = 2

function begin(bike: Ebike, phase: Ebike['phase']): void {
  bike.phase = phase
  bike.t = 0
  if (phase === 'out') bike.tx = EB_CURB
}

const isBack = ({ phase, pass, x, tx }: Ebike): boolean => phase === 'out' && !pass && Math.abs(x - tx) < 0.1

export const ebikeRide = {
  /** m before the player at which a rider sets off for `tx`. */
  ebTrig(tx: number): number {
    const v = Math.max(0, this.p.v)
    const haste = clamp((v - TRIGGER.fast) / (TRIGGER.faster - TRIGGER.fast), 0, 1)
    return Math.max(TRIGGER.least, v * (TRIGGER.time + ((EB_CURB - tx) / ACROSS.in) * 0.7 * haste))
  },

  /** False only when there is no shop ahead: that is worth another try. */
  spawnEbike(): boolean {
    const { p, world } = this
    if (p.x < -C.LANE / 2) return true
    const tx = p.x > C.LANE / 2 ? LANE.right : LANE.middle
    const from = this.frontZ() + this.ebTrig(tx)
    const door = this.ebDoor(from + SHOP[0], from + SHOP[1])
    if (!door) return false
    const s = world.segAt(door.z)
    if (world.inInter(door.z, 25) || s?.hw || s?.openR) return true
    if (world.obst.some(o => o.x > 0 && o.z < door.z + 15 && o.z + o.len > door.z - 5)) return true
    const col = Math.floor(this.chance() * 3)
    const untouched = { hit: false, hurt: false, near: false, done: false }
    this.ebike = { ...door, tx, v: 0, ...EBIKE, t: 0, phase: 'door', ...untouched, col, dur: 0, wait: 0, yaw: 0 }
    return true
  },

  ebikeTick(dt: number): void {
    const { ebike: bike, p } = this
    if (!bike) return
    bike.t += dt
    if (bike.hit) {
      bike.v = 0
      if (bike.t <= DOWN) return
      begin(bike, 'out')
      Object.assign(bike, { hit: false, hurt: true, done: true, v: 1.2 })
      return
    }
    const isOvertaken = bike.z + bike.len < p.z - REAR - 4
    this.ebPhase(bike, isOvertaken)
    this.ebAcross(bike, dt)
    this.ebAlong(bike, dt)
    this.ebScore(bike, isOvertaken)
    const isFar = bike.z + bike.len < p.z - EBIKE_GONE.behind || bike.z > this.frontZ() + EBIKE_GONE.ahead
    if (isFar || bike.t > LONGEST) this.ebike = null
  },

  /** The player turns off: whoever rides further on than `z` is on another road now. */
  ebTurnedOff(z: number): void {
    if (this.ebike && this.ebike.z > z) this.ebike = null
  },

  ebPhase(bike: Ebike, isOvertaken: boolean): void {
    if (bike.phase === 'door' && bike.x <= EB_CURB + 0.05) {
      begin(bike, 'wait')
      bike.x = EB_CURB
    }
    if (bike.phase === 'wait') {
      const isDue = bike.z - this.frontZ() < this.ebTrig(bike.tx) || bike.t > PATIENCE.kerb
      if (!isDue || this.ebJam(bike)) return
      begin(bike, 'in')
      bike.v = PACE.in
      this.emit('sfx', 'ding')
    }
    if (bike.phase === 'in' && Math.abs(bike.x - bike.tx) < 0.05) {
      begin(bike, 'ride')
      bike.dur = between(this.chance, RIDE)
    }
    const isOnRoad = bike.phase === 'in' || bike.phase === 'ride'
    const isDone = bike.t > bike.dur || this.ebToLine(bike) < LEAVES
    if ((isOnRoad && isOvertaken) || (bike.phase === 'ride' && isDone)) begin(bike, 'out')
  },

  ebAcross(bike: Ebike, dt: number): void {
    const most = ACROSS[bike.phase] * dt
    let step = clamp((bike.phase === 'door' ? EB_CURB : bike.tx) - bike.x, -most, most)
    if (step && !this.ebFree(bike, bike.x + step)) {
      step = 0
      bike.wait += dt
      if (bike.phase === 'in' && bike.wait > PATIENCE.held) begin(bike, 'out')
    }
    bike.x += step
    // Pushed sideways at a walking pace, it doesn't turn across.
    bike.yaw = Math.atan2(step / dt, Math.max(2, bike.v)) * Math.min(1, 0.3 + bike.v / 3)
  },

  ebAlong(bike: Ebike, dt: number): void {
    const { gap, v, obstacle } = this.ebGap(bike)
    // In the mouth of a cross street he would be in the way of everyone who turns.
    const rests = isBack(bike) && !this.world.inInter(bike.z + bike.len, 0)
    const line = bike.phase === 'out' ? allowSpeed(this.ebToLine(bike), 0) : UNLIMITED
    const wanted = Math.min(rests ? 0 : PACE[bike.phase], allowSpeed(gap, v), line)
    if (bike.phase === 'ride' && gap < 6 && v < 2) begin(bike, 'out')
    if (bike.phase === 'out' && gap < 8 && (obstacle?.kind === 'car' || obstacle?.kind === 'work')) {
      bike.pass = obstacle
      bike.tx = obstacle.x - (obstacle.w + bike.w) / 2 - 0.35
    } else if (bike.pass && bike.z > bike.pass.z + bike.pass.len + 0.3) {
      bike.pass = undefined
      bike.tx = EB_CURB
    }
    bike.v = Math.max(0, bike.v + clamp(wanted - bike.v, -BRAKING * dt, STARTING * dt))
    bike.z += bike.v * dt
  },

  /** m to the next junction. */
  ebToLine({ z, len }: Ebike): number {
    const it = this.world.nextInter(z + len)
    return it ? it.zStop - z - len : UNLIMITED
  },

  ebScore(bike: Ebike, isOvertaken: boolean): void {
    const ahead = bike.z - this.frontZ()
    const isInWay = Math.abs(bike.x) < C.HALF && ahead > -3 && ahead < 30 && Math.abs(bike.x - this.p.x) < 2
    if (isInWay && !bike.near) {
      bike.near = true
      this.react('ebike', true)
    }
    if (bike.done || bike.phase !== 'out' || !(isOvertaken || isBack(bike))) return
    bike.done = true
    if (!bike.near) return
    this.count('dodge')
    this.style('躲过外卖小哥', DODGE_TIP)
  },
} satisfies EventRoom
