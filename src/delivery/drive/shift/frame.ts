// One display frame of a shift.
import { distance } from '../../district/geometry'
import { refill } from '../../orders/offer-pool'
import { snapshot } from '../../run'
import { orderOf } from '../../shift'
import type { RideIntent } from '../ride-input'
import type { RiderShift } from './shift'
import type { PictureStats } from './stage'

/** s between two looks at the offers, and at what the screen shows */
const EVERY = { pool: 0.5, paint: 0.1 }
/** A car that the rider holds up for these seconds sounds its horn, once, if it is within these metres. */
const HONK = { after: 3, within: 25 }

export const STANDING: RideIntent = { brake: true }

/** Keys, by what they do. */
export const KEYS = {
  up: ['ArrowUp', 'KeyW'],
  down: ['ArrowDown', 'KeyS'],
  left: ['ArrowLeft', 'KeyA'],
  right: ['ArrowRight', 'KeyD'],
  brake: ['Space'],
  run: ['KeyR'],
}

type Step = (shift: RiderShift, dt: number) => unknown

const onStreet =
  (step: Step): Step =>
  (shift, dt) =>
    shift.inside || step(shift, dt)

const atWork =
  (step: Step): Step =>
  (shift, dt) =>
    shift.run && step(shift, dt)

/** While time passes, in this order. */
const STEPS: readonly Step[] = [
  (shift, dt) => shift.move(dt),
  shift => shift.toastTick(),
  // Before the rules, which ask for the lights as they are now.
  (shift, dt) => shift.streetStep(dt),
  shift => shift.checkBattery(),
  onStreet(shift => shift.checkBumps()),
  onStreet((shift, dt) => shift.checkRules(dt)),
  onStreet(shift => shift.honks()),
  onStreet(atWork((shift, dt) => shift.steadyTick(dt))),
  onStreet(atWork(shift => shift.jaywalkTick())),
  shift => shift.verdictTick(),
  (shift, dt) => shift.handlingTick(dt),
  (shift, dt) => shift.poolTick(dt),
  // It moves the shift's clock, which all that follow read.
  atWork(shift => snapshot(shift.data, shift.ride, shift.time)),
  atWork(shift => shift.checkPeriod()),
  atWork(shift => shift.surgeTick()),
  atWork((shift, dt) => shift.custTick(dt)),
  atWork((shift, dt) => shift.famTick(dt)),
  onStreet(atWork(shift => shift.checkGate())),
]

export const frame = {
  frame(dt: number): void {
    if (this.disposed) return
    const { inside, ride, since, stage } = this
    if (inside && !inside.done && !this.fade && !orderOf(this.data, inside.id)) this.leaveInside()

    const running = this.running()
    // A step may open a transaction. Its commit would undo whatever the later ones change in the save.
    for (let i = 0; i < STEPS.length && this.running(); i++) STEPS[i](this, dt)
    if (this.disposed) return

    // Also under a save or the receipt: no screen stays black.
    if (!this.paused) this.fadeStep(dt)
    this.navState = this.guide?.update(ride, running ? dt : 0) ?? null
    stage.motor(ride.v, running && !this.inside && ride.mode === 'riding' && this.data.career.sound)
    stage.picture.draw(dt, running)
    since.paint += dt
    if (since.paint < EVERY.paint) return
    since.paint = 0
    this.paint()
  },

  /** What the last picture cost, for the console. */
  stats(): PictureStats {
    return this.stage.picture.stats()
  },

  intent(dt: number): RideIntent {
    if (this.errand) return this.errandIntent(dt)
    if (this.handling || this.lift) return STANDING
    const { input, keys } = this
    const heading = this.stage.picture.heading()
    const basis = this.inside ? heading : (input.basis ?? heading)
    if (keys.size === 0) return { ...input, basis }
    const held = (key: keyof typeof KEYS) => Number(KEYS[key].some(code => keys.has(code)))
    const sprint = input.sprint || !!held('run')
    if (keys.size === held('run')) return { ...input, basis, sprint }
    const brake = input.brake || !!held('brake')
    return {
      source: 'keys',
      x: held('right') - held('left'),
      y: held('up') - held('down'),
      brake,
      sprint,
      basis: heading,
    }
  },

  move(dt: number): void {
    const intent = this.intent(dt)
    const { inside } = this
    ;(inside?.walker ?? this.ride).step(dt, intent)
    if (inside) inside.zone = inside.layout.zoneAt(inside.walker.x, inside.walker.z) ?? inside.zone
    this.time += dt
  },

  streetStep(dt: number): void {
    const { ride, traffic, walkers } = this
    const blockers = this.blockers[ride.mode]
    traffic.step(dt, blockers, walkers.onRoad())
    walkers.step(dt, blockers, traffic, ride.x, ride.z)
  },

  honks(): void {
    for (const car of this.traffic.agents) {
      if (car.stopped === 0) car.honked = false
      if (car.honked || !car.blocked || car.stopped < HONK.after || distance(car, this.ride) > HONK.within) continue
      car.honked = true
      this.sound('xhorn')
    }
  },

  handlingTick(dt: number): void {
    const { handling, inside } = this
    if (handling) {
      handling.t += dt
      if (handling.t >= handling.dur) this.finishHandling(handling)
    } else if (inside?.layout.outside(inside.walker.x, inside.walker.z)) this.exitBuilding()
  },

  poolTick(dt: number): void {
    this.since.pool += dt
    if (this.since.pool < EVERY.pool) return
    this.since.pool = 0
    refill(this.data, this.pool, this.time, this.ride)
    this.bannerTick()
  },
} satisfies ThisType<RiderShift>
