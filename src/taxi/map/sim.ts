// A taxi shift on the map of seven cities. This is the list of all that it does differently.

import { HOME_CITY } from '../../atlas/cities'
import { isMapSpot } from '../../career/map-spot'
import type { MapSpot } from '../../career/record'
import { network } from '../../map/network/build'
import type { ResumeSpot } from '../../map/road/records'
import type { Landing } from '../../sim/contact/landing'
import { MapSim, startOnMap } from '../../sim/map-drive'
import { locateCar } from '../../sim/on-map/position'
import type { SimOptions } from '../../sim/sim'
import type { DriveInput, DrivenShift } from '../../sim/state'
import type { Direction, Intersection } from '../../world/junction'
import type { World } from '../../world/world'
import { isTaxiCity, type TaxiCity } from '../cities'
import type { Destination } from '../orders/destinations'
import type { RegularEpisode, RegularPassenger } from '../regulars/regulars'
import type { Topic } from '../talk/ride-talk'
import type { TaxiOffer, TaxiOrder } from '../types'
import { cityTrack, savedTolls, tollTick } from './gates'
import { roadUnder } from './kerbs'
import { SIGHT } from './landmark-lines'
import { destinationsIn, endSuburbWait, makeOffer, offerNote, regAllowed } from './offers'
import { spots } from './places'
import { enterInBook } from './road-book'
import { headForDestination, headForPickup, type Stop, targetTick } from './stops'
import { COMES_FROM, chaseDir, chaseStop, goesStraightOn, rearStreet, turfRoad } from './street-events'

/** s between two looks at the city */
const CITY_CHECK = 0.5
/** segments that are laid at once: the first save or offer must find the car on the map */
const FIRST_ROAD = 20
/** Away from home, regulars call so many times as often. */
const REGULARS_AWAY = 2

export const shiftCity = ({ taxiMap }: DrivenShift): TaxiCity => (isTaxiCity(taxiMap?.city) ? taxiMap.city : HOME_CITY)

export function savedSpot({ taxiMap }: DrivenShift): MapSpot | null {
  const at = taxiMap?.mapVersion === network().version ? taxiMap.at : null
  return isMapSpot(at) && network().node(at.node) ? { ...at } : null
}

export interface TaxiMapOptions extends SimOptions {
  /** to go on from here, and not from the saved spot */
  at?: ResumeSpot & { lane?: number }
}

export class TaxiMapSim extends MapSim {
  readonly mapTaxi = true
  /** where the world was resumed */
  declare private resumedAt: TaxiMapOptions['at'] | null
  /** the motorways driven since the last gate out of a city; null where no toll is due */
  tollRoads: string[] | null = null
  /** a suburb's long wait for an offer has begun; the offer that is being drawn may not leave town */
  readonly listening = { suburbWait: false, staysInTown: false }
  stop: Stop | null = null
  private cityCheckIn = 0

  constructor(options: TaxiMapOptions) {
    super(options)
    this.enterRoad(this.turfName())
    if (!this.resumedAt) return
    this.standAtSpot(this.resumedAt)
    this.tollRoads = savedTolls(this.shift.taxiMap)
  }

  get resumed(): boolean {
    return !!this.resumedAt
  }

  override prepare({ at, shift }: TaxiMapOptions): void {
    this.resumedAt = at ?? savedSpot(shift)
  }

  override makeWorld(): World {
    const world = super.makeWorld()
    world.incidentDay = this.shift.day
    if (!startOnMap(world, this.resumedAt, network().start(shiftCity(this.shift))!)) this.resumedAt = null
    world.ensure(FIRST_ROAD)
    return world
  }

  override step(dt: number, driver: DriveInput): void {
    const goesOn = !this.over && dt > 0 && Number.isFinite(dt)
    super.step(dt, driver)
    if (!goesOn) return
    this.navStep(dt)
    this.cityStep()
    this.spotTick(dt)
    this.cityCheckIn -= dt
    if (this.cityCheckIn > 0) return
    this.cityCheckIn = CITY_CHECK
    cityTrack(this)
  }

  /** Writes into the shift where it would go on. An order is not saved. */
  snapshot(): MapSpot | null {
    const record = this.shift.taxiMap
    if (!record) return null
    record.mapVersion = network().version
    record.at = this.lastSpot() as MapSpot | null
    if (record.at && this.tollRoads) record.tolls = [...this.tollRoads]
    else delete record.tolls
    return record.at
  }

  /** Between the cities it is the last one that the taxi was in. */
  mapCity(): TaxiCity {
    const city = network().node(locateCar(this)?.from ?? '')?.city
    return isTaxiCity(city) ? city : shiftCity(this.shift)
  }

  // Offers

  /** Looking for the landmarks beside all water is a part of the first offer. */
  override rehearse(): void {
    super.rehearse()
    spots(this.mapCity())
  }

  override makeOffer(): TaxiOffer | null {
    return makeOffer(this)
  }

  offerNote(): string {
    return offerNote(this)
  }

  override destinations(): readonly Destination[] {
    return destinationsIn(this.mapCity())
  }

