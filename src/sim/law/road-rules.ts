// Red lights, the double yellow line and the edges of the road: what a driver may not do, and what it costs.
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { light, lightLeft } from '../../world/signals'
import { FRONT } from '../contact/boxes'
import type { DriveInput } from '../state'
import type { LawRoom } from './state'

/** The next signal. */
export interface AheadLight {
  /** m from the car's front */
  d: number
  s: 'g' | 'y' | 'r'
  /** s until it changes */
  left: number
  /** held green for the top mode; green for good */
  king: boolean
  green: boolean
}

/** yuan */
const RED = 30
/** m/s: a slower car stops on the line, and one that brakes for a green light breaks the wave */
const RUNS = 1.5
const WAVE = 7
const WAVE_TIP = 1

/** Comfort that a passenger loses, most of it times his own sensitivity. */
const LOSS = { shoulder: 2, walk: 8, red: 12 }
/** They want to get there, whatever the light. */
const HURRIED = ['hurry', 'chase']

/** m left of the middle where a car's side touches the double yellow line */
const YELLOW = C.HALF - 0.8
/** m/s with which the car is put back behind it, and a distance that is no matter; per second, its heading too */
const PUSH = 5
const SNAP = 0.3
const STRAIGHTEN = 6
/** s without touching the line until it is told again */
const YELLOW_AGAIN = 4

export const roadRules = {
  /** @param offRoad the car stands off the road in this step */
  rules(offRoad: boolean): void {
    if (this.demo) return
    const front = this.frontZ()
    for (const it of this.world.inters) {
      if (it.kingG && this.kingRelease(it, front, false)) it.kingG = false
      if (front >= it.zEnd && this.junction?.it !== it && this.settleRed(it)) {
        this.emit('toast', '险过！出路口时已经绿灯，不罚', 'good')
      }
      if (it.zStop > this.maxFront && it.zStop <= front) this.crossLine(it)
    }
    if (offRoad && !this.onWalk) this.leaveRoad()
  },

  /** The car passes a stop line for the first time. */
  crossLine(it: Intersection): void {
    const { signalState: signals } = this
    const colour = light(it, this.t)
    if (colour === 'g' && this.p.v > WAVE) {
      signals.greens++
      this.stat('green')
      this.count('greens')
      if (signals.greens > 1) this.style(`绿波 ×${signals.greens}`, WAVE_TIP)
      return
    }
    signals.greens = 0
    if (colour !== 'r') return
    if (it.dir === 'R') {
      this.noteTurnOnRed(it)
    } else if (Math.max(this.p.v, this.moveState.v) > RUNS) {
      // A crash on the line has stopped the car already.
      it.redIn = true
      this.emit('toast', '红灯！出路口前变绿就不算闯', 'info')
    }
  },

  /** Judges a red light at the exit, once. True when it has turned green in time; a right turn is free. */
  settleRed(it: Intersection): boolean {
    if (!it.redIn || it.redDone) return false
    it.redDone = true
    if (it.dir === 'R') {
      it.redIn = false
      return false
    }
    const isRed = light(it, this.t) === 'r'
    if (isRed) this.redFine(it)
    return !isRed
  },

  redFine(_it: Intersection): void {
    this.shift.today.fines += RED
    this.count('reds')
    this.breakStreak()
    this.emit('toast', `闯红灯！罚款 ¥${RED}`, 'bad')
    this.emit('flash')
    this.emit('sfx', 'fine')
    const { order } = this
    if (order?.stage !== 'trip') return
    if (HURRIED.includes(order.pax.tag.id)) {
      this.react('hurryRed', true)
      return
    }
    order.flags.red = true
    this.upset(order, LOSS.red)
    this.react('red', true)
  },

  upset(order: TaxiOrder, loss: number): void {
    order.comfort -= loss * order.pax.tag.mul
    order.calm = 0
  },

  /** The car has just left the road: onto the edge of a highway, over a kerb as long bodies do, or onto the pavement. */
  leaveRoad(): void {
    const riding = this.order?.stage === 'trip' ? this.order : null
    const edge = this.hwEdge()
    const isLane = edge === '应急车道'
    if (edge) {
      this.feelEdge(0.2)
      this.emit('toast', isLane ? '压到应急车道了，快回到车道里（应急车道留给救护车）' : '开到路肩上了', 'info')
      if (!riding) return
      riding.comfort -= LOSS.shoulder
      this.react(isLane ? 'hwShoulder' : 'swerve')
      return
    }
    const cut = this.walkWhy()
    const corner = cut && this.bodyTurnAt()
    if (corner) {
      this.feelEdge(0.2)
      if (!corner.walkCut) this.emit('toast', cut, 'info')
      corner.walkCut = true
      return
    }
    this.feelEdge(0.35)
    this.count('walks')
    if (this.turnIt) this.count('turnWalk')
    this.emit('toast', this.turnIt ? '开上人行道了！拐弯前先减到 30 以下' : '开上人行道了！', 'bad')
    this.breakStreak()
    if (!riding) return
    this.upset(riding, LOSS.walk)
    this.react('walk', true)
  },

  /** The double yellow line, right after the car has moved. */
  yellowTick(dt: number, input: DriveInput): void {
    const { p, world, order } = this
    const s = world.segAt(p.z)
    if (this.junction || !s?.ow || s.one || s.kind) return
    const body = this.playerBounds()
    const over = body ? -C.HALF - body.x0 : -YELLOW - p.x
    if (over <= 0) return
    if (this.demo || !this.real()) this.pushBack(dt, over, input)
    this.shakeAtLeast(0.12)
    const isNew = this.t - this.yelT > YELLOW_AGAIN
    this.yelT = this.t
    if (this.demo || !isNew || p.z < this.turnState.graceZ) return
    this.count('yellow')
    let loss = ''
    if (order?.stage === 'trip') {
      if (this.lawful(order)) loss = '，这单没有守法奖励了'
      order.flags.yellow = true
      this.react('yellow', true)
    }
    this.emit('toast', `压双黄线了！对面是对向车道${loss}`, 'bad')
  },

  /** The entertainment handling keeps the car in its own half, and lets a driver back out who wants to. */
  pushBack(dt: number, over: number, { steer }: DriveInput): void {
    const { p } = this
    p.x += !this.body && over < SNAP ? over : Math.min(over, PUSH * dt)
    const isLeaving = p.gear === 'R' || p.v < 0 || steer > 0 || p.xv > 0
    if (p.psi < 0 && !isLeaving) p.psi *= Math.exp(-STRAIGHTEN * dt)
  },

  /** The next light, from farther away for a fast car. */
  aheadLight(): AheadLight | null {
    const { p, world, t } = this
    const front = p.z + FRONT
    const it = world.nextInter(front - 0.5)
    const d = it ? it.zStop - front : Number.POSITIVE_INFINITY
    if (!it || d > Math.max(160, 7 * p.v)) return null
    return { d, s: light(it, t), left: lightLeft(it, t), king: Boolean(it.kingG), green: Boolean(it.allGreen) }
  },
} satisfies LawRoom
