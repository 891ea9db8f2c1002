// A taxi driver gets no offers while he drives to a station, or stands in one. Afterwards it is as it was, or as he wished
// meanwhile.
import type { MapStop } from '../map/loaded'
import { C } from '../world/constants'
import type { EnergyStation } from '../world/stations/station'
import type { StationPause } from './records'
import type { EnergyRoom } from './state'

/** s to the next offer, at least */
const FIRST_OFFER = 1.5
/** m behind a station's exit after which the driver has passed it */
const PASSED = 4
/** m ahead in which the goal of an older pause is looked up */
const SEARCH = 6000

/** Road position of the station's far end. */
const exitOf = (station: EnergyStation): number => (station.layoutVersion === 2 ? station.bounds.z1 : station.zone.z1)

export const listening = {
  /** Whether orders wait for the station at all: for taxis, where stations have forecourts. */
  energyStationFlow(): boolean {
    return this.energy?.profile.career === 'taxi' && this.world.taxiStationLayoutVersion === 2
  },

  /** No orders come while the driver wants none, or a station has his attention. */
  energyHaltOrders(): void {
    const { listenPause, manualListenHalt } = this.energy!
    this.haltOrders(!!listenPause || !!manualListenHalt)
  },

  energyListenEvent(cause = ''): void {
    const pause = this.energy!.listenPause
    this.emit('energy-listen', {
      paused: !!pause,
      wasListening: pause ? pause.wasListening : !this.halt,
      stationId: pause?.stationId ?? null,
      reason: pause?.reason ?? '',
      cause,
    })
    this.emit('phone')
  },

  energyPauseListen(station: EnergyStation | MapStop, reason: StationPause['reason']): void {
    const energy = this.energy!
    const { id, name } = station
    const before = energy.listenPause
    const isSame = before?.stationId === id && before.reason === reason && !before.detached
    if (!isSame) {
      const wasListening = before ? before.wasListening : !this.halt
      energy.listenPause = { wasListening, stationId: id, stationName: name, reason }
      if ('zone' in station && !this.world.mapWorld) energy.listenPause.stationExitZ = Math.max(0, exitOf(station))
    }
    this.energyHaltOrders()
    if (!isSame) this.energyListenEvent()
  },

  energyResumeListen(cause = ''): void {
    const energy = this.energy!
    const { listenPause } = energy
    if (!listenPause) return
    energy.manualListenHalt = !listenPause.wasListening
    delete energy.listenPause
    this.energyHaltOrders()
    if (!this.halt) this.delayOffer(FIRST_OFFER)
    this.energyListenEvent(cause)
  },

  /**
   * Notes what the driver himself wishes.
   * @returns whether that is all there is to do now: orders come again when the pause ends
   */
  energyListenManual(listen: boolean): boolean {
    const { energy } = this
    if (!energy || !this.energyStationFlow()) return false
    energy.manualListenHalt = !listen
    if (!energy.listenPause) return false
    energy.listenPause.wasListening = listen
    this.energyHaltOrders()
    this.energyListenEvent()
    return listen
  },

  /** Matches the pause to where the car is. */
  energyListenSync(): void {
    if (!this.energyStationFlow() || !this.energyOn()) return
    const { p, world } = this
    const energy = this.energy!
    if (!world.mapWorld) this.energyFindGoal()
    let station: EnergyStation | null = world.energyCityStationAt(p.z, p.x)
    if (!station) {
      const { here } = this.energyNearInfo()
      if (this.energyInStation(here)) station = here
    }
    if (station) {
      this.energyPauseListen(station, 'station')
      return
    }
    const pause = energy.listenPause
    if (!pause) return
    const wasInside = pause.reason === 'station'
    if (world.mapWorld) {
      if (wasInside && !energy.session && !energy.nav) this.energyResumeListen()
    } else if (wasInside ? !energy.session : p.z > (pause.stationExitZ ?? Number.POSITIVE_INFINITY) + PASSED) {
      this.energyEndNav()
      this.energyResumeListen()
    }
  },

  /** A pause that comes from the map, or from an older game, does not know where its station ends. */
  energyFindGoal(): void {
    const { p, world } = this
    const energy = this.energy!
    const pause = energy.listenPause
    if (pause?.reason !== 'navigation' || pause.stationExitZ !== undefined) return
    const goal = world.energyStations(world.first * C.SEG, p.z + SEARCH).find(({ id }) => id === energy.nav)
    if (goal) {
      pause.stationExitZ = exitOf(goal)
      return
    }
    this.energyEndNav()
    this.energyResumeListen()
  },

  /** Nobody drives to a station any more. */
  energyEndNav(): void {
    this.energy!.nav = null
    this.energyForgetNear()
  },

  /**
   * Builds the pause anew on a new road.
   * @param samePlace the car stands where it stood
   * @param turned the driver turned off the road to the station
   */
  energyListenRestore(samePlace: boolean, turned: boolean): void {
    if (!this.energyStationFlow()) return
    const energy = this.energy!
    this.energyNoteRoad()
    this.energyForgetNear()
    if (!samePlace) {
      energy.nav = null
      const { session } = energy
      if (session && session.venue !== 'rescue') {
        energy.listenPause = {
          wasListening: energy.listenPause?.wasListening ?? !energy.manualListenHalt,
          stationId: session.stationId,
          stationName: session.stationName,
          reason: 'station',
          detached: true,
        }
        this.energyHaltOrders()
      } else {
        this.energyResumeListen(turned && energy.listenPause?.reason === 'navigation' ? 'route' : '')
      }
    }
    this.energyListenSync()
  },
} satisfies EnergyRoom
