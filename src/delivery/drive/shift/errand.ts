// The rider gets off, runs to a door that the bike can't reach, hands over, and runs back: all by himself.
import { clamp } from '../../../core/math'
import { deliveryConfig as C } from '../../constants'
import { distance } from '../../district/geometry'
import { orderOf } from '../../shift'
import { runPace } from '../../shop/gear'
import { address } from '../../world'
import type { RideIntent } from '../ride-input'
import { STANDING } from './frame'
import type { ContextAction, ErrandWalk } from './records'
import type { RiderShift } from './shift'
import { nextDoor } from './targeting'

const AT_SHOP: Readonly<Record<string, string>> = { pickup: '取餐中', water: '买水中' }
const AT_DOOR: Readonly<Record<string, string>> = { door: '放门口拍照', locker: '放进外卖柜', desk: '交给前台' }
/** m: that count as coming nearer, and over which he slows down */
const NEARER = 0.2
const SLOWING = 1.2
/** The bar is never full before he is back. */
const MOST_SHOWN = 0.95

const newLeg = (phase: ErrandWalk['phase']) => ({ phase, t: 0, best: Number.POSITIVE_INFINITY, bestAt: 0 })

export const errand = {
  errandStart(ctx: ContextAction): void {
    const { ride } = this
    const { action, icon, ids = [] } = ctx
    const order = orderOf(this.data, ids[0] ?? '')
    if (!order) return
    const door = AT_SHOP[action] ? nextDoor(order) : address(order.addressId)!.door
    const isRiding = ride.mode === 'riding'
    // With no room to get off, it is done from the saddle.
    if (isRiding && !ride.dismount()) {
      if (action === 'enter') this.fadeTo(() => this.enter(order.id))
      else this.handle({ action, icon, ids, label: AT_SHOP[action] ?? '送达中' }, C.handleSeconds)
      return
    }
    this.release()
    this.stage.picture.placeBag(null)
    if (!AT_SHOP[action]) this.stage.picture.holdBag(true)
    const pace = runPace(this.profile)
    const way = distance(ride, door) / (C.runSpeed * pace)
    const span = { out: way, hand: action === 'enter' ? 0 : C.errandHand, back: isRiding ? way : 0 }
    this.errand = { ctx, door, back: isRiding ? { x: ride.x, z: ride.z } : null, pace, span, ...newLeg('out') }
  },

  errandIntent(dt: number): RideIntent {
    const { ride } = this
    const errand = this.errand!
    if (errand.phase === 'hand') return STANDING
    const goal = errand.phase === 'out' ? errand.door : errand.back!
    const left = distance(ride, goal)
    errand.t += dt
    if (left < errand.best - NEARER) Object.assign(errand, { best: left, bestAt: errand.t })
    if (left > C.errandNear && errand.t - errand.bestAt <= C.errandStuck) {
      const basis = Math.atan2(goal.x - ride.x, goal.z - ride.z)
      return { y: clamp(left / SLOWING, 0.3, 1), sprint: true, pace: errand.pace, basis }
    }
    // Nothing in his way may stall him.
    if (left > C.errandNear) Object.assign(ride, { x: goal.x, z: goal.z })
    this.errandArrive(errand)
    return STANDING
  },

  errandArrive(errand: ErrandWalk): void {
    const { ride } = this
    const { action, icon, ids = [] } = errand.ctx
    ride.v = ride.walkVelocity.x = ride.walkVelocity.z = 0
    if (errand.phase === 'back') {
      this.errand = null
      ride.mount(true)
      this.stage.picture.holdBag(false)
    } else if (action === 'enter') {
      // Until it is dark: his phone would ask him to go in, once more.
      this.fadeTo(() => {
        this.errand = null
        this.enter(ids[0])
      })
    } else {
      ride.yaw = errand.door.yaw
      Object.assign(errand, newLeg('hand'))
      this.handle({ action, icon, ids, label: this.errandLabel(errand) }, C.errandHand)
    }
  },

  /** Who came on foot stays at the door. */
  errandHanded(): void {
    if (this.errand?.back) Object.assign(this.errand, newLeg('back'))
    else this.errand = null
  },

  errandLabel({ phase, ctx: { action, ids = [] } }: ErrandWalk): string {
    if (phase === 'back') return '走回车旁'
    if (phase === 'out') return AT_SHOP[action] ? '走到店门口' : '走到楼门口'
    return AT_SHOP[action] ?? AT_DOOR[orderOf(this.data, ids[0] ?? '')?.kind ?? ''] ?? '送达中'
  },

  /** Of the errand or the action on the spot, 0 to 1; null when he is at neither. */
  progress(): number | null {
    const { errand, handling } = this
    if (!errand) return handling && Math.min(1, handling.t / handling.dur)
    const { out, hand, back } = errand.span
    const before = { out: 0, hand: out, back: out + hand }[errand.phase]
    const done = before + Math.min(handling?.t ?? errand.t, errand.span[errand.phase])
    return Math.min(MOST_SHOWN, done / (out + hand + back || 1))
  },
} satisfies ThisType<RiderShift>
