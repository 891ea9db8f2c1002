// The top mode ("Velmora"): eight style points start it, a fault or its clock ends it.
import type { Intersection } from '../../world/junction'
import { KING_NEED } from '../account'
import { KING_SPD_ON } from '../car/handling'
import { toEdge } from '../traffic/cross-street/lanes'
import type { PlayRoom } from './state'

/** yuan at once, and for each second */
const KING_BONUS = 88
const KING_FLOW = 3
/** m ahead within which the next light turns green */
const GREEN_WAVE = 150

export const topMode = {
  /** A point towards it. */
  addKingPoint(): void {
    if (++this.playState.kingPts >= KING_NEED) this.startKing()
  },

  startKing(): void {
    const time = this.kingDur()
    this.playState.kingPts = 0
    this.king = { t: time, t0: time, earn: KING_BONUS, acc: 0 }
    this.count('kings')
    this.addBonus('king', KING_BONUS)
    this.emit('king', true)
    this.emit('kingBurst', KING_BONUS)
    const faster = Math.round(KING_SPD_ON * 100)
    const gifts = `极速 +${faster}%、前车让道、路口绿灯、技术打赏加成`
    this.emit('toast', `Velmora！王者红包 +¥${KING_BONUS}，${gifts}`, 'good')
    if (this.order?.stage === 'trip') this.sayLine('king')
  },

  kingTick(dt: number): void {
    const { king } = this
    if (!king) return
    king.t -= dt
    if (king.t <= 0) {
      this.endKing(false)
      return
    }
    king.acc += dt
    if (king.acc >= 1) {
      king.acc--
      king.earn += KING_FLOW
      this.addBonus('king', KING_FLOW)
      this.emit('trickle')
    }
    this.greenWave()
  },

  /** Turns the next light green. Cars of the cross street wait at its edge, and those that are past it drive on. */
  greenWave(): void {
    const front = this.frontZ()
    const it = this.world.nextInter(front - 0.5)
    if (!it || it.kingG || it.zStop - front >= GREEN_WAVE) return
    it.kingG = true
    for (const car of it.cross) if (toEdge(it, car) > 0) car.hold = true
  },

  /** A driving fault: the streak is lost, and half of the way to the top mode. */
  breakStreak(): void {
    const { playState: play } = this
    if (play.streak >= 3) this.emit('toast', '连击中断', 'bad')
    play.streak = 0
    this.emit('streak', 0)
    this.endKing(true)
    play.kingPts = Math.floor(play.kingPts / 2)
  },

  /** @param lost a fault ended it */
  endKing(lost: boolean): void {
    if (!this.king) return
    const { earn } = this.king
    this.king = null
    const front = this.frontZ()
    for (const it of this.world.inters) if (it.kingG && this.kingRelease(it, front, true)) it.kingG = false
    this.emit('king', false)
    if (lost) this.emit('toast', `掉出王者模式，这一波进账 ¥${earn}`, 'bad')
    else this.emit('toast', `王者模式结束，这一波进账 ¥${earn}，再攒一波！`, 'info')
  },

  /**
   * Whether a light that the top mode holds green may go its own way again, for a car whose front is at `front`: never
   * while the car could not stop for it any more.
   */
  kingRelease(it: Intersection, front: number, ending: boolean): boolean {
    const { v } = this.p
    if (front > it.zEnd + 2) return true
    if (this.king || front >= it.zStop) return false
    return v < 1 || (ending && it.zStop - front >= (v * v) / 7 + 1.2 * v + 6)
  },
} satisfies PlayRoom
