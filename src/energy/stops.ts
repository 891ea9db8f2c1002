// What the driver does about fuel and charge: looks for a station, drives there, fills up, calls a rescue, or switches it all
// off. An operation whose time has not come answers false and changes nothing.
import { r1 } from '../core/math'
import { CLOCK_RATE } from '../sim/moment'
import type { EnergyReceipt } from './receipts'
import { post } from './receipts'
import { carryOver, countReceipt, disableShift, newShift, writeBack } from './records'
import { newSession, options, select, start, stop } from './refuelling'
import { rescueSession } from './rescue'
import type { EnergyRoom } from './state'
import { compatible } from './vehicles'
import type { RefuelOption } from './view'

/** What it takes off the comfort of a passenger on board: refuelling once a ride, a rescue every time. */
const MOOD = { ev: 30, fuel: 15, rescue: 40 }

export const stops = {
  /** What can be chosen in the open session. It is worked out once: prices don't change under the driver's finger. */
  energyOptions(): RefuelOption[] {
    const { energyState: state } = this
    const session = this.energy?.session
    if (!session || session.venue === 'rescue') return []
    if (state.options?.seq !== session.seq) {
      const place = {
        venue: session.venue,
        carrying: session.orderStage === 'trip',
        needKm: this.energyNeedKm(),
      }
      state.options = { seq: session.seq, list: options(this.energy!.profile, session.fromLevel, place) }
    }
    return state.options.list
  },

  /** Opens or closes the list of stations. */
  energyNearby(open = true): void {
    if (!this.energyOn()) return
    this.energyState.isListOpen = open
    this.energyForgetNear()
  },

  /** Takes the list from the phone; what it has found still holds. */
  energyCloseList(): void {
    this.energyState.isListOpen = false
  },

  /** Drives to a station. */
  energyNav(id: string): boolean {
    if (!this.energyOn()) return false
    if (this.world.mapWorld ? !this.energyNavOnMap(id) : !this.energyNavOnRoad(id)) return false
    this.energy!.nav = id
    this.energyForgetNear()
    this.energyFrame()
    return true
  },

  energyNavOnRoad(id: string): boolean {
    if (!this.energyStationFlow()) return true
    // A new road ends the way to every station, so it must be noticed before there is a new one.
    if (this.energyRoadChanged()) this.energyOnRoadChange()
    const { ahead, here } = this.energyNearInfo(true)
    const entry = ahead.find(station => station.id === id && station.compatible)
    const station = entry?.station ?? (here?.id === id ? here : null)
    if (!station || !compatible(station.kind, this.energy!.profile)) return false
    this.energyPauseListen(station, this.energyInStation(station) ? 'station' : 'navigation')
    return true
  },

  energyCancelNav(): boolean {
    if (!this.energyOn() || this.energy!.session) return false
    this.energyEndNav()
    if (this.world.mapWorld) {
      this.energyCancelOnMap()
    } else if (this.energyStationFlow()) {
      this.energyListenSync()
      if (this.energy!.listenPause?.reason === 'navigation') this.energyResumeListen()
    }
    this.energyFrame()
    return true
  },

  /** Begins to refuel at the station at hand. */
  energyOpen(id: string): boolean {
    const { energy, p, shift } = this
    if (!energy || !this.energyOn() || energy.session || energy.stranded) return false
    const { here } = this.energyNearInfo(true)
    if (here?.id !== id || !this.energyCanOpen(here).ok) return false
    if (this.energyStationFlow()) this.energyPauseListen(here, 'station')
    energy.session = newSession({
      seq: ++energy.seq,
      stationId: here.id,
      stationName: here.name,
      venue: here.venue,
      stationKind: here.kind,
      orderStage: this.energyOrderStage(),
      level: energy.level,
      clock: shift.clock,
    })
    this.energyState.options = null
    const first = this.energyOptions().find(option => !option.disabled)
    if (first) energy.session = select(energy.session, energy.profile, first)
    p.v = p.thr = 0
    this.energyCloseList()
    this.emit('energy-session', 'choose')
    return true
  },

  /** The option of this id, while it can be chosen. */
  energyChoice(id: string | null): RefuelOption | null {
    if (this.energy?.session?.phase !== 'choose') return null
    return this.energyOptions().find(option => option.id === id && !option.disabled) ?? null
  },

  energySelect(id: string): boolean {
    const option = this.energyChoice(id)
    if (!option) return false
    const energy = this.energy!
    energy.session = select(energy.session!, energy.profile, option)
    return true
  },

  energyStart(): boolean {
    const { energy, order } = this
    const option = this.energyChoice(energy?.session?.option ?? null)
    if (!energy || !option) return false
    const session = start(select(energy.session!, energy.profile, option))
    if (session.orderStage === 'trip' && order && !session.moodApplied) {
      if (!order.energyMoodApplied) order.comfort = Math.max(0, order.comfort - MOOD[energy.profile.kind])
      order.energyMoodApplied = session.moodApplied = true
    }
    energy.session = session
    this.emit('energy-session', 'running')
    return true
  },

  /** Ends refuelling early; what was filled is paid. */
  energyStop(): boolean {
    const energy = this.energy
    if (energy?.session?.phase !== 'running' || energy.session.venue === 'rescue') return false
    energy.session = stop(energy.session, energy.profile)
    this.energyPost()
    return true
  },

  /** Goes without having refuelled. */
  energyLeave(): boolean {
    if (this.energy?.session?.phase !== 'choose') return false
    this.energyCloseSession()
    return true
  },

  /** Drives on after refuelling. */
  energyDone(): boolean {
    const energy = this.energy
    if (energy?.session?.phase !== 'done' || !energy.session.posted) return false
    if (!this.energyStationFlow()) energy.nav = null
    this.energyCloseSession()
    return true
  },

  energyCloseSession(): void {
    this.energy!.session = null
    this.energyState.options = null
    this.energyForgetNear()
    if (this.world.mapWorld) this.energyCancelNav()
    this.energyListenSync()
    this.emit('energy-session', 'none')
  },

  energyRescue(): boolean {
    const { energy, order, shift } = this
    if (!energy?.stranded || energy.session) return false
    const orderStage = this.energyOrderStage()
    const session = rescueSession({ seq: energy.stranded.seq, orderStage, clock: shift.clock }, energy.profile)
    if (orderStage === 'trip' && order) {
      order.comfort = Math.max(0, order.comfort - MOOD.rescue)
      session.moodApplied = true
    }
    energy.session = session
    this.emit('energy-session', 'rescue')
    return true
  },

  /** Books a finished session, once. */
  energyPost(): EnergyReceipt | null {
    const { career, shift, p } = this
    const energy = this.energy!
    const posted = post(energy, shift.clock)
    if (!posted) return null
    const { receipt } = posted
    const isRescue = receipt.kind === 'rescue'
    Object.assign(energy, posted.state)
    this.energyCharge(receipt.paidMinor)
    countReceipt(career, receipt)
    writeBack(career, energy)
    this.energyForgetNear()
    if (isRescue) {
      p.gear = 'D'
      this.forgetGear()
      energy.session = null
      this.energyState.options = null
    }
    this.emit('energy-done', receipt)
    if (isRescue) this.emit('energy-session', 'none')
    return receipt
  },

  energyCharge(minor: number): void {
    const { today } = this.shift
    today.energy = r1(today.energy + minor / 10)
  },

  /** Switches it off for the rest of the shift: from now on the way is paid by distance. */
  energyDisable(): { ok: true } | { error: string } {
    const { energy, shift, career } = this
    const answer = disableShift(energy, { clock: shift.clock, km: shift.today.km })
    if (!energy || answer.error !== undefined) return { error: answer.error! }
    Object.assign(energy, answer.state)
    if (this.world.mapWorld) this.energyCancelOnMap()
    if (this.energyStationFlow()) this.energyResumeListen()
    this.energyZone = null
    this.energyCloseList()
    this.energyState.options = null
    writeBack(career, energy)
    this.emit('energy-off', energy.offAt!)
    return { ok: true }
  },

  /** The taxi driver has changed cars: the new one has a level of its own, the shift keeps its receipts. */
  energySwitchCar(): void {
    const { energy, career } = this
    const key = this.energyKey()
    if (!energy || key === energy.key) return
    writeBack(career, energy)
    Object.assign(energy, carryOver(energy, newShift(career, key, { clover: this.ordinaryCharm('clover') })))
    this.energyForgetNear()
    if (this.energyStationFlow()) this.energyCancelNav()
  },

  /** The same, after the save has moved the level along: the way to a station ended with the old car. */
  energyDriveOn(): void {
    this.energyForgetNear()
    if (!this.energyStationFlow()) return
    this.energyHaltOrders()
    this.energyFrame()
  },

  /** The passengers' time goes on while the taxi refuels. */
  energyIdle(minutes: number): void {
    const { order } = this
    if (order?.stage === 'pickup') {
      order.wait += minutes / CLOCK_RATE
      if (order.wait > order.patience) this.pickupTimeout()
    } else if (order?.stage === 'trip' && order.fareRoute) {
      // Nobody pays for standing at a pump.
      order.fareRoute.clock += minutes
    }
  },
} satisfies EnergyRoom
