// One drive: what screens, saves and other folders know of it, and the list of what it can do. What one folder alone has to
// remember is its own record, a `…State`: no other can write it, nor any other `readonly` field. `step.ts` says how a moment
// passes.
//
// Units are metres, seconds and radians, money is yuan. Short names: `z` along the road, `x` to its right, `v` speed,
// `t` time, `th` heading in the world, `psi` heading relative to the road.

import type { Career, DailyRun } from '../career/record'
import { compose, type Operations } from '../core/compose'
import { type Random, rng } from '../core/random'
import type { ShiftEnergy } from '../energy/records'
import { energyRooms } from '../energy/rooms'
import { type EnergyState, newEnergyState } from '../energy/state'
import type { MapNavigation } from '../map/loaded'
import { growOf, type Level, level } from '../taxi/driver/tiers'
import type { TaxiCar, Vehicle } from '../taxi/garage/cars'
import { taxiRooms } from '../taxi/rooms'
import { newRideState, type RideState } from '../taxi/state'
import type { StopMarker, StopZone, TaxiOffer, TaxiOrder } from '../taxi/types'
import { C } from '../world/constants'
import type { Intersection } from '../world/junction'
import type { Obstacle } from '../world/segments'
import type { RoadRect } from '../world/stations/station'
import { World } from '../world/world'
import { accidentRooms } from './accident/rooms'
import { type AccidentState, newAccidentState } from './accident/state'
import type { VerdictEntry } from './accident/verdicts'
import { account } from './account'
import { assistRooms } from './assists/rooms'
import type { StreetWalker } from './assists/sidewalk'
import { type AssistState, newAssistState } from './assists/state'
import { type Drivetrain, idle, type LongPhysics } from './car/drivetrain'
import { carRooms } from './car/rooms'
import { type MoveState, newMoveState } from './car/state'
import { FRONT } from './contact/boxes'
import { contactRooms } from './contact/rooms'
import { type ContactState, newContactState } from './contact/state'
import { edgeRooms } from './edges/rooms'
import type { Blink, Emit } from './events'
import { highwayRooms } from './highway/rooms'
import { lawRooms } from './law/rooms'
import { newSignalState, type SignalState } from './law/state'
import { type MapState, newMapState } from './map-state'
import { moment } from './moment'
import { navigationRooms } from './navigation/rooms'
import { type GuidanceState, newGuidanceState } from './navigation/state'
import { playRooms } from './play/rooms'
import { newPlayState, type PlayState, type StreetRace } from './play/state'
import { pose } from './pose'
import { roadEventRooms } from './road-events/rooms'
import { type EventState, newEventState, type RageEncounter } from './road-events/state'
import type * as state from './state'
import { standingPlayer } from './state'
import { step } from './step'
import type { GhostCar, OncomingCar, TrafficCar } from './traffic/car'
import type { Seen } from './traffic/ghosts/step'
import { trafficRooms } from './traffic/rooms'
import { newTrafficState, type TrafficState } from './traffic/state'
import { turningRooms } from './turning/rooms'
import { newTurnState, type TurnState } from './turning/state'
import { voice } from './voice'
import { way } from './way'
import { noticesGiven, weather } from './weather'
import { newWeatherState, type WeatherState } from './weather-state'

export interface SimOptions {
  shift: state.DrivenShift
  career: Career
  car: Vehicle & Partial<TaxiCar>
  /** chance that no rule, save or other player depends on */
  chance: Random
  /** general chance of the drive; a variant may store or seed it, so an extra draw changes a resumed run */
  random?: Random
  emit?: Emit
  /** drives itself behind a screen: no orders, no money, no sound */
  demo?: boolean
  world?: World
  /** a bus or truck */
  body?: state.LongBody
  physics?: LongPhysics
  /** a long vehicle that follows the turn line of junctions */
  bodyJunction?: boolean
  /** billed metres for one driven */
  distanceScale?: number
  driveLocked?: boolean | ((sim: Sim) => boolean)
  charm?: string
  /** points towards the top mode at the start */
  kingStart?: number
}

