// What a truck's drive is on any road. The taxi's order stays, as far as highways, turns and the law read it; its stages
// are the run's phases.
import { cities, cityName } from '../../atlas/cities'
import type { Career, FreightShift, TodayCounter } from '../../career/record'
import { compose, type Operations } from '../../core/compose'
import { cursorDraw, type Random } from '../../core/random'
import { addMeterCost } from '../../energy/meter-cost'
import type { VerdictFacts } from '../../sim/accident/evidence'
import type { CrashKind } from '../../sim/contact/crash'
import type { Hittable } from '../../sim/contact/targets'
import type { Emit, Tone } from '../../sim/events'
import { OFFENCES } from '../../sim/law/speed-limits'
import { CLOCK_RATE } from '../../sim/moment'
import { Sim, type SimOptions } from '../../sim/sim'
import type { DriveInput, Gear } from '../../sim/state'
import { withoutTaxi } from '../../sim/without-taxi'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { World } from '../../world/world'
import { isShift } from '../career'
import { inspect } from '../inspect/save'
import { legOf } from '../king/legs'
import { type FreightRun, ROAD_COUNTERS } from '../record'
import { fatigueAdd, fatigueOf, isLoaded, isOperating, isTired, isUnderWay, loadShare, titleStats } from '../run'
import { fatigue } from '../terms'
import { vehicleSpec } from '../trucks'
import { bay } from './bay'
import { care, newKerb } from './care'
import { newRest, resting } from './rest'

export interface TruckOptions {
  shift: FreightShift
  career: Career
  emit?: Emit
  chance: Random
}

/** cars around the truck, and m of the road at which the first ones are put */
const TRAFFIC = { cars: 12, from: 50, to: 570, oncomingTo: 670 }

/** Throws what the player should know. */
export function drivenRun({ shift, career }: TruckOptions): FreightRun {
  const { ok, reason } = inspect({ shift, career })
  if (!ok || !isShift(shift)) throw new Error(reason ?? '货单无法恢复')
  return shift.freight
}

/** The drive speaks to a taxi driver: of fares that the weather raises, and of a bonus that old rules don't have. */
function reworded(text: string, { rules }: FreightRun): string {
  if (/新单车费|打车的人多/.test(text)) {
    return text.includes('雪') ? '开始下雪，雨刮可清雪，载货请减速慢行' : '天气转雨，开启雨刮，载货请提前制动'
  }
  return rules.version === 1 ? text.replace(/这单没有守法奖励了?/, '请遵守交通规则') : text
}

function simOptions({ shift, career, emit, chance }: TruckOptions, world: World): SimOptions {
  const run = shift.freight
  const { vehicle, rules } = run
  shift.clock = shift.start + run.elapsedSeconds * CLOCK_RATE
  return {
    ...{ shift, career, chance, world },
    car: vehicle,
    body: vehicle.body,
    bodyJunction: true,
    charm: rules.version !== 1 ? run.repairPerk : 'none',
    physics: {
      topKph: vehicleSpec(vehicle).topKph,
      load: sim => (isLoaded((sim as TruckSim).run) ? loadShare(run) : 0),
      loadAccelerationReduction: rules.loadAccelerationReduction,
      loadBrakeReduction: rules.loadBrakeReduction,
    },
    emit: (type, ...values) =>
      type === 'toast'
        ? emit?.('toast', reworded(values[0] as string, run), values[1] as Tone)
        : emit?.(type, ...values),
  }
}

export abstract class TruckSim extends Sim {
  declare shift: FreightShift
  declare order: TaxiOrder
  readonly freight = true
  /** s for which the truck has stood */
  stood = 0
  /** the load's locks have sounded, and when (s) its sliding may again */
  cargoNoise = { locked: false, next: 0 }
  rest = newRest()
  kerb = newKerb()

  /** @param order the one that was saved */
  constructor(options: TruckOptions, world: World, order?: TaxiOrder | null) {
    super(simOptions(options, world))
    const { run } = this
    this.random = () => cursorDraw(this.run.stream)
    this.haltOrders(true)
    this.t = run.elapsedSeconds
    this.over = run.phase === 'completed'
    if (run.freshKm) run.freshKm = Math.min(run.freshKm, fatigue.rest.freshKm)
    this.verdictRestore(run.verdict)
    this.order = { ...(order ?? this.newOrder()), R: () => cursorDraw(this.run.routeStream) }
  }

  /** Read it anew each time: a confirmed save replaces the shift. */
  get run(): FreightRun {
    return this.shift.freight
  }

