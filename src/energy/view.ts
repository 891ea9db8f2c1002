// The energy of a drive as the screens see it. Money in minor units of 0.1 yuan, distances in km unless named metres.
import { r1 } from '../core/math'
import type { EnergyStation } from '../world/stations/station'
import { range } from './consumption'
import { options } from './refuelling'
import { rescueQuote } from './rescue'
import type { EnergyRoom } from './state'
import { type NearStations, SHOW_ZONE_LEVEL, type StationEntry, typeLabel } from './stations'
import { compatible, fullRange } from './vehicles'

/**
 * Decides more than a name: `supplyOf` turns 'ev' into the supply 'charge' and 'fuel' into 'fuel',
 * and `STATION_KINDS` lists for each kind of station which of the two it serves.
 */
export type EnergyKind = 'fuel' | 'ev'
export type StationKind = 'fuel' | 'charge' | 'combo' | 'sa' | 'sa_fuel' | 'sa_ev'
export type EnergyTone = 'normal' | 'low' | 'critical' | 'reserve'

export interface StationAhead {
  id: string
  name: string
  kind: StationKind
  typeLabel: string
  /**
   * `energyEntry` rounds this to tens of metres after applying `distanceScale`: 1234 m with a
   * scale of 1 is shown as 1230.
   */
  distanceM: number
  compatible: boolean
  fullPriceMinor: number
  navigated: boolean
  /**
   * Optional because stations found along the road by `energyEntry` carry none of these three
   * fields.
   */
  reachable?: boolean
  onRoute?: boolean
  routeSearch?: true
}

export interface StationHere {
  id: string
  name: string
  kind: StationKind
  typeLabel: string
  canOpen: boolean
  reason: string
  /**
   * Whole metres without a sign and without `distanceScale`, so a station 20 m behind the car
   * reads the same as one 20 m ahead.
   */
  distanceM: number
  inStation: boolean
  hasBays: boolean
  contactRequired: boolean
  atBay: boolean
  /**
   * Null when the station doesn't serve the vehicle or when each of its options is disabled.
   */
  preview: { label: string; targetLevel: number; priceMinor: number; minutes: number; rangeKm: number } | null
}

export interface RefuelOption {
  id: string
  label: string
  targetLevel: number
  priceMinor: number
  minutes: number
  disabled: boolean
  reason: string
}

export interface RefuelSessionView {
  phase: 'choose' | 'running' | 'done'
  stationName: string
  typeLabel: string
  venue?: string
  vehicleLabel: string
  isEv: boolean
  fromLevel: number
  targetLevel: number
  level: number
  paidMinor: number
  minutesDone: number
  minutesTotal: number
  option: string | null
  options: RefuelOption[]
  warning: string
  rangeFromKm: number
  rangeToKm: number
  receipt: { paidMinor: number; toLevel: number; rangeKm: number; minutes: number } | null
}

export interface EnergyView {
  enabled: true
  career: string
  kind: EnergyKind
  fuel: string
  label: string
  level: number
  percent: number
  /**
   * `rangeKm` and `reserveKm` share one figure: in reserve the first is 0 and the second holds the
   * km left, otherwise it is the other way round.
   */
  rangeKm: number
  reserve: boolean
  reserveKm: number
  tone: EnergyTone
  vehicleName: string
  vehicleId: string
  badge: boolean
  nearOpen: boolean
  near: { onHighway: boolean; routeSearch: boolean; ahead: StationAhead[]; here: StationHere | null }
  session: RefuelSessionView | null
  stranded: {
    isEv: boolean
    priceMinor: number
    minutes: number
    carrying: boolean
    /**
     * True as soon as a session exists beside the stranding; until then `energyRescue` can still
     * be called.
     */
    waiting: boolean
    progress: number
  } | null
  /** taking orders rests while the taxi refuels */
  trip: {
    paused: boolean
    stationId: string | null
    stationName: string
    inStation: boolean
    reason: '' | 'station' | 'navigation'
    wasListening: boolean
    /**
     * Both are present only while the pause is for navigation and the station is among those ahead
     * with a known road position.
     */
    targetZ?: number
    distanceM?: number
  } | null
  navTo: { id: string; name: string; kind: StationKind; z: number; distanceM: number } | null
}

/** Rows of the list on the phone: more where the driver has a choice of roads. */
const LISTED = { road: 2, map: 3 }

/**
 * The tests run from the lowest limit up and each limit belongs to the lower tone: 0.08 is
 * 'critical', 0.25 is 'low', 0.26 is 'normal'. Changing their order would hide the narrower tones
 * behind 'low'.
 */
