// The drive of a bus run. It keeps all of `Sim` that moves a vehicle, and hands the business to the stop service. The run
// is the single truth: a drive is built from it, writes into it at once, and can be thrown away at any checkpoint.
import type { BusShift, Career } from '../../career/record'
import { isNumber, isRecord } from '../../core/checks'
import { compose, type Operations } from '../../core/compose'
import { cursorDraw, type Random, rng } from '../../core/random'
import { shouldEnable } from '../../energy/records'
import type { Emit } from '../../sim/events'
import type { TargetPreview } from '../../sim/navigation/target-preview'
import { Sim } from '../../sim/sim'
import type { LongBody } from '../../sim/state'
import type { TrafficCar } from '../../sim/traffic/car'
import { withoutTaxi } from '../../sim/without-taxi'
import { type BusBody, isShift } from '../config'
import { inspectFun } from '../inspect/fun'
import { isKnownWorld } from '../inspect/run'
import { onboardCount } from '../passengers'
import type { BusRun } from '../record'
import { initService } from '../service/record'
import type { ServiceFact, ServiceResult } from '../service/result'
import { Service } from '../service/service'
import { CabinChat } from './cabin-chat'
import { feedback } from './feedback'
import { hazards } from './hazards'
import { horn } from './horn'
import { recovery } from './recovery'
import { refuelling } from './refuelling'
import { restStop } from './rest-stop'
import { busStep, TOP_KPH } from './step'
import { traffic } from './traffic'
import { type BusTurnHint, nextBusTurn, views } from './views'
import { weather } from './weather'
import { BusWorld } from './world'

export interface BusSimOptions {
  shift: BusShift
  career: Career
  emit?: Emit
}

/** What a drive draws while it is built must leave the run's own streams alone. */
const BUILD_SALT = 0x2f49a017
/** per second: a bus finds back to the road's heading more slowly than a truck */
const ASSIST = 0.35

/** @throws what the player is told of a run that can't be driven */
function drivable(shift: BusShift): BusRun {
  const run = isShift(shift) ? shift.bus : null
  if (!run?.cfgSnapshot || !run.routeSnapshot || !run.seeds) throw new Error('无法识别公交班次，请保留存档并返回车库')
  const { cfgSnapshot: rules, seeds } = run
  if (run.schemaVersion !== 1 || rules.schemaVersion !== 1) throw new Error('公交存档版本暂不支持')
  if (!isKnownWorld(run)) throw new Error('公交世界版本暂不支持，请保留存档')
  if (!rules.vehicle?.bus || !rules.vehicle.body) throw new Error('公交班次配置不完整')
  if (![seeds.demand, seeds.traffic, seeds.weather].every(it => isNumber(it?.seed))) {
    throw new Error('公交随机状态不完整')
  }
  if (run.serviceVersion === undefined) initService(run)
  if (run.serviceVersion !== 1) throw new Error('公交服务存档版本暂不支持')
  const found = run.fun && inspectFun(run.fun, run)
  if (found && !found.ok) throw new Error(found.reason)
  return run
}

function roadOf(shift: BusShift, career: Career): BusWorld {
  const { bus: run, bridgeVersion, tunnelVersion, energyVersion } = shift
  return new BusWorld(run.routeSnapshot, {
    bridgeVersion,
    tunnelVersion,
    worldGenerationVersion: run.worldGenerationVersion,
    energyVersion: energyVersion === 1 && shouldEnable(career, shift) ? 1 : undefined,
    obstacles: run.fun?.plan.obstacles,
  })
}

export class BusSim extends Sim {
  declare shift: BusShift
  declare world: BusWorld
  declare body: BusBody & LongBody

  readonly chat: CabinChat
  readonly weatherR: Random = () => cursorDraw(this.run.seeds.weather)
  /** s for which the bus has been off its route without a break */
  routeLostSeconds = 0
  /** the end of the run was reported */
  isEndTold = false

  /** Mistakes made while the vehicle moves wait for the service's step; null between two moves. */
  mistakes: ServiceResult[] | null = null
  /** a hard brake is told a step late: a collision may yet excuse it */
  heldBrake: ServiceFact | null = null
  /** what was hit, and the contact under which it is booked */
  readonly contacts = new WeakMap<object, string>()

  /** the cars that make way for the king, and when he was last told that none can */
  readonly yielding = new WeakSet<TrafficCar>()
  noRoomToldAt = Number.NEGATIVE_INFINITY
  /** the way to the next stop */
  target: TargetPreview | null = null

  private readonly stopService: Service

  constructor({ shift, career, emit }: BusSimOptions) {
    const run = drivable(shift)
    const world = roadOf(shift, career)
    const service = new Service(run, world)
    const { vehicle, loadAccelerationReduction, loadBrakeReduction } = run.cfgSnapshot
    const { body, capacity } = vehicle
    super({
      ...{ shift, career, emit, world, body },
      car: vehicle,
      chance: rng((run.seed || run.seeds.weather.seed) ^ BUILD_SALT),
      charm: '',
      distanceScale: run.routeSnapshot.distanceScale,
      driveLocked: sim => sim.over || sim.ending || (sim as BusSim).service.locked(),
      physics: {
        ...{ loadAccelerationReduction, loadBrakeReduction },
        wheelbase: body.wheelbase,
        topKph: TOP_KPH.town,
        assist: ASSIST,
        speedMultiplier: sim => sim.topK(),
        load: sim => onboardCount((sim as BusSim).run) / capacity,
      },
    })
    this.stopService = service
    service.p = this.p
    world.busStopStates = run.stations
    this.chance = this.oncR = this.trafficR = () => cursorDraw(this.run.seeds.traffic)
    this.haltOrders(true)
    this.over = run.phase === 'finished' || run.complete
    if (!isRecord(run.signalStates)) run.signalStates = {}
    run.stats.snowMeters ??= 0

    this.restore()
    this.chat = new CabinChat(this)
    this.fillRoute()
    this.wxTick(0)
    this.aim()
  }

  /** A confirmed transaction replaces the shift: read the run here each time. */
  get run(): BusRun {
    return this.shift.bus
  }

  get service(): Service {
    const { stopService: service, run } = this
    if (service.run !== run) {
      service.run = run
      this.world.busStopStates = run.stations
    }
    return service
  }

  override nextTurn(junctionOnly = false): BusTurnHint | null {
    return nextBusTurn(this, junctionOnly)
  }
}

/** A table of the bus's operations; those that `Sim` has too take its place. */
export type BusRoom = ThisType<BusSim>

const rooms = [busStep, feedback, traffic, recovery, hazards, weather, refuelling, restStop, views, horn] as const

/** Beside the fares, a bus knows no top mode of the taxi's kind, no race, no highway order and no choice of the way. */
const SILENT = [
  ...(['kingTick', 'startKing', 'endKing', 'style', 'breakStreak', 'stat', 'count', 'addBonus', 'nearMiss'] as const),
  ...(['raceTick', 'roadTick', 'roadStyle', 'limTick', 'hwTick', 'navVoiceTick', 'turnSignal', 'sigTip'] as const),
]

export interface BusSim extends Omit<Operations<typeof rooms>, keyof Sim> {}
compose(BusSim, ...rooms)
withoutTaxi(BusSim, SILENT)
