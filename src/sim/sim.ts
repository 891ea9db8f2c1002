// One drive: everything that is true of it, and the list of what it can do. `step.ts` says how a moment passes.
//
// Units are metres, seconds and radians, money is yuan. Short names: `z` along the road, `x` to its right, `v` speed,
// `t` time, `th` heading in the world, `psi` heading relative to the road.

import type { Career, DailyRun } from '../career/record'
import { compose, type Operations } from '../core/compose'
import { type Random, rng } from '../core/random'
import type { Interrupted, StationGoal } from '../energy/on-map'
import type { ShiftEnergy } from '../energy/records'
import { energyRooms } from '../energy/rooms'
import type { NearStations } from '../energy/stations'
import type { RefuelOption } from '../energy/view'
import type { MapNavigation } from '../map/loaded'
import type { BrakeEpisode } from '../taxi/comfort/hard-brakes'
import { growOf, type Level, level } from '../taxi/driver/tiers'
import type { TaxiCar, Vehicle } from '../taxi/garage/cars'
import type { Venues } from '../taxi/orders/venues'
import { taxiRooms } from '../taxi/rooms'
import type { StopMarker, StopZone, TaxiOffer, TaxiOrder } from '../taxi/types'
import { C } from '../world/constants'
import type { Intersection } from '../world/junction'
import type { Obstacle } from '../world/segments'
import type { RoadRect } from '../world/stations/station'
import { World } from '../world/world'
import { accidentRooms } from './accident/rooms'
import type { Impact, VerdictContact, VerdictEntry } from './accident/verdicts'
import { account } from './account'
import type { AebStop } from './assists/assists'
import type { BlindSpotLamp } from './assists/blind-spot'
import type { Threat } from './assists/emergency-braking'
import { assistRooms } from './assists/rooms'
import type { StreetWalker } from './assists/sidewalk'
import type { KnownBounds } from './car/body'
import { type Drivetrain, idle, type LongPhysics } from './car/drivetrain'
import { carRooms } from './car/rooms'
import { FRONT } from './contact/boxes'
import { contactRooms } from './contact/rooms'
import type { Hittable } from './contact/targets'
import type { TrailSpot } from './contact/tow'
import { edgeRooms } from './edges/rooms'
import type { Blink, Emit } from './events'
import { highwayRooms } from './highway/rooms'
import { lawRooms } from './law/rooms'
import { newMapState } from './map-state'
import { moment } from './moment'
import { navigationRooms } from './navigation/rooms'
import type { KnownPreview } from './navigation/target-preview'
import { nothingSaid } from './navigation/voice-prompts'
import { playRooms } from './play/rooms'
import { pose } from './pose'
import { newEncounter } from './road-events/ambulance'
import { roadEventRooms } from './road-events/rooms'
import type * as state from './state'
import { standingPlayer } from './state'
import { step } from './step'
import type { GhostCar, OncomingCar, TrafficCar } from './traffic/car'
import type { Seen } from './traffic/ghosts/step'
import { KeptList } from './traffic/kept-list'
import { LeaderIndex } from './traffic/leader-index'
import { trafficRooms } from './traffic/rooms'
import { type Crosser, newCrosser } from './traffic/world-ahead'
import { turningRooms } from './turning/rooms'
import type { TurnLine } from './turning/turn-line'
import type { TurnApproach } from './turning/turn-speed'
import { voice } from './voice'
import { way } from './way'
import { noticesGiven, weather } from './weather'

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
  demo: boolean
  chance: Random
  random: Random
  body: state.LongBody | null
  physics: LongPhysics | null
  bodyJunction: boolean
  distanceScale: number
  driveLocked: boolean | ((sim: Sim) => boolean)
  /** id of the charm on the mirror */
  perk: string
  /** the driver's level, fixed for the shift */
  lv: Level

  // The road and the car on it
  world: World
  p: state.Player
  t = 0
  /** m driven in all (long vehicles) and in the last step */
  distanceM = 0
  lastDistanceM = 0
  /** road position of the car's front: the furthest ever, and after the last step */
  maxFront: number
  prevFront: number
  /** a gear to engage once the car stands */
  gearWant: state.Gear | null = null
  /** the car may not drive now (passengers, doors), and the accelerator is pressed all the same */
  gearLock = false
  _gasLocked = false
  /** the player knows the reverse gear, or was told */
  revHint = false
  /** s on the brake at a standstill */
  holdT = 0
  /** what the vehicle can do in this step */
  drive: Drivetrain = idle()
  /** energy use at the end of the speed range, as a factor */
  speedDrain = 1
  /** m/s, engine limit on the motorway; 0 elsewhere */
  vTop = 0

  // Assists
  /** km/h, 0 while the cruise control is off; and its limit */
  cruiseKmh = 0
  cruiseMaxKmh = 200
  /** the automatic emergency brake holds the car; what for, and how it has stood since */
  aebActive = false
  _aebTarget: Threat | null = null
  _aebStop: AebStop | null = null
  /** who walks along the street now: whoever moves them enters them here */
  assistPedestrians: readonly StreetWalker[] = []
  /** braking fills the battery until then (s), and by how much it still may (share of a full one) */
  regenUntil = 0
  _regenCredit = 0
  /** the mirror's lamps, and until when (s) each stays lit */
  blindSpot: Record<'l' | 'r', BlindSpotLamp> = { l: 0, r: 0 }
  _bs = { until: [0, 0] }

  // Junctions and assisted turns
  /** the junction in whose frame the car moves freely (real handling) */
  junction: { it: Intersection } | null = null
  /** inside a junction whose direction is still open */
  _inJ = false
  /** the pose with which a junction is left, during that call */
  _exitPose: state.WorldPose | null = null
  /** the junction being turned at, until 5 m behind it, and the line through it */
  turnIt: Intersection | null = null
  _turnPath: TurnLine | null = null
  /** the driver visibly steers into a turn that is still to come */
  _turnIntent = false
  /** at the decision: when, the car's yaw rate (rad/s), the side, the entry speed (m/s) */
  _turnPathT = 0
  _turnYaw0 = 0
  _turnSign: -1 | 0 | 1 = 0
  _turnV0 = 0
  /** km/h allowed there */
  _turnLim = 0
  /** road position before which a turn may still reach over the yellow line */
  turnGrace = Number.NEGATIVE_INFINITY
  _turnAt: state.TakenTurn | null = null
  _missedTurn: state.MissedTurn | null = null
  /** the junction ahead, and the speed (m/s) with which it is approached */
  _approachIt: Intersection | null = null
  _approachV = 0
  /** the line of the turn that the navigation asks for, before it is decided */
  _turnApproach: TurnApproach | null = null
  /** what the turn ahead asks of the pedals */
  _slowIn: state.SlowIn = { cap: 0, decel: 0, max: 0 }
  /** passengers take the car as still turning up to this road position */
  _turnCalmZ = Number.NEGATIVE_INFINITY
  /** m, the lane that a truck's front wheels keep through the turn */
  _bodyLane: number | null = null
  /** drift angle of the view and the tyre sound (rad), its rate and its target */
  drift = 0
  _driftVel = 0
  _driftT = 0
  /** largest drift of this turn; its tip is lost */
  _driftPeak = 0
  _driftBad = false

  // Contact
  /** s until another crash may be booked, and another bump felt */
  crashCd = 0
  bumpCd = 0
  /** when the player last crashed into a car, and the last impact */
  crashT = Number.NEGATIVE_INFINITY
  _hit: Impact | null = null
  /** judged collisions of the last minute, and who was hit and may still be touched */
  _hitLog: number[] = []
  _contacts: VerdictContact[] = []
  /** verdicts that wait for the phone, the one on it, and the number of the last */
  verdicts: VerdictEntry[] = []
  verdictView: VerdictEntry | null = null
  verdictSeq = 0
  /** while the driver brakes: had he a reason? And when he last braked hard without one */
  _brakeEp: { reason: boolean } | null = null
  _hardBrakeT = Number.NEGATIVE_INFINITY
  /** what the car slid along last, and when */
  _sideContact: Hittable | null = null
  _sideContactT = Number.NEGATIVE_INFINITY
  /** s of pushing against something, and where that began */
  escapeWait = 0
  _escapeAnchor: state.WorldPose | null = null
  /** no escape, and no look for one, before these times */
  escapeCooldown = 0
  escapeRetryAt = 0
  /** this step ends with an escape */
  _escapePending = false
  /** driven places, the last at the end: a tow may return there */
  _towTrail: TrailSpot[] = []
  /** parked cars that were hit and want to leave */
  parkedLeaving: Obstacle[] = []
  /** off the road in the last step */
  onWalk = false
  /** something stopped or redirected the car in this step */
  _contactBlocked = false
  /** a neighbour holds the car outside a narrowing kerb */
  _curbPinned = false
  /** until then nothing turns the car back towards the road */
  _contactAssistUntil = 0
  /** the driver backs out with the accelerator */
  _escapeReverse = false
  /** a long body cuts the kerb in a right turn, until it stands inside again */
  _curbCut = false
  /** where this step began, on the road; whoever puts the car elsewhere moves it along */
  _stepFrom = { z: 30, x: 0, psi: 0 }
  _bounds: KnownBounds = { z: Number.NaN, x: 0, psi: 0, bounds: null }
  /** the move of this step in the world, null for long bodies and a car that drives itself */
  _manualSweep: { from: state.WorldPose; to: state.WorldPose } | null = null
  /** before the collisions of this step: speed and whether the car was off the road, and the driver's braking */
  _frame = { v: 0, walk: false }
  _passengerBrakeSample = { pressing: false, v: 0 }
  /** m/s² sideways on a passenger, and the braking that he feels */
  _rideLoad = 0
  _passengerBrake: BrakeEpisode | null = null

  // Feel, for the eye only
  /** shake of the view, fading */
  shake = 0
  /** m, lift of the view off the road and over rumble strips */
  bump = 0
  rumble = 0
  /** charm on the mirror: angle and rate */
  sway = 0
  swayV = 0
  roll = 0

  // The taxi trade
  order: TaxiOrder | null = null
  offer: TaxiOffer | null = null
  /** s to the next offer */
  idleT = 1.5
  /** takes no new orders */
  halt = false
  /** the clock has passed the shift's end; the shift is over */
  ending = false
  over = false
  marker: StopMarker | null = null
  zone: StopZone | null = null
  /** buildings of destinations; the view is open for a new one in the next step */
  _venue: Venues | null = null
  _venueFresh = false
  /** the road is being planned anew after a wrong turn */
  _wrongTurn = false
  /** where the target will stand behind the next turns, and what the navigation has said */
  _pv: KnownPreview | null = null
  _nv = nothingSaid()

  // Style and the top mode
  /** style moves in a row, and green lights in a row */
  streak = 0
  combo = 0
  kingPts: number
  king: state.KingMode | null = null
  /** the street whose visit is counted, and style moves on it */
  road: string
  roadPts = 0

  // Events on the road
  /** s to the next event; no ambulance before that time */
  evT: number
  ambNext: number
  amb: TrafficCar | null = null
  ambS = newEncounter()
  ebike: state.Ebike | null = null
  /** looks left for a shop that a rider can come out of, and s since the last */
  ebTry = 0
  ebTryT = 0
  /** roadworks already announced, by road position */
  warned: Record<number, boolean> = {}
  race: state.StreetRace | null = null
  raceCome: state.StreetRaceCall | null = null
  /** s to the next look for a racer */
  raceCd: number
  rage: TrafficCar | null = null
  rageS: state.RageEncounter | null = null
  /** one has reached the player: no other comes in this drive */
  rageDone = false

  // Signals and lamps
  blink: Blink = 0
  blinkAuto = false
  /** the driver has set it, or taken it over; when it came on */
  blinkMan = false
  blinkOnT = Number.NEGATIVE_INFINITY
  /** s left of a short signal, 0 for a latched one; it stands while a finger holds the lever */
  blinkFlash = 0
  blinkHold = false
  /** s since the lever began to come back; for which the car has kept its lane; for which the signal has no purpose */
  blinkDone = 0
  blinkCalm = 0
  blinkStale = 0
  /** the junction ahead for which the signal of a lane change stays on */
  blinkKeep: Intersection | null = null
  /** the side that the navigation has the car signal; when a signal was praised last */
  _navD: Blink = 0
  _sigT = -99
  /** side and time of the signal switched off last */
  blinkOffD: Blink = 0
  blinkOffT = -9
  /** side and time of the last turn of the wheel */
  _laneSignalD: Blink = 0
  _laneSignalT = Number.NEGATIVE_INFINITY
  /** told in this drive: signal in time; a double flash moves cars */
  _sigTip = false
  _staleTip = false
  _flashTip = false
  /** lane of the last step, -1 left to 1 right; when the car came there, and when by driving, signalled or not */
  laneIdx: number | null = null
  _laneSince = Number.NEGATIVE_INFINITY
  _laneChangeT = Number.NEGATIVE_INFINITY
  _laneChangeSig = false
  /** 0 off, 1 dipped, 2 high */
  lamp: 0 | 1 | 2 = 0
  hi = false
  dip = false
  hiT = 0
  /** s left of a flash, and when the last began */
  flashT = 0
  flashLast = -9
  flashCd = 0
  flashRageCar: TrafficCar | null = null
  flashRageN = 0
  flashRageAt = -99
  /** when the horn sounded last */
  _hornT = Number.NEGATIVE_INFINITY

  // Weather, each 0 to 1
  wet = 0
  gloom = 0
  storm = 0
  snow = 0
  snowCover = 0
  snowRisk = 0
  /** factor on braking and cornering */
  grip = 1
  /** s to the next bolt; a bolt whose thunder is still to come */
  boltT = 3
  boom: { t: number; near: number } | null = null
  /** how far the notices have gone: a resumed shift repeats none */
  wxSaid: number
  stSaid: number

  // Traffic
  /** in the player's direction, towards him, and those that left his road */
  cars: TrafficCar[] = []
  onc: OncomingCar[] = []
  ghosts: GhostCar[] = []
  /** the oncoming traffic's own stream: everyone meets the same cars in a daily challenge */
  oncR: Random
  /** s for which a new street is still filled with them, and from where */
  oncFillT = 0
  oncFillZ = 0
  yelT = -9
  /** the stream of a career that stores its traffic's chance */
  trafficR: Random | null = null
  /** who drives across the road now, for those who drive along it */
  xNear: Crosser[] = []
  _crossers = new KeptList(newCrosser)
  /** whether a camera sees a vehicle; set by whoever shows the drive */
  sees: ((car: Seen) => boolean) | null = null
  /** stands for the player where traffic looks for the car ahead */
  _ps: { z: number; len: number }
  /** of the last such look: the speed of the car ahead, and whether it is the player */
  _lv = 0
  _lp = false
  /** the speed of the last one found off the road, and before a cross-street car */
  _wv = 0
  _xv = 0
  _leaders = new LeaderIndex()
  /** the player is so slow that he blocks every lane he covers */
  _spanLead = false
  /** s for which a car has stood behind the player, and has been locked with him */
  _stopWait = new WeakMap<TrafficCar, number>()
  _locked = new WeakMap<TrafficCar, number>()

  // Motorway and energy
  /** kind of the motorway piece under the car, '' in the city */
  hz = ''
  /** s on the emergency lane */
  shT = 0
  toll: state.TollBarrier | null = null
  /** fuel or charge of this shift: the record in `shift`, so that every save holds it; null where the way is paid instead */
  energy: ShiftEnergy | null = null
  /** the bay to stop in, painted on the ground */
  energyZone: (RoadRect & { col: string }) | null = null
  /** the list of stations lies on the phone */
  energyNearOpen = false
  /** the last search for stations, and how far ahead it looked (m) */
  _enNear: NearStations | null = null
  _enNearT = 0
  _enLook = 6000
  /** the road for the last search may not be laid so far yet */
  _enLaying = false
  /** what can be chosen in the session with this number */
  _enOptions: { seq: number; list: RefuelOption[] } | null = null
  /** the road for which all this holds */
  _enWorld: World | null = null
  _enRoadVersion = 0
  /** on the map: the route that is followed, and what goes with it */
  nav: MapNavigation | null = null
  readonly mapState = newMapState()
  /** on the map: the station driven to, the navigation that it interrupted, and the one that is to go on */
  _energyNavTarget: StationGoal | null = null
  _energyResumeNav: MapNavigation | null = null
  _energyResumeGoal: Interrupted | null = null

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
    this.road = this.world.road
    this.p = standingPlayer(30, demo ? 0 : C.LANE)
    this.maxFront = this.prevFront = this.p.z + (body?.front ?? FRONT)
    this._ps = { z: 0, len: body ? body.front + body.rear : 4.6 }
    this.kingPts = options.kingStart ?? 0

    // A daily challenge counts this as one of its events.
    const events = this.eR()
    this.evT = 25 + events() * 15
    this.ambNext = 150 + events() * 90
    this.raceCd = 20 + random() * 20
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
