// A run on generated roads: the truck lays its own way, puts its warehouses beside it, and is saved with all of it.

import { cityName, tollName } from '../../atlas/cities'
import { corridors } from '../../atlas/links'
import { oneOf } from '../../career/inspecting'
import type { FreightShift } from '../../career/record'
import { logFailure } from '../../core/log'
import { minorOf } from '../../core/money'
import { clone } from '../../core/plain-data'
import type { Branch } from '../../sim/highway/forks'
import type { HighwayTrip } from '../../sim/highway/route'
import { tollGate } from '../../sim/highway/toll'
import { TRIMMED } from '../../sim/step'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { Gore } from '../../world/highway/route'
import type { Direction, Intersection } from '../../world/junction'
import { markParking } from '../../world/segments'
import { isFinalLeg, legOf } from '../king/legs'
import { type FreightRun, type RoadCheckpoint, RUNTIME_FIELDS } from '../record'
import { decodeGraph } from '../road/decode'
import type { RoadGraph, RoadRoot } from '../road/graph'
import { firstRoad, mark } from '../road/recipe'
import { RecordedWorld } from '../road/recording'
import { cityEntry, type Decoration } from '../road/scenery'
import { isLoaded } from '../run'
import { OVERSHOT } from './bay'
import { drivenRun, type TruckOptions, TruckSim } from './truck'

/** m: where the first warehouse stands; how far ahead one that was missed comes again; road that is laid behind one */
const FIRST_DEPOT = 190
const AGAIN = 200
const BEYOND = 450
const ROUTE_SALT = 0x2545f491
const REROUTE = 2

function newRoad(shift: FreightShift): RecordedWorld {
  const on = (flag: number | undefined) => (flag === 1 ? 1 : undefined)
  const world = firstRoad(RecordedWorld, {
    seed: shift.freight.route.seed,
    bridgeVersion: shift.bridgeVersion ?? 0,
    tunnelVersion: shift.tunnelVersion ?? 0,
    energyVersion: on(shift.energyVersion),
    energyStationVersion: on(shift.energyStationVersion),
    freightSAVersion: on(shift.freightSAVersion),
    noEntryToll: on(shift.freightNoEntryToll),
    stationLayoutVersion: shift.freightStationLayoutVersion === 1 ? 2 : undefined,
  })
  world.record(world.newRecipe())
  return world
}

function storedRoad(shift: FreightShift, saved: RoadCheckpoint, root: RoadRoot): RecordedWorld {
  const world = Object.assign(new RecordedWorld(root.world.seed), root.world as object, { fk: null, adoptW: null })
  world.r.a = saved.worldRandom
  world.rs.a = saved.roadRandom
  for (const obstacle of world.obst) if (obstacle.kind === 'car') markParking(obstacle)
  if (shift.freightNoEntryToll) mark(world, 'noEntryToll', 1)
  return world
}

export class FreightSim extends TruckSim {
  declare world: RecordedWorld
  /** where the warehouse stands, and on which version of the road */
  private placed = { z: Number.NaN, version: -1 }
  /** for what the road was given its look, and up to which segment */
  private styled = { version: -1, entry: 0, last: -1 }

  constructor(options: TruckOptions) {
    const run = drivenRun(options)
    const saved = run.checkpoint as RoadCheckpoint | null
    const root = saved && decodeGraph(saved.graph)
    super(options, root ? storedRoad(options.shift, saved, root) : newRoad(options.shift), root?.order)
    if (root) this.resume(saved, root)
    else this.order.z = this.fixZ(FIRST_DEPOT)
    // Its road was last saved before the load was aboard.
    if (isLoaded(run) && !this.order.destZ) this.planRoute()
    if (!root) this.setOut(true)
    this.serviceMarker()
  }

  private resume({ p, runtime, graph }: RoadCheckpoint, { cars, onc, ghosts, junction }: RoadRoot): void {
    const { world, order } = this
    world.record(graph.version === 3 ? clone(graph.recipe) : world.nearRecipe(order.hw, this.decoration()))
    Object.assign(this.p, p, { thr: 0, brk: 0, steer: 0 })
    Object.assign(this, { cars: cars ?? [], onc: onc ?? [], ghosts: ghosts ?? [], junction: junction ?? null })
    this.setOut(false)
    Object.assign(this, clone(runtime))
    if (this.blinkAuto && !this.autoBlinkEnabled()) this.setBlink(0)
    // Who was saved in a turn is led to its end, and not over the pavement.
    const turn = this.bodyTurnAt()
    if (turn) this.beginTurn(turn, turn.dir === 'L' ? 'L' : 'R', false)
    // The warehouse is a part of the stored road.
    const z = this.targetZ()
    if (world.segAt(z)?.sp.some(({ t }) => t === 'freightWarehouse')) this.placed = { z, version: world.version }
  }

  targetZ(): number {
    const { stage, z, destZ } = this.order
    return stage === 'pickup' ? z : destZ
  }

  areaAhead(): string | null {
    const area = this.order.hw?.sa
    return area && area.taken === null && area.zGore > this.p.z ? (area.name ?? '') : null
  }

  private decoration(): Decoration {
    const { stage, z, destZ, hw } = this.order
    const { origin, destination } = legOf(this.run)
    return [stage === 'pickup' ? stage : 'trip', z, destZ, hw?.zCity ?? null, origin, destination]
  }