  /** Road position of the bay or the city that the truck has to reach; infinite while it is not on the road that is laid. */
  abstract targetZ(): number

  /** The name of the next service area; null where none comes. */
  abstract areaAhead(): string | null
  /** Shows that place. */
  abstract serviceMarker(): void
  /** Sets out on the run's current leg. */
  abstract planLeg(isFirst: boolean): void
  /** Where the drive goes on after the game was closed. */
  abstract checkpoint(): FreightRun['checkpoint']

  newOrder(): TaxiOrder {
    const { run, p, shift } = this
    const [from, dest] = [run.offer.origin, run.offer.destination].map(city => cities[city].warehouse)
    const order = {
      ...{ rs: run.route.seed, stage: isLoaded(run) ? 'trip' : 'pickup', z: 0, destZ: 0, km: legOf(run).km },
      ...{ pen: 0, flags: { ...run.lawFlags }, comfort: 100, calm: 0, startZ: p.z, startClock: shift.clock },
      pax: { tag: { id: 'freight', mul: 1 }, from, dest },
    }
    // Nothing that reads more of it runs without the taxi trade.
    return order as unknown as TaxiOrder
  }

  /** The last things to do when the truck stands where the drive begins. */
  setOut(withTraffic: boolean): void {
    const { z } = this.p
    this.setOutHere()
    if (!withTraffic) return
    for (let i = 0; i < TRAFFIC.cars; i++) this.spawnCar(z + TRAFFIC.from, z + TRAFFIC.to)
    this.oncFill(z + TRAFFIC.from, z + TRAFFIC.oncomingTo)
  }

  override step(dt: number, driver: DriveInput): void {
    if (this.over || !(dt > 0 && Number.isFinite(dt))) return
    if (this.rest.napping && !this.restVenue()) this.rest.napping = false
    if (this.energyActive()) {
      super.step(dt, driver)
      return
    }
    const { phase } = this.run
    this.beginJunction()
    super.step(dt, driver)
    this.finishJunction()
    this.curbFeedback(dt)

    const { run, shift } = this
    const km = (this.moveState.distance * this.distanceScale) / 1000
    run.km += km
    shift.today.km = run.km
    const wasRested = !fatigueOf(run)
    if (fatigueAdd(run, km)) this.emit('toast', `有点困了，疲劳交付拿不到守法奖励。${this.fatigueHint()}`, 'bad')
    this.restTick(dt, wasRested)
    this.titleDriving(dt, km, phase)
    this.noteLaw()
    // These two may have the game saved: the books are in order by now.
    if (!this.energyOn()) addMeterCost(shift.today, km * this.car.energy * this.speedDrain)
    else if (km > 0) this.energyTick(km, this.speedDrain)
    this.finishEscape()
  }

  noteLaw(): void {
    const { run, order } = this
    for (const offence of OFFENCES) {
      if (order.flags[offence]) titleStats(run).lawBroken = true
      if (run.rules.version !== 1) run.lawFlags[offence] = !!order.flags[offence]
    }
  }

  /** Loading is over: what was done wrong before costs no bonus. */
  planRoute(): void {
    this.noteLaw()
    Object.assign(this.order, { stage: 'trip', flags: {} })
    this.beginLeg(true)
  }

  beginLeg(isFirst: boolean): void {
    Object.assign(this.order, { km: legOf(this.run).km, startZ: this.p.z, startClock: this.shift.clock })
    this.planLeg(isFirst)
  }

  /** A city on the way of a king run is passed. */
  advanceKingLeg(): void {
    const { run } = this
    const progress = run.kingProgress!
    progress.completed[progress.legIndex++] = true
    const hasRested = run.route.version !== 3 && fatigueOf(run) > 0
    if (hasRested) run.fatigue = 0
    this.beginLeg(false)
    const { origin, destination } = legOf(run)
    const rested = hasRested ? '；在过境站歇了歇，精神恢复' : ''
    this.emit('toast', `已过境 ${cityName(origin)}，下一段前往 ${cityName(destination)}${rested}`, 'info')
    this.emit('freight-checkpoint')
  }

  announceArrival(onwards: string): void {
    this.run.arrivalAnnounced = true
    this.emit('toast', `欢迎来到${cityName(this.run.offer.destination)}，${onwards}`, 'good')
    this.emit('freight-checkpoint')
  }

  /** Writes where the drive stands into the live save. Between two steps only. */
  snapshot(): void {
    const { run } = this
    run.elapsedSeconds = this.t
    run.verdict = this.verdictSnapshot()
    this.noteLaw()
    run.checkpoint = this.checkpoint()
  }