export class Sim {
  // Who drives, and for whom. Shift and career are the live records: a confirmed save replaces them, so read them here
  // each time.
  shift: state.DrivenShift
  career: Career
  car: Vehicle & Partial<TaxiCar>
  emit: Emit
  readonly demo: boolean
  chance: Random
  random: Random
  body: state.LongBody | null
  readonly physics: LongPhysics | null
  readonly bodyJunction: boolean
  readonly distanceScale: number
  readonly driveLocked: boolean | ((sim: Sim) => boolean)
  /** id of the charm on the mirror */
  perk: string
  /** the driver's level, fixed for the shift */
  lv: Level

  // The road and the car on it
  readonly world: World
  readonly p: state.Player
  t = 0
  /** road position that the car's front has reached */
  readonly maxFront: number
  /** what the vehicle can do in this step */
  readonly drive: Drivetrain = idle()
  /** energy use at the end of the speed range, as a factor */
  readonly speedDrain: number = 1
  /** m/s, engine limit on the motorway; 0 elsewhere */
  vTop = 0
  /** off the road in the last step */
  readonly onWalk: boolean = false
  readonly moveState: state.Visible<MoveState> = newMoveState()

  // Assists
  /** km/h for which the cruise control is set, 0 while it is off */
  readonly cruiseKmh: number = 0
  /** who walks along the street now: whoever moves them enters them here */
  assistPedestrians: readonly StreetWalker[] = []
  readonly assistState: state.Visible<AssistState> = newAssistState()

  // Junctions and assisted turns
  /** the junction in whose frame the car moves freely (real handling) */
  readonly junction: { it: Intersection } | null = null
  /** the junction being turned at, until 5 m behind it */
  readonly turnIt: Intersection | null = null
  /** drift angle of the view and the tyre sound (rad) */
  readonly drift: number = 0
  readonly turnState: state.Visible<TurnState> = newTurnState()

  // Contact
  /** s until another crash may be booked, and another bump felt */
  readonly crashCd: number = 0
  readonly bumpCd: number = 0
  /** verdicts that wait for the phone, the one on it, and the number of the last */
  readonly verdicts: VerdictEntry[] = []
  readonly verdictView: VerdictEntry | null = null
  readonly verdictSeq: number = 0
  /** parked cars that were hit and want to leave */
  parkedLeaving: Obstacle[] = []
  readonly accidentState: state.Visible<AccidentState> = newAccidentState()
  readonly contactState: state.Visible<ContactState> = newContactState()

  // Feel, for the eye only
  /** shake of the view, fading */
  readonly shake: number = 0
  /** m, lift of the view off the road and over rumble strips */
  bump = 0
  readonly rumble: number = 0
  /** angle of the charm on the mirror */
  readonly sway: number = 0
  readonly roll: number = 0

  // The taxi trade
  order: TaxiOrder | null = null
  readonly offer: TaxiOffer | null = null
  /** takes no new orders */
  readonly halt: boolean = false
  /** the clock has passed the shift's end; the shift is over */
  readonly ending: boolean = false
  over = false
  marker: StopMarker | null = null
  zone: StopZone | null = null
  readonly rideState: state.Visible<RideState> = newRideState()
  readonly guidanceState: state.Visible<GuidanceState> = newGuidanceState()

  // Style and the top mode
  readonly king: state.KingMode | null = null
  readonly race: StreetRace | null = null
  readonly playState: state.Visible<PlayState>

  // Events on the road
  readonly amb: TrafficCar | null = null
  readonly ebike: state.Ebike | null = null
  readonly rage: RageEncounter | null = null
  readonly eventState: state.Visible<EventState>

  // Signals and lamps
  readonly blink: Blink = 0
  readonly blinkAuto: boolean = false
  /** the driver has set it, or taken it over; when it came on */
  readonly blinkMan: boolean = false
  readonly blinkOnT: number = Number.NEGATIVE_INFINITY
  /** s left of a short signal, 0 for a latched one */
  readonly blinkFlash: number = 0
  /** when a signal was praised last */
  readonly _sigT: number = -99
  /** when the car was over the yellow line last */
  readonly yelT: number = -9
  /** the high beam is on, and dazzles others (s) */
  readonly hi: boolean = false
  readonly hiT: number = 0
  /** s left of a flash */
  readonly flashT: number = 0
  readonly signalState: state.Visible<SignalState> = newSignalState()

