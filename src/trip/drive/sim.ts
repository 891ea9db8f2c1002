// A road trip on the map of seven cities. This is the list of all that it does differently. It keeps nothing of its own in
// the save: a drive that is entered again begins in the last city reached.

import type { Career, TripShift } from '../../career/record'
import { newToday } from '../../career/today'
import { clamp } from '../../core/math'
import type { Random } from '../../core/random'
import type { TripTag } from '../../map/road/records'
import type { MapNavigation } from '../../map/routes/types'
import type { Hold } from '../../sim/car/pedals'
import { FRONT } from '../../sim/contact/boxes'
import type { Emit } from '../../sim/events'
import { MapSim, requireMap } from '../../sim/map-drive'
import type { DriveSpot } from '../../sim/map-state'
import type { DriveInput } from '../../sim/state'
import type { TrafficCar } from '../../sim/traffic/car'
import { withoutTaxi } from '../../sim/without-taxi'
import { carById } from '../../taxi/garage/cars'
import type { World } from '../../world/world'
import { inspect, isMotorway } from '../inspect'
import { addNew, arrive, progress, tollEnter } from '../journey'
import { isShift, type Journey } from '../record'
import { topKmh } from '../top-speed'
import { syncWeather } from '../weather'
import { EndWatch, endPlaceAt, kmhOf, STILL, type Suggestion, suggestFor } from './end-places'
import { tollTick } from './gates'
import { NO_LIMIT, OpenRoad } from './open-road'
import { TicketWatch } from './ticket'
import { fillJam, RUSH_ON_MOTORWAY, rushCap, rushDensity } from './traffic'

export interface TripSimOptions {
  shift: TripShift
  career: Career
  chance: Random
  emit?: Emit
  /** where the last ticket ran out */
  at?: DriveSpot | null
}

type Values<Name extends keyof MapSim> = MapSim[Name] extends (...values: infer List) => unknown ? List : never

/** segments that are laid at once: the road under the car has to be known */
const FIRST_ROAD = 40
/** s between two looks at the weather's window and at the next jam */
const LOOK_EVERY = 1
/** Nobody pulls in before a player who would be upon him within so many seconds, in a lane so many metres wide. */
const CLOSING = { seconds: 2.5, aside: 2.2 }

/** What the notices of the road say to a taxi driver alone. */
const TAXI_TALK = [
  /。?下雨天打车的人多，车费 ×[\d.]+/,
  /。暴雨时新单车费 ×[\d.]+/,
  /新单车费 ×[\d.]+[，；。]/,
  /[（，]?这单没有守法奖励了?）?/,
]

const withoutFares =
  (emit?: Emit): Emit =>
  (type, ...values) => {
    if (type === 'toast') values[0] = TAXI_TALK.reduce((text, talk) => text.replace(talk, ''), values[0] as string)
    emit?.(type, ...values)
  }

/** False for a spot that the map no longer has: the world is as it was then. */
function resumes(world: World, at: DriveSpot): boolean {
  try {
    return !!requireMap().world.resume(world, at)
  } catch {
    return false
  }
}

function turnGreen(world: World): void {
  world.allGreen = true
  for (const it of world.inters) it.allGreen = true
}

const placeOf = (tag: TripTag): string | null => (tag.k === 'road' ? tag.road : tag.city)

const coasting: DriveInput = { steer: 0, gas: false, brake: false }

export class TripSim extends MapSim {
  declare shift: TripShift
  readonly trip = true
  /** it goes on where the last ticket ran out */
  readonly resumed: boolean
  /** of the atlas, driven since the last city */
  tripRoads: string[] = []
  suggest: Suggestion | null
  readonly openRoad = new OpenRoad()
  private readonly ends = new EndWatch()
  private readonly expiry: TicketWatch
  private place: TripTag | null
  private lookIn = 0