  freightStatus() {
    const { run } = this
    const { phase, operationSeconds, health, offer } = run
    return {
      phase,
      operationSeconds,
      health,
      swaying: this.cargoSwayWarning(),
      fatigue: fatigueOf(run),
      cargo: offer.name ?? '',
    }
  }

  /** The traffic comes when the truck has its place. */
  override fillRoad(): void {}

  override density(): number {
    return TRAFFIC.cars
  }

  override setMarker(): void {
    this.serviceMarker()
  }

  override count(counter: TodayCounter): void {
    const own = ROAD_COUNTERS.find(name => name === counter)
    if (own) titleStats(this.run)[own]++
  }

  override sigTip(): void {
    this.count('noSig')
    if (this.markTold('toldSignal')) this.emit('toast', '变道、转弯前请提前打灯', 'info')
  }

  override lawful(order: Pick<TaxiOrder, 'flags'>): boolean {
    return this.run.rules.version !== 1 && super.lawful(order)
  }

  override verdictOn(kind: CrashKind, c?: Hittable): boolean {
    return this.run.rules.version !== 1 && super.verdictOn(kind, c)
  }

  override verdictFacts(kind: CrashKind, c: Hittable): VerdictFacts {
    const { run } = this
    return {
      ...super.verdictFacts(kind, c),
      fatigue: isTired(run),
      food: run.phase === 'transit',
      taxi: false,
      freight: true,
    }
  }

  /** In the real handling the exit of a junction is settled after the step. */
  override turnCheck(): void {
    if (this.real()) this.noteInside(this.junction !== null)
    else super.turnCheck()
  }

  override busCurb(): void {
    if (!this.junction) super.busCurb()
  }

  override rules(offRoad: boolean): void {
    super.rules(offRoad && !this.junction)
  }

  /** A truck's cab takes a kerb softly: `curbFeedback` is all that is felt of it. */
  override feelEdge(): void {}

  override isDriveLocked(): boolean {
    return this.rest.napping || !isUnderWay(this.run)
  }

  override driveLockHint(): string {
    if (this.rest.napping) return '小睡中，先叫醒再起步'
    return isOperating(this.run) ? '装卸完成后再起步' : ''
  }

  override setGear(gear: Gear): void {
    if (!this.isDriveLocked()) super.setGear(gear)
    else if (!this.over) this.emit('toast', this.driveLockHint(), 'info')
  }

  override towCareer(): 'freight' {
    return 'freight'
  }

  override towRefusal(): string {
    return this.rest.napping ? this.driveLockHint() : super.towRefusal()
  }

  /** The escape that follows has the game saved. */
  override towCharge(minor: number): void {
    const { run } = this
    run.towMinor = (run.towMinor ?? 0) + minor
    run.tows = (run.tows ?? 0) + 1
  }

  override energyKey(): string {
    return `freight:${this.car.id}`
  }

  override energyOrderStage(): string {
    return 'freight'
  }

  override energyShowAll(): boolean {
    return true
  }

  /** Stations behind the next turn are off the route. */
  override energySearchLimit(): number {
    return this.turnBefore(this.world.last() * C.SEG)?.zStop ?? Number.POSITIVE_INFINITY
  }

  override energyNav(id: string): boolean {
    const leads = super.energyNav(id)
    if (leads) this.energyCloseList()
    return leads
  }

  override energyBlocked(): string {
    if (this.rest.napping) return '小睡中'
    return isOperating(this.run) ? '装卸中不能补能' : this.over ? '本单已完成' : ''
  }

  override energyWarning(): string {
    return this.run.offer.cargo === 'urgent' ? '急件计时照走' : ''
  }

  override energyIdle(minutes: number): void {
    const { run } = this
    const seconds = minutes / CLOCK_RATE
    this.restTick(seconds)
    run.elapsedSeconds = this.t
    if (run.phase === 'transit' && run.offer.cargo === 'urgent') run.transitSeconds += seconds
  }
}

const rooms = [bay, care, resting] as const

/** Style, top mode, races, turf and the fare's way. */
const SILENT = [
  ...([
    'kingTick',
    'startKing',
    'endKing',
    'style',
    'breakStreak',
    'stat',
    'nearMiss',
    'raceTick',
    'roadTick',
    'roadStyle',
  ] as const),
  ...(['pauseTripRoute', 'resumeTripRoute', 'syncTripRoute', 'moveLedger'] as const),
]

export interface TruckSim extends Omit<Operations<typeof rooms>, keyof Sim> {}
compose(TruckSim, ...rooms)
withoutTaxi(TruckSim, SILENT)
