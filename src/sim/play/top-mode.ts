// The top mode ("Velmora"): eight style points start it, a fault or its clock ends it.
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'

export const topMode = {
  /** A driving fault: the streak is lost, and half of the way to the top mode. */
  breakStreak(): void {
    if (this.streak >= 3) this.emit('toast', '连击中断', 'bad')
    this.streak = 0
    this.emit('streak', 0)
    this.endKing(true)
    this.kingPts = Math.floor(this.kingPts / 2)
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
} satisfies ThisType<Sim>