  private cityZ(): number {
    return cityEntry(this.order.destZ, this.order.hw?.zCity)
  }

  /** Asked in every step: only new road, or another target, makes work. */
  serviceMarker(): void {
    const { world, placed, styled, order, run } = this
    const z = this.targetZ()
    if (this.hasBay() && (placed.z !== z || placed.version !== world.version)) {
      world.warehouse(z, order.stage === 'pickup' ? run.offer.origin : run.offer.destination)
      this.placed = { z, version: world.version }
    }
    const isSame = styled.version === world.version && styled.entry === this.cityZ()
    if (!isSame || styled.last !== world.last()) {
      world.decorate(this.decoration(), isSame ? styled.last + 1 : undefined)
      this.styled = { version: world.version, entry: this.cityZ(), last: world.last() }
    }
    this.showTarget(z)
  }

  planLeg(): void {
    const { order, run, p } = this
    const { id, seed = 0, km, highwayName, destination, tollMinor } = legOf(run)
    this.forgetBarrier()
    this.forgetPreview()
    delete order.hw
    if (id === 'highway') {
      order.hw = {
        seed: seed ^ ROUTE_SALT,
        name: highwayName || corridors.linhai.highwayName!,
        sign: cityName(destination),
        tname: tollName(destination),
        fee: tollMinor / 10,
        ...{ extra: 0, on: false, done: false, zGore: 0, zGoal: 0 },
        freightDistance: oneOf(run.offer.boardVersion, [3, 4, 5]),
      }
      this.hwPlan(order)
    } else {
      order.destZ = this.fixZ(p.z + (km * 1000) / this.distanceScale)
      this.world.ensure(Math.floor((order.destZ + BEYOND) / C.SEG))
    }
    this.serviceMarker()
  }

  override orders(dt: number): void {
    if (!this.operationTick(dt)) {
      if (this.run.phase === 'transit') this.haul(dt)
      else this.keepPickup()
    }
    this.serviceMarker()
  }

  private haul(dt: number): void {
    const { run, order, p } = this
    this.cargoTick(dt)
    if (order.hw && !order.hw.done) return
    if (!isFinalLeg(run)) {
      if (p.z >= order.destZ) this.advanceKingLeg()
      return
    }
    if (!run.arrivalAnnounced && p.z >= this.cityZ()) this.announceArrival('前往仓库卸货')
    if (p.z > order.destZ + OVERSHOT) order.destZ = this.nextGate('交货')
  }

  /** Who drives past the first warehouse backs up to it, as long as the road behind him is there. */
  private keepPickup(): void {
    const { order, world } = this
    if (order.z < world.first * C.SEG + TRIMMED) order.z = this.nextGate('提货')
  }

  private nextGate(purpose: string): number {
    this.emit('toast', `错过仓库了，导航前往下一处${purpose}入口，运费不变`, 'info')
    this.emit('nav-voice', 'nav_reroute', REROUTE)
    return this.fixZ(this.p.z + AGAIN)
  }

  /** The way is straight on. */
  override planDir(it: Intersection, tz = this.targetZ()): Direction | null {
    return it.zStop < tz ? 'S' : null
  }

  override tollTick(dt: number, _order: TaxiOrder | null, route: HighwayTrip | null): void {
    const gate = tollGate(route, this.p.z)
    if (!this.passesBarrier(dt, gate?.z, gate?.paid) || !route) return
    const isScolded = this.rushesBarrier() && this.run.rules.version !== 1
    if (gate!.entry) {
      route.inPassed = true
      if (!isScolded) this.emit('toast', 'ETC 入口抬杆，出口按这一路收过路费', 'info')
    } else {
      route.done = route.freightPaid = true
      this.payToll(minorOf(route.fee))
    }
  }

  /** A truck never gives its highway up: behind every entrance that it misses comes another. */
  override goreDecide(fork: Gore, order: TaxiOrder | null, choice?: Branch | null): void {
    if (order && fork.kind === 'on' && (fork.rt.miss ?? 0) > 1) fork.rt.miss = 1
    super.goreDecide(fork, order, choice)
  }

  private graph(): RoadGraph {
    const { world, order, cars, onc, ghosts, junction } = this
    const root = { world, order, cars, onc, ghosts, junction }
    try {
      return world.encode(root)
    } catch {
      // A very long drive has outgrown its recipe.
      world.record(world.nearRecipe(order.hw, this.decoration()))
      return world.encode(root)
    }
  }

  /** A road that can't be stored must not keep money and progress from being saved: the last one that could stays. */
  checkpoint(): FreightRun['checkpoint'] {
    const { world, p } = this
    // What ends a short signal, or one on its way back, isn't saved: it would stay on.
    const isEnding = this.blinkFlash > 0 || this.signalState.returning > 0
    const runtime = RUNTIME_FIELDS.map(field => [field, field === 'blink' && isEnding ? 0 : this[field]] as const)
    try {
      return {
        version: 1,
        p: { ...p },
        worldRandom: world.r.a,
        roadRandom: world.rs.a,
        runtime: clone(
          Object.fromEntries(runtime.filter(([, value]) => typeof value !== 'number' || Number.isFinite(value))),
        ),
        graph: this.graph(),
      }
    } catch (error) {
      logFailure('error', 'freight', error)
      return this.run.checkpoint
    }
  }
}
