// The lever between D and R: it waits until the car stands.
import { FRONT } from '../contact/boxes'
import type { DriveInput, Gear } from '../state'
import type { CarRoom } from './state'

/** m/s; slower than this the lever shifts at once, and a wished gear engages below the second. */
const GEAR_V = 0.8
const STANDING = 0.3
/** s on the brake at a standstill before the reverse gear is explained */
const HINT_AFTER = 1.8
/** m to a stop line: nearer, the driver waits at a light */
const HINT_CLEAR = 40

export const gearbox = {
  setGear(gear: Gear): void {
    const { p, moveState: move } = this
    if (this.demo || (gear !== 'D' && gear !== 'R')) return
    if (gear !== p.gear) this.cancelCruise()
    if (this.body && this.isDriveLocked()) {
      const hint = this.gearLockHint()
      if (hint) this.emit('toast', hint, 'info')
    } else if (gear === p.gear) {
      move.gearWant = null
    } else if (move.gearLock && !this.body) {
      this.emit('toast', '乘客上下车呢，等一下再换挡', 'info')
    } else if (Math.abs(p.v) < GEAR_V) {
      this.shiftTo(gear)
    } else if (move.gearWant !== gear) {
      move.gearWant = gear
      const text = gear === 'R' ? '先踩刹车停下来，停稳就挂上 R' : '先停下来，停稳就挂回 D'
      this.emit('toast', text, 'info')
    }
  },

  shiftTo(gear: Gear): void {
    const { p, moveState: move } = this
    p.gear = gear
    p.thr = 0
    if (gear === 'R' ? p.v > 0 : p.v < 0) p.v = 0
    move.gearWant = null
    move.knowsReverse = true
    this.emit('sfx', 'tick')
  },

  /** The lever stays where it is: the wish for another gear is over. */
  forgetGear(): void {
    this.moveState.gearWant = null
  },

  /** @param lock the car may not drive now */
  gearBox(input: DriveInput, lock: boolean, dt: number): void {
    const { p, moveState: move } = this
    move.gearLock = lock
    if (this.demo || lock) {
      move.gearWant = null
      if (!this.body && p.gear === 'R' && Math.abs(p.v) < STANDING) p.gear = 'D'
      return
    }
    if (move.gearWant && input.gas) move.gearWant = null
    if (move.gearWant && Math.abs(p.v) < STANDING) this.shiftTo(move.gearWant)
    this.explainReverse(input, dt)
  },

  /** Whoever stands on the brake for long, with no light to wait for, may be looking for the way back. */
  explainReverse(input: DriveInput, dt: number): void {
    const { p, moveState: move } = this
    const wondering = !move.knowsReverse && p.gear === 'D' && input.brake && Math.abs(p.v) < STANDING
    move.brakeHeldFor = wondering ? move.brakeHeldFor + dt : 0
    if (move.brakeHeldFor <= HINT_AFTER) return
    const front = p.z + FRONT
    const light = this.world.nextInter(front)
    if (light && light.zStop - front <= HINT_CLEAR) return
    move.knowsReverse = true
    this.emit('toast', '要倒车：点一下刹车旁边的 R 挡，再踩油门', 'info')
  },
} satisfies CarRoom