  constructor({ shift, career, chance, emit, at }: TripSimOptions) {
    const found = inspect({ career, shift })
    if (!found.ok || !isShift(shift)) throw new Error(found.ok ? '旅程进度无法恢复' : found.reason)
    // A sum that is missing counts as nothing, and must not turn into NaN when the drive adds to it.
    shift.today = { ...newToday([]), ...shift.today }
    const world = requireMap().world.create(shift)
    const spot = at && resumes(world, at) ? at : null
    if (shift.trip.options.traffic === 'empty') turnGreen(world)
    world.ensure(FIRST_ROAD)
    syncWeather(shift)
    super({ shift, career, chance, world, car: carById(shift.trip.car), charm: career.charm, emit: withoutFares(emit) })

    this.resumed = !!spot
    if (spot) this.standAtSpot(spot)
    this.haltOrders(true)
    this.suggest = suggestFor(this.journey, career.trip?.footprint.cities)
    this.expiry = new TicketWatch(shift)
    this.place = world.segAt(this.p.z)?.tripAt ?? null
    if (this.place?.k === 'road') this.driveOn(this.place.road)
  }

  /** A confirmed save replaces the shift, so it is looked up at each use. */
  get journey(): Journey {
    return this.shift.trip
  }

  override step(dt: number, driver: DriveInput): void {
    if (this.over || this.ending || !(dt > 0 && Number.isFinite(dt))) return
    const { openRoad, ends } = this
    if (this.walkersOff) turnGreen(this.world)
    openRoad.holdCruise(this)
    super.step(dt, driver)
    // Switched off meanwhile, it holds nothing when it comes on again.
    if (!this.cruiseKmh) openRoad.heldKmh = 0

    const kmh = kmhOf(this)
    progress(this.shift, this.shift.today.km, this.journey.odometer.seconds + (kmh >= STILL.kmh ? dt : 0), kmh)
    this.lookAround(dt)
    this.navStep(dt)
    this.cityStep()
    ends.tick(dt, endPlaceAt(this), kmh)
    if (ends.offer && ends.offer.key === this.suggest?.id) this.suggest = null
    this.expiry.tick(this, dt)
    this.spotTick(dt)
  }

  private lookAround(dt: number): void {
    this.lookIn -= dt
    if (this.lookIn > 0) return
    this.lookIn = LOOK_EVERY
    if (syncWeather(this.shift).changed) this.skipNotices()
    if (this.isRush) fillJam(this)
  }

  /** Not while the drive is being built: its greeting tells of the weather. */
  override tellRain(...values: Values<'tellRain'>): void {
    if (this.t > 0) super.tellRain(...values)
  }

  // The journey

  locate() {
    const tag = this.world.segAt(this.p.z)?.tripAt
    if (!tag || tag.k === 'city') return tag ?? null
    const road = tag.road ?? ''
    return tag.k === 'exit' ? { ...tag, road } : { ...tag, road, progress: clamp((this.p.z - tag.z0) / tag.len, 0, 1) }
  }

  /** A connecting line has no id, and is not recorded. */
  driveOn(road: string | null): void {
    if (!road) return
    addNew(this.tripRoads, [road])
    if (isMotorway(road)) tollEnter(this.shift, road)
  }

  /** In place of the taxi's orders: follows where on the journey the car is. */
  override orders(): void {
    const before = this.place
    const now = this.world.segAt(this.p.z)?.tripAt
    if (!now || (before?.k === now.k && placeOf(before) === placeOf(now))) return
    this.place = now
    if (now.k === 'city' || before?.k === 'city') this.navMapReset()
    if (now.k === 'road') this.driveOn(now.road)
    if (now.k !== 'city' || before?.k !== 'exit' || before.city !== now.city) return
    const arrival = arrive(this.shift, now.city, this.tripRoads)
    this.tripRoads = []
    this.emit('trip-city', { city: now.city, ...arrival })
  }

  override tollTick(dt: number): void {
    tollTick(this, dt)
  }

  override navArrive({ dest: { id, kind, name } }: MapNavigation): void {
    if (this.suggest?.id === id) this.suggest = null
    this.emit('toast', `${kind === 'spot' ? '' : '导航结束：'}到${name}了`, 'good')
    this.emit('trip-nav', { arrived: id })
  }

