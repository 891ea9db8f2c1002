// A run on the map: the depots stand where the map has them, the driver chooses every turn, and only a spot is saved.
import type { CityId } from '../../atlas/cities'
import { compose, type Operations } from '../../core/compose'
import { type MapOperations, mapDrive, requireMap, startOnMap } from '../../sim/map-drive'
import type { TargetPreview } from '../../sim/navigation/target-preview'
import type { DriveInput } from '../../sim/state'
import { C } from '../../world/constants'
import { World } from '../../world/world'
import { isFinalLeg, legOf } from '../king/legs'
import type { MapCheckpoint } from '../record'
import { mapBays, newBays } from './map-bays'
import { drivenRun, type TruckOptions, TruckSim } from './truck'

/** m of road that are laid at once: the depot is on them */
const FIRST_ROAD = 230

/** A road that begins at a depot or behind it has none: on the depot's street a drive goes on from before its yard. */
export function beforeDepot(spot: MapCheckpoint, city: CityId): MapCheckpoint {
  const { node, leg, s } = requireMap().world.depotStart(city)
  return spot.node === node && spot.leg === leg && spot.s > s ? { ...spot, s } : spot
}

export class MapFreightSim extends TruckSim {
  readonly mapFreight = true
  bays = newBays()
  /** the bay or city on the road that is laid, for the phone's map: the order knows no road position here */
  private target: TargetPreview | null = null

  constructor(options: TruckOptions) {
    const { shift } = options
    const { phase, offer, route, map, checkpoint } = drivenRun(options)
    const { queries, world: roads } = requireMap()
    if (map?.version !== queries.version) throw new Error('地图更新了，这单无法继续')
    const layout = shift.freightStationLayoutVersion === 1 ? 2 : undefined
    const world = new World(
      route.seed,
      shift.bridgeVersion,
      shift.tunnelVersion,
      shift.energyVersion,
      shift.energyStationVersion,
      layout,
    )
    world.incidentDay = shift.day
    // Without a spot a king run begins its leg again, and not the whole chain: the legs before it are done.
    const city = phase === 'unloading' || phase === 'completed' ? offer.destination : legOf(shift.freight).origin
    const spot = checkpoint && beforeDepot(checkpoint as MapCheckpoint, offer.destination)
    const isResumed = startOnMap(world, spot, roads.depotStart(city))
    world.ensure(FIRST_ROAD / C.SEG)

    super(options, world)
    if (isResumed) this.standAtSpot(spot!)
    else if (phase !== 'pickup') this.p.z = roads.depotAt(world, city)?.z ?? this.p.z
    this.setOut(true)
    if (phase === 'transit') this.navDepot('announce')
    this.serviceMarker()
  }

  targetZ(): number {
    const { order, run, bays, world } = this
    if (bays.dock) return this.dockZ(bays.dock)
    const city = order.stage === 'pickup' ? run.offer.origin : run.offer.destination
    return requireMap().world.depotAt(world, city)?.z ?? Number.POSITIVE_INFINITY
  }

  serviceMarker(): void {
    this.showTarget(this.hasBay() ? this.targetZ() : Number.POSITIVE_INFINITY)
    const { marker, target, world } = this
    if (marker?.z === target?.z) return
    this.target = marker && { w: world, z: marker.z, turns: [], zs: [], zCap: marker.z }
  }

  override navTarget(): TargetPreview | null {
    return this.target
  }

  planLeg(isFirst: boolean): void {
    this.bays = newBays()
    this.run.mapToll = false
    this.navDepot(isFirst ? 'announce' : 'quiet')
    this.serviceMarker()
  }

  checkpoint(): MapCheckpoint | null {
    const spot = this.run.phase === 'transit' ? this.lastSpot() : null
    return spot && { version: 1, kind: 'map', ...spot, lat: spot.lat ?? 0 }
  }

  inCity(city: CityId): boolean {
    const { queries, world: roads } = requireMap()
    const at = roads.locate(this.world, this.p.z)
    const kind = queries.edge(at?.edge)?.kind
    return (kind === 'street' || kind === 'loop') && queries.node(at!.from)?.city === city
  }

  override step(dt: number, driver: DriveInput): void {
    super.step(dt, driver)
    if (this.over) return
    this.navStep(dt)
    this.cityStep()
    if (this.run.phase === 'transit') this.spotTick(dt)
  }

  override orders(dt: number): void {
    const { run } = this
    if (!this.operationTick(dt)) {
      if (this.hasBay() && !this.energy?.nav) this.watchBay(dt)
      if (run.phase === 'transit') this.haul(dt)
    }
    this.serviceMarker()
  }

  private haul(dt: number): void {
    const { run } = this
    this.cargoTick(dt)
    if (run.arrivalAnnounced || !this.inCity(legOf(run).destination)) return
    if (isFinalLeg(run)) this.announceArrival('照导航去仓库卸货')
    else this.advanceKingLeg()
  }

  override planDir(): null {
    return null
  }

  /** A leg pays once, where it enters the city that it is bound for. */
  override tollTick(dt: number): void {
    const { run } = this
    const plaza = requireMap().world.tollAt(this.world, this.p.z)
    if (!this.passesBarrier(dt, plaza?.zToll) || !plaza) return
    const isFast = this.rushesBarrier()
    const { destination, tollMinor } = legOf(run)
    if (plaza.kind === 'out') {
      if (!isFast) this.emit('toast', `ETC 抬杆 · 上${plaza.way}`, 'info')
    } else if (run.phase === 'transit' && !run.mapToll && plaza.city === destination) {
      run.mapToll = true
      this.payToll(tollMinor)
    }
  }

  areaAhead(): string | null {
    const coming = requireMap().world.ahead(this.world, this.p.z)
    return coming.find(({ kind }) => kind === 'sa')?.name ?? null
  }

  override energyMayResume(): boolean {
    return this.run.phase === 'transit'
  }
}

export interface MapFreightSim extends Omit<MapOperations, 'navArrive'>, Operations<[typeof mapBays]> {}
compose(MapFreightSim, mapDrive, mapBays)