const toneOf = (level: number): EnergyTone =>
  level <= 0 ? 'reserve' : level <= 0.08 ? 'critical' : level <= 0.25 ? 'low' : 'normal'

/** The stations that are worth showing; others only fill up the list, so that the driver sees why he can't go there. */
function listed(ahead: readonly StationEntry[], onMap: boolean): StationAhead[] {
  const usable = ahead.filter(station => station.compatible)
  // On the map the chosen station moves to the front, so that cutting the list to three rows can't
  // drop it. On the road the order of the search stays as it is.
  const shown = onMap
    ? [...usable.filter(({ navigated }) => navigated), ...usable.filter(({ navigated }) => !navigated)]
    : usable
  const rows = shown.slice(0, onMap ? LISTED.map : LISTED.road)
  // Measured against the road's two rows even on the map: one usable station leaves room for one
  // unsuitable one, two or more leave none. Without the lower bound of 0, three map rows would
  // give `slice(0, -1)` and let unsuitable stations in.
  const others = ahead.filter(station => !station.compatible).slice(0, Math.max(0, LISTED.road - rows.length))
  // Takes off what only the drive needs, above all the whole `station` record, so that the screens
  // get plain `StationAhead` rows.
  return [...rows, ...others].map(({ station, z, needKm, stop, ...row }) => row)
}

/**
 * Asking for the view is not a pure read: `energyNearInfo` may search again once its last result
 * is stale, and `energyOptions` fills its cache for a new session.
 */