  override hwLeft(): number {
    return this.listening.staysInTown ? 0 : super.hwLeft()
  }

  override regAllowed(regular: RegularPassenger, episode?: RegularEpisode, back?: boolean): boolean {
    return regAllowed(this, regular, episode, back)
  }

  override regChance(): number {
    return this.mapCity() === HOME_CITY ? 1 : REGULARS_AWAY
  }

  override regKm(regular: RegularPassenger, episode: RegularEpisode): number {
    return regular.city || regular.route ? 0 : super.regKm(regular, episode)
  }

  // The ride

  override accept(): void {
    const { offer, shift } = this
    if (this.order) return
    super.accept()
    const order = this.order as TaxiOrder | null
    if (!order || !offer?.mapPick) return
    const { mapPick, mapDest, sight, cross, crossHw } = offer
    Object.assign(order, { mapPick, mapDest, sight, cross })
    if (crossHw) shift.today.hwN = (shift.today.hwN ?? 0) + 1
    this.stop = headForPickup(this, order, mapPick)
  }

  override startTrip(): void {
    const { order } = this
    if (order?.stage !== 'ready') return
    this.stop = null
    super.startTrip()
    if (order.mapDest) this.stop = headForDestination(this, order, order.mapDest)
  }

  /** A kerb of the map is where it is: no road is laid to look for one. Only a followed car finds its own. */
  override fixZ(...place: Parameters<MapSim['fixZ']>): number {
    return this.order && !this.order.mapDest ? super.fixZ(...place) : place[0]
  }

  override orders(dt: number): void {
    endSuburbWait(this)
    const { order, nav } = this
    if (order?.stage !== 'pickup' && order?.stage !== 'trip') this.stop = null
    if (order && this.stop) targetTick(this, order, this.stop)
    else if (nav && !(nav.dest.kind === 'station' && this.energy?.nav === nav.dest.id)) this.navCancel()
    super.orders(dt)
    if (order?.chase?.state !== 'stop' || order.chase.mapStop) return
    order.chase.mapStop = true
    chaseStop(this, order)
  }

  /** The next step finds the stop again, on the road that lies there now. */
  override afterTurn(it: Intersection): void {
    const { order, stop } = this
    if (!order || !stop) super.afterTurn(it)
    else if ((stop.isPickup ? order.z : order.destZ) > it.zEnd) stop.exact = false
  }

  /** The player chooses his turns, and the route advises him. */
  override planDir(it: Intersection, tz?: number): Direction | null {
    const { order } = this
    if (order?.chase?.state !== 'on' && order?.chase?.state !== 'stop') return null
    const dir = super.planDir(it, tz)
    return dir && chaseDir(order, it, dir)
  }

  /** The painted zone says it all. */
  override navArrive(): void {}

  /** Nobody arrives at an estimate: it moves with the car, and would be a new place in every step. */
  override sayArrival(): void {
    if (this.stop?.exact ?? true) super.sayArrival()
  }

  /** The buildings of destinations are part of the map. */
  override venueSync(): void {}
  override venueStart(): void {}

  override talkCity(): TaxiCity {
    return this.mapCity()
  }

  override amongHouses(): boolean {
    return roadUnder(this)?.kind === 'street'
  }

  override greetPool(order: TaxiOrder): Topic['pool'] {
    return SIGHT[order.sight ?? '']?.greet ?? super.greetPool(order)
  }

  override rideTopic(order: TaxiOrder, idle?: boolean): Topic {
    const pool = SIGHT[order.sight ?? '']?.ride
    if (!pool || idle || order.sightSaid) return super.rideTopic(order, idle)
    order.sightSaid = true
    return { key: '', pool }
  }

  /** The bill's event saves, so the road book is written before it. */
  override finish(): void {
    const news = this.order?.stage === 'alight' ? enterInBook(this, this.order) : []
    super.finish()
    for (const text of news) this.emit('toast', text, 'good')
  }

  // The road

  /** Who is towed back has not taken a wrong turn. */
  override putDown(place: Landing): void {
    super.putDown(place)
    if (this.stop?.last) this.stop.last.z = this.p.z
  }

  override tollTick(dt: number): void {
    tollTick(this, dt)
  }

  /** Looking for a station must not decide the junctions ahead. */
  override energySearchLimit(): number {
    return 0
  }

  /** Not to a stop that is none any more: a passenger may have given up while the taxi refuelled. */
  override energyMayResume(): boolean {
    return !!this.order && this.stop?.target.dest.id === this.energyState.resumes?.dest.id
  }

  override spawnAmb(): void {
    if (rearStreet(this, COMES_FROM.ambulance)) super.spawnAmb()
  }

  override spawnRage(): void {
    if (rearStreet(this, COMES_FROM.rage)) super.spawnRage()
  }

  override callRacer(it: Intersection): void {
    if (rearStreet(this, COMES_FROM.racer) && goesStraightOn(it)) super.callRacer(it)
  }

  override turfName(): string {
    return turfRoad(this)
  }

  /** A move that is made in the step that enters a street counts there. */
  override roadStyle(): void {
    this.roadTick()
    if (this.playState.road) super.roadStyle()
  }
}
