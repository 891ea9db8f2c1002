// An order that goes upstairs: through the lobby, by lift or stairs to the flat, and out again. Nothing of it is saved.
import { clamp, wrapAngle } from '../../../core/math'
import { rng } from '../../../core/random'
import { deliveryConfig as C, type Handoff } from '../../constants'
import { distance, type Pose } from '../../district/geometry'
import { note } from '../../money/rating'
import { LEAST_CLIMB } from '../../orders/estimates'
import { orderOf } from '../../shift'
import { climbPerFloor } from '../../shop/gear'
import { address } from '../../world'
import { DeliveryInterior, deliveryInteriorReach } from '../interior'
import { DeliveryRide } from '../ride'
import type { BuildingVisit, ContextAction, NavStrip } from './records'
import type { RiderShift } from './shift'

/**
 * keypad draws until it holds this many different floors. For floor 1 its draws can only give 1 to
 * 6, so a seventh key would make that loop endless.
 */
const KEYS_ON_PAD = 6
/** s to the wrong floor and back */
const WRONG_RIDE = 2.4

/** What depends on how he goes up. */
const WAYS = {
  elevator: { up: '坐电梯上', down: '坐电梯下楼', place: '电梯口', find: '按电梯', back: '坐电梯下楼' },
  stairs: { up: '走楼梯上', down: '走楼梯下楼', place: '楼梯间', find: '爬楼梯', back: '下楼' },
}

/**
 * Tells how he goes up, not whether the house has a lift: a tower whose lift is out has elevator
 * true but lift 'stairs'.
 */
const byLift = ({ layout }: BuildingVisit) => layout.spec.lift === 'elevator'
/**
 * A hint, not something to press: allowed is false, and why tells him where to walk.
 */
const walkOn = (label: string, why: string): ContextAction => ({
  action: 'walk',
  icon: 'walk',
  allowed: false,
  label,
  why,
})

/** The same for a room at every visit. */
function keypad(floor: number, room: number): number[] {
  const random = rng(room * 7 + 1)
  // The right floor goes in first, so it is on the pad whatever is drawn.
  const floors = new Set([floor])
  // Draws reach about five floors either way, and the set drops repeats. For floor 3, a draw of
  // 0.9 gives 7, and 0.1 gives -1, which is raised to 1.
  while (floors.size < KEYS_ON_PAD) floors.add(Math.max(1, Math.round(floor + (random() - 0.5) * 10)))
  return [...floors].sort((a, b) => a - b)
}

/**
 * Speed and walking velocity are cleared along with the move, or he would drift on from the new
 * spot with his old motion. Used for the walker indoors and for the ride in the street.
 */
function stand(walker: DeliveryRide, { x, z, yaw }: Pose): void {
  Object.assign(walker, { mode: 'walking', x, z, yaw, v: 0, walkBasis: yaw })
  walker.walkVelocity.x = walker.walkVelocity.z = 0
}

/**
 * The way in until the order is done, then the way back: from the corridor to the exit, from the
 * lobby to the porch.
 */
export function insideGoal({ done, layout, zone }: BuildingVisit): Pose {
  if (!done) return layout.goal(zone)
  return zone === 'lobby' ? layout.porch : layout.exit
}

/**
 * These methods share one visit in this.inside: enter creates it, arriveFloor and arriveLobby
 * switch its zone, and leaveInside drops it.
 */