  get endOffer(): EndWatch['offer'] {
    return this.ends.offer
  }

  endSkip(): void {
    this.ends.skip()
  }

  get expireDue(): TicketWatch['due'] {
    return this.expiry.due
  }

  // The open road

  override hwTick(dt: number): void {
    super.hwTick(dt)
    this.openRoad.tick(this, this.isRush)
  }

  tripSpeed(): { capKmh: number | null; open: boolean } {
    return { capKmh: this.openRoad.capKmh || null, open: this.openRoad.isOpen }
  }

  override limit(): number {
    return this.openRoad?.isOpen ? NO_LIMIT : super.limit()
  }

  override assistInput(driver: DriveInput, hold: Hold): DriveInput {
    const input = super.assistInput(driver, hold)
    if (!this.openRoad.cuts || !input.gas || this.p.gear !== 'D') return input
    coasting.steer = input.steer
    coasting.brake = input.brake
    return coasting
  }

  override cruiseShown(): number {
    return Math.min(this.cruiseKmh, this.openRoad.heldKmh || this.cruiseKmh)
  }

  override cruiseMax(): number {
    return Math.floor(topKmh(this.car.id) / 5) * 5
  }

  /** A change counts from what the player sees. */
  override setCruise(change: number): boolean {
    if (change) this.lowerCruise(this.cruiseShown())
    return super.setCruise(change)
  }

  // The traffic that was paid for

  /** he is alone in the world */
  get walkersOff(): boolean {
    return this.journey.options.traffic === 'empty'
  }

  private get isRush(): boolean {
    return this.journey.options.traffic === 'rush'
  }

  override density(): number {
    if (this.walkersOff) return 0
    return this.isRush ? rushDensity(super.density(), this.hour()) : super.density()
  }

  override hwDensity(): number {
    if (this.walkersOff) return 0
    return this.isRush ? RUSH_ON_MOTORWAY : super.hwDensity()
  }

  override hwCar(...values: Values<'hwCar'>): boolean {
    return !this.walkersOff && super.hwCar(...values)
  }

  override oncSpawn(z: number): boolean {
    return !this.walkersOff && super.oncSpawn(z)
  }

  override oncEmerge(): boolean {
    return !this.walkersOff && super.oncEmerge()
  }

  override oncGore(): boolean {
    return !this.walkersOff && super.oncGore()
  }

  override crossTraffic(): boolean {
    return !this.walkersOff
  }

  override trafficCap(car: TrafficCar): number {
    return this.isRush ? rushCap(this.world, car, this.t) : super.trafficCap(car)
  }

  override clearAt(x: number, za: number, zb: number, self?: TrafficCar): boolean {
    if (!super.clearAt(x, za, zb, self)) return false
    const { p } = this
    const gap = za - p.z - FRONT
    return !(self && Math.abs(p.x - x) < CLOSING.aside && gap >= 0 && gap < (p.v - self.v) * CLOSING.seconds)
  }

  // No taxi

  /** Only the cars that stand on the map for the day are quarrelled with. */
  override verdictOn(...[kind, other]: Values<'verdictOn'>): boolean {
    return !!other?.parked && super.verdictOn(kind, other)
  }

  override verdictFacts(...values: Values<'verdictFacts'>) {
    return { ...super.verdictFacts(...values), taxi: false }
  }

  override stretchesTop(): boolean {
    return false
  }

  /** Looking for a station must not decide the junctions ahead. */
  override energySearchLimit(): number {
    return 0
  }

  override mult(): number {
    return 1
  }

  override topK(): number {
    return 1
  }
}

withoutTaxi(TripSim, [
  ...(['kingTick', 'startKing', 'endKing', 'raceTick', 'roadTick', 'roadStyle'] as const),
  ...(['nearMiss', 'stat', 'count', 'style', 'breakStreak', 'finish'] as const),
])