  // Weather
  readonly weatherState: state.Visible<WeatherState> = newWeatherState()
  /** how far the notices have gone: a resumed shift repeats none */
  readonly wxSaid: number
  readonly stSaid: number

  // Traffic
  /** in the player's direction, towards him, and those that left his road */
  cars: TrafficCar[] = []
  onc: OncomingCar[] = []
  ghosts: GhostCar[] = []
  /** the oncoming traffic's own stream: everyone meets the same cars in a daily challenge */
  oncR: Random
  /** the stream of a career that stores its traffic's chance */
  trafficR: Random | null = null
  /** whether a camera sees a vehicle; set by whoever shows the drive */
  sees: ((car: Seen) => boolean) | null = null
  readonly trafficState: state.Visible<TrafficState>

  // Motorway and energy
  /** kind of the motorway piece under the car, '' in the city */
  readonly hz: string = ''
  /** s on the emergency lane */
  readonly shT: number = 0
  readonly toll: state.TollBarrier | null = null
  /** fuel or charge of this shift: the record in `shift`, so that every save holds it; null where the way is paid instead */
  energy: ShiftEnergy | null = null
  /** the bay to stop in, painted on the ground */
  readonly energyZone: (RoadRect & { col: string }) | null = null
  /** on the map: the route that is followed, and what goes with it */
  nav: MapNavigation | null = null
  readonly mapState: state.Visible<MapState> = newMapState()
  readonly energyState: state.Visible<EnergyState> = newEnergyState()

  constructor(options: SimOptions) {
    this.prepare(options)
    const { shift, career, car, chance, body, demo = false, random = chance } = options
    this.shift = shift
    this.career = career
    this.car = car
    this.emit = options.emit ?? (() => {})
    this.demo = demo
    this.chance = chance
    this.random = random
    this.body = body ?? null
    this.physics = options.physics ?? null
    this.bodyJunction = options.bodyJunction ?? false
    this.distanceScale = options.distanceScale ?? C.SCALE
    this.driveLocked = options.driveLocked ?? false
    this.perk = options.charm ?? 'ping'
    this.energyCheck()
    this.lv = level(demo ? 0 : growOf(career))

    this.world = options.world ?? this.makeWorld()
    this.p = standingPlayer(30, demo ? 0 : C.LANE)
    this.maxFront = this.p.z + (body?.front ?? FRONT)
    this.trafficState = newTrafficState(body ? body.front + body.rear : 4.6)

    // A daily challenge counts this as one of its events.
    this.eventState = newEventState(this.eR())
    this.playState = newPlayState(random, this.world.road, options.kingStart)
    ;[this.wxSaid, this.stSaid] = noticesGiven(shift)
    this.oncR = rng(this.world.seed * 31 + 17)

    this.prepareSweeps()
    this.fillRoad()
    // Sky and lamps are right in the first picture.
    this.wxTick(0)
    this.energyInit()
  }

  /** The daily challenge that is driven. Its counters are saved with the shift. */
  get daily(): DailyRun | null {
    return (!this.demo && this.shift.daily) || null
  }

  /** Runs before anything else: here a variant sets what its operations need while the drive is being built. */
  prepare(_options: SimOptions): void {}

  makeWorld(): World {
    const { shift } = this
    return new World(
      this.daily?.seed ?? Math.floor(this.chance() * 1e9),
      shift.bridgeVersion,
      shift.tunnelVersion,
      shift.energyVersion,
      shift.energyStationVersion,
      shift.taxiStationLayoutVersion,
    )
  }
}

/** What a drive can do, one table a room. A folder lists its own. */
const rooms = [
  step,
  moment,
  pose,
  weather,
  voice,
  way,
  account,
  ...carRooms,
  ...assistRooms,
  ...edgeRooms,
  ...contactRooms,
  ...accidentRooms,
  ...turningRooms,
  ...trafficRooms,
  ...highwayRooms,
  ...playRooms,
  ...roadEventRooms,
  ...lawRooms,
  ...navigationRooms,
  ...energyRooms,
  ...taxiRooms,
] as const

export interface Sim extends Operations<typeof rooms> {}
compose(Sim, ...rooms)