export const energyScreen = {
  /** What a career has to say about refuelling now. */
  energyWarning(): string {
    return ''
  },

  /** Null when the way is paid by distance. */
  energyView(): EnergyView | null {
    const { energy, car, world, p } = this
    if (!energy || energy.offAt) return null
    const { profile, level, nav } = energy
    const { reserve, km } = range(energy, profile)
    // One search result feeds the list, the station at hand, `navTo` and the pause, so they agree
    // with each other within a view.
    const near = this.energyNearInfo()
    // A station on a stretch of the map that isn't built yet has no `z`. It stays in the list, but
    // gives no `navTo`; the `goal.z!` below relies on this check.
    const goal = near.ahead.find(({ id, z }) => id === nav && z !== null)
    // During a session or when stranded, both the station at hand and `navTo` are withheld; the
    // stations ahead are still listed.
    const isFree = !energy.session && !energy.stranded
    return {
      enabled: true,
      career: profile.career,
      kind: profile.kind,
      fuel: profile.fuel,
      label: profile.label,
      level,
      percent: Math.round(level * 100),
      rangeKm: reserve ? 0 : r1(km),
      reserve,
      reserveKm: reserve ? r1(km) : 0,
      tone: toneOf(level),
      vehicleName: car.name ?? '',
      vehicleId: car.id ?? '',
      badge: level <= 0.25,
      nearOpen: this.energyState.isListOpen,
      near: {
        onHighway: !!world.segAt(p.z)?.hw,
        routeSearch: !!world.mapWorld,
        ahead: listed(near.ahead, !!world.mapWorld),
        here: isFree && near.here && this.energyShowsHere(near.here) ? this.energyHereView(near.here) : null,
      },
      session: this.energySessionView(),
      stranded: this.energyStrandedView(),
      trip: this.energyPauseView(near),
      navTo:
        isFree && goal
          ? { id: goal.id, name: goal.name, kind: goal.kind, z: goal.z!, distanceM: goal.distanceM }
          : null,
    }
  },

  /** Whether the driver may want to know that a station is at hand. */
  energyShowsHere(station: EnergyStation): boolean {
    // With a level of 0.8 a city station is mentioned only if one of the other conditions holds;
    // at 0.6 or below the level alone is enough.
    const { level, nav } = this.energy!
    return (
      level <= SHOW_ZONE_LEVEL ||
      this.energyShowAll() ||
      station.id === nav ||
      this.energyState.isListOpen ||
      station.venue === 'sa' ||
      this.energyStationFlow()
    )
  },

  energyHereView(station: EnergyStation): StationHere {
    const { profile, level } = this.energy!
    const { id, name, kind, venue } = station
    const isFlowing = this.energyStationFlow()
    const serves = compatible(kind, profile)
    // `energyOpen` asks the same question before it begins a session, so `canOpen` and `reason`
    // follow the rule that will decide.
    const { ok, reason } = this.energyCanOpen(station)
    const carrying = this.energyOrderStage() === 'trip'
    const place = { venue, carrying, needKm: this.energyNeedKm() }
    // Worked out from the present level at each call, so the preview moves with it. Once a session
    // is open, `energyOptions` keeps its list from `fromLevel` instead. The first option that
    // isn't disabled is also the one `energyOpen` selects.
    const option = serves ? options(profile, level, place).find(({ disabled }) => !disabled) : null
    return {
      id,
      name,
      kind,
      typeLabel: typeLabel(kind),
      canOpen: ok,
      reason,
      distanceM: Math.round(Math.abs(station.z - this.p.z)),
      inStation: this.energyInStation(station),
      hasBays: station.layoutVersion === 2,
      contactRequired: isFlowing && venue === 'city',
      atBay: isFlowing && serves && this.energyTouches(this.energyBay(station)?.zone ?? station.zone),
      preview: option
        ? {
            label: option.label,
            targetLevel: option.targetLevel,
            priceMinor: option.priceMinor,
            minutes: option.minutes,
            rangeKm: r1(option.targetLevel * fullRange(profile)),
          }
        : null,
    }
  },

  energySessionView(): RefuelSessionView | null {
    const { profile, session } = this.energy!
    // A rescue is shown through `energyStrandedView` instead.
    if (!session || session.venue === 'rescue' || session.phase === 'cancelled') return null
    const { phase, option, fromLevel, level, paidMinor, minutesDone, minutesTotal } = session
    const choices = this.energyOptions()
    const chosen = choices.find(({ id, disabled }) => id === option && !disabled) ?? choices.find(one => !one.disabled)
    // While choosing, the target follows the chosen option, or stays at `fromLevel` if none can be
    // chosen. Afterwards the session's own target counts.
    const targetLevel = phase === 'choose' ? (chosen?.targetLevel ?? fromLevel) : session.targetLevel
    // A level of 0.5 with a range of 480 km and a `mult` of 1 gives 240 km.
    const rangeAt = (at: number) => r1(at * fullRange(profile))
    return {
      phase,
      stationName: session.stationName,
      typeLabel: typeLabel(session.stationKind as StationKind),
      venue: session.venue,
      vehicleLabel: `${this.car.name} · ${profile.fuel}`,
      isEv: profile.kind === 'ev',
      fromLevel,
      targetLevel,
      level,
      paidMinor,
      minutesDone,
      minutesTotal,
      option,
      options: choices,
      warning: this.energyPassengerNote(session.orderStage),
      rangeFromKm: rangeAt(fromLevel),
      rangeToKm: rangeAt(targetLevel),
      receipt:
        phase === 'done'
          ? { paidMinor, toLevel: level, rangeKm: rangeAt(level), minutes: Math.max(1, Math.round(minutesDone)) }
          : null,
    }
  },

  energyPassengerNote(stage: string): string {
    // Matches `energyStart`, which lowers the comfort, and `energyIdle`, which moves the fare's
    // clock along so that the stop isn't charged.
    if (stage === 'trip') return '乘客在车上：补能期间不计费，乘客感受会下降'
    if (stage === 'pickup' && this.order) return '乘客正在等你，补能期间等待时间照算'
    return this.energyWarning()
  },

  energyStrandedView(): EnergyView['stranded'] {
    const { profile, stranded, session } = this.energy!
    if (!stranded) return null
    // Quoted from the profile, not the session, so the price can be shown before a rescue is
    // called.
    const { priceMinor, minutes } = rescueQuote(profile)
    return {
      isEv: profile.kind === 'ev',
      priceMinor,
      minutes: Math.round(minutes),
      carrying: this.energyOrderStage() === 'trip',
      waiting: !!session,
      progress: session ? Math.min(1, session.minutesDone / session.minutesTotal) : 0,
    }
  },

  energyPauseView({ ahead }: NearStations): EnergyView['trip'] {
    if (!this.energyStationFlow()) return null
    const pause = this.energy!.listenPause
    // A pause at a station has no way left to show, so only one for navigation looks for its
    // target.
    const goal = pause?.reason === 'navigation' ? ahead.find(({ id, z }) => id === pause.stationId && z !== null) : null
    // Without a pause the fields fall back to empty values, and `wasListening` tells whether the
    // taxi is taking orders now, read from `halt`.
    return {
      paused: !!pause,
      stationId: pause?.stationId ?? null,
      stationName: pause?.stationName ?? '',
      inStation: pause?.reason === 'station' && !pause.detached,
      reason: pause?.reason ?? '',
      wasListening: pause ? pause.wasListening : !this.halt,
      ...(goal && { targetZ: goal.z!, distanceM: goal.distanceM }),
    }
  },
} satisfies EnergyRoom