export const building = {
  // While a fade to dark is under way a second change is dropped, not queued. Called halfway
  // through a fade in, it starts at half of C.fadeOut. With reduced motion the change runs at
  // once, without any fade.
  fadeTo(change: () => void): void {
    if (this.fade?.phase === 'out') return
    this.release()
    if (this.stage.reducedMotion()) change()
    // From the present darkness: no flash between two fades.
    else this.fade = { phase: 'out', t: this.fadeLevel() * C.fadeOut, change }
    this.paint()
  },

  fadeStep(dt: number): void {
    const { fade } = this
    if (!fade) return
    fade.t += dt
    if (fade.t < (fade.phase === 'out' ? C.fadeOut : C.fadeIn)) return
    // The next phase is set before the change runs, at full darkness. A change that calls fadeTo
    // itself would otherwise be turned away by the 'out' phase.
    this.fade = fade.phase === 'out' ? { phase: 'in', t: 0 } : null
    fade.change?.()
    this.paint()
  },

  // 0 is clear and 1 is dark: a quarter of the way through the fade in gives 0.75.
  fadeLevel(): number {
    const { fade } = this
    return fade ? clamp(fade.phase === 'out' ? fade.t / C.fadeOut : 1 - fade.t / C.fadeIn, 0, 1) : 0
  },

  // The bag is set even when no visit begins, which is the case for an unknown order or when he is
  // inside already.
  enter(id: string): void {
    const order = orderOf(this.data, id)
    this.stage.picture.holdBag(!!order)
    if (!order || this.inside) return
    const { floor = 1, room = 101, lift = 'stairs' } = order
    const { building, name, kind, door } = address(order.addressId)!
    // A tower counts as having a lift even if this order must use the stairs; that difference
    // picks the "out of service" message below.
    const elevator = lift === 'elevator' || kind === 'tower'
    const layout = new DeliveryInterior({ building, name, floor, room, lift, elevator })
    const walker = new DeliveryRide(layout)
    stand(walker, layout.start)
    this.release()
    // Whoever opens the game again stands there, and would see nothing but the wall.
    stand(this.ride, { ...door, yaw: wrapAngle(door.yaw + Math.PI) })
    this.phone.browse = false
    this.family.noti = null
    this.inside = { id, layout, walker, zone: 'lobby', done: false }
    this.stage.picture.enter(this.inside)
    if (lift === 'elevator') this.flash(`坐电梯上 ${floor} 层`)
    else if (elevator) this.flash(`电梯检修，只能走楼梯上 ${floor} 层`, 'warn')
    else this.flash(`没电梯，走楼梯上 ${floor} 层`)
    this.sound('door')
  },

  // The order of the checks matters. The exit comes first, so he can leave with or without
  // delivering; then a finished visit, then an order that is gone, and only then lift, stairs and
  // doors.
  insideContext(visit: BuildingVisit): ContextAction {
    const { id, done, layout, walker, zone } = visit
    const { floor, room, lift } = layout.spec
    const way = WAYS[lift]
    const spot = layout.spotAt(walker.x, walker.z)
    const out = '走到大堂门口就能出楼'
    if (spot?.kind === 'exit') return { action: 'leave', label: way.down, icon: 'walk', allowed: true }
    if (done)
      return zone === 'lobby'
        ? walkOn('从大门出去', out)
        : walkOn(`回${way.place}`, `送完了，走回${way.place}${way.back}`)
    if (!orderOf(this.data, id)) return walkOn('出楼', out)
    switch (spot?.kind) {
      case 'elevator': {
        const allowed = byLift(visit)
        const label = allowed ? '按电梯' : '电梯检修中'
        return { action: 'lift-call', label, icon: 'door', allowed, why: '电梯检修中，去楼梯间爬楼梯' }
      }
      case 'stairs':
        return { action: 'stairs', label: `爬楼梯 ${floor} 层`, icon: 'walk', allowed: true }
      // A wrong door can be seen but not knocked at: with an order for 302, the door of 301 shows
      // its own number and is refused. Only the right one offers to leave the meal there as well.
      case 'door': {
        const { door } = spot
        const knock = { action: 'knock', icon: 'door', ids: [id], door } as const
        return door.room === room
          ? { ...knock, label: '敲门', allowed: true, alt: { action: 'drop-door', label: '放门口' } }
          : { ...knock, label: `${door.room} · 不是这家`, allowed: false, why: `不是这家，要送 ${room} 室` }
      }
    }
    return zone === 'lobby'
      ? walkOn(`去${way.place}`, `走到${way.place}${way.find}`)
      : walkOn(`找 ${room} 室`, `沿走廊找 ${room} 室，走到门口敲门`)
  },

  insideNav(visit: BuildingVisit): NavStrip | null {
    const { floor, room, lift } = visit.layout.spec
    const way = WAYS[lift]
    const inLobby = visit.zone === 'lobby'
    const away = distance(visit.walker, insideGoal(visit))
    // Only for display. Whether he has arrived is judged by the unrounded distance: 1.4 shows as 1
    // but is compared as 1.4.
    const metres = Math.round(away)
    const strip = { kind: 'arrive', road: '', side: '', eta: 0, toNext: metres, remaining: metres, arrived: false }
    if (visit.done) {
      return inLobby
        ? { ...strip, text: '从大门出去', place: '楼门口', sub: '出门后走回车旁，点「上车」' }
        : { ...strip, text: way.down, place: '一楼大堂', sub: `送到了，回${way.place}下楼` }
    }
    const order = orderOf(this.data, visit.id)
    // The order can be gone while he is still inside and not done; then there is no strip.
    if (!order) return null
    const wish = note(order) && `备注：${note(order)![1]}`
    if (inLobby) return { ...strip, text: `${way.up} ${floor} 层`, place: `${room} 室`, sub: wish ?? `送到 ${room} 室` }
    const hint = wish ?? '敲门当面交，或放门口'
    return {
      ...strip,
      text: `找 ${room} 室`,
      place: `${room} 室门口`,
      arrived: away <= deliveryInteriorReach,
      hint,
      sub: hint,
    }
  },

  // While this.lift is set, inputAllowed is false, so held keys are released first.
  openLift(note = ''): void {
    if (!this.inside) return
    const { name, floor, room } = this.inside.layout.spec
    this.release()
    this.mainPage()
    this.lift = { building: name, room, floors: keypad(floor, room), note }
  },

  /** @param key a floor, or "cancel" */
  pickFloor(key: string): void {
    const { inside, lift } = this
    // Every key closes the pad, a wrong one too. "cancel" becomes NaN, which is not among the
    // floors, so nothing further happens.
    this.lift = null
    if (!inside || !lift?.floors.includes(Number(key))) return
    this.sound('lift-button')
    if (Number(key) === inside.layout.spec.floor) {
      this.handle({ action: 'ride-lift', icon: 'door', label: `电梯上 ${key} 层` }, C.liftSeconds)
    } else {
      const note = `到了 ${key} 层，门牌不对，再按一次`
      this.handle({ action: 'lift', icon: 'door', label: '电梯下楼中', note }, WRONG_RIDE)
    }
  },

  // Needs a visit. At 2 s a floor, six floors take 12 s, or LEAST_CLIMB if that is longer.
  climb(): void {
    const { floor } = this.inside!.layout.spec
    const seconds = Math.max(LEAST_CLIMB, floor * climbPerFloor(this.profile))
    this.handle({ action: 'climb', icon: 'walk', label: `爬楼梯上 ${floor} 层` }, seconds)
  },

  goDown(label: string): void {
    const visit = this.inside!
    // Down the stairs takes half the time of going up, with the same minimum: at 2 s a floor, six
    // floors take 6 s. The lift takes its fixed time from any floor.
    const stairs = Math.max(LEAST_CLIMB, (visit.layout.spec.floor * climbPerFloor(this.profile)) / 2)
    this.handle({ action: 'down', icon: 'walk', label }, byLift(visit) ? C.liftSeconds : stairs)
  },

  // Needs a visit and an action that carries its door. He stays where he is and only turns to face
  // it; the handoff decides the sound, the label and how long it takes.
  atTheFlat({ door, ids }: ContextAction, handoff: Handoff): void {
    const { walker } = this.inside!
    const knocks = handoff === 'knock'
    stand(walker, { x: walker.x, z: walker.z, yaw: door!.yaw })
    if (knocks) this.sound('knock')
    const label = knocks ? '等顾客开门' : '放门口拍照'
    this.handle({ action: 'deliver', icon: 'door', ids, handoff, label }, knocks ? C.knockSeconds : C.dropSeconds)
  },

  arriveFloor(visit: BuildingVisit): void {
    const { floor, room } = visit.layout.spec
    const wish = note(orderOf(this.data, visit.id))
    stand(visit.walker, visit.layout.landing)
    visit.zone = 'corridor'
    this.stage.picture.cut()
    if (wish) this.flash(`顾客备注：${wish[1]}`, 'ok', 6)
    else this.flash(`到 ${floor} 层了，找 ${room} 室`)
  },

  arriveLobby(visit: BuildingVisit): void {
    // Not insideGoal: for a finished visit that would be the porch.
    const { x, z } = visit.layout.goal('lobby')
    stand(visit.walker, { x, z: z - 0.5, yaw: Math.PI })
    visit.zone = 'lobby'
    this.stage.picture.cut()
    if (byLift(visit)) this.sound('lift-arrive')
    if (visit.done) this.flash('到一楼了，从大门出去')
    else this.flash(`这单还没送，再上 ${visit.layout.spec.floor} 层`, 'warn')
  },

  // The change may run only after the fade, when this visit may have ended or another begun, so it
  // is compared with the present one first.
  exitBuilding(): void {
    const visit = this.inside
    this.fadeTo(() => {
      if (!visit || visit !== this.inside) return
      this.leaveInside()
      this.flash(visit.done ? '回车旁上车接着送' : '回车旁点「上车」')
    })
  },

  leaveInside(): void {
    if (!this.inside) return
    // Lift pad and handling go with the visit, since either would keep inputAllowed false out in
    // the street.
    this.inside = this.lift = this.handling = null
    this.release()
    this.stage.picture.leave()
    // Or all that waited behind the parked bike would sound their horns at once.
    for (const car of this.traffic.agents) car.honked ||= car.blocked
  },
} satisfies ThisType<RiderShift>
