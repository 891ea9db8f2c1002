// Dresses the end of a ride with the destination's own building. It comes and goes where nobody sees it: beyond the view,
// when the meter starts, and right after a turn.
import type { World } from '../../world/world'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'
import { nextChance } from './spots'
import { VENUE_BACK, type Venue, venueApply, venueLive, venueSpan, venueUndo } from './venue-layout'

/** m: from here on nothing may appear, and farther than that it may go */
const VENUE_VIEW = 720
const VENUE_UNDO_AHEAD = 900
/** m behind the car where a venue is forgotten with its road */
const BEHIND = 400
/** m by which a destination may move for its building: steps, forward and back, and the least way to it at the start */
const STEP = 5
const FORWARD = 60
const BACK = 30
const AT_START = 40

/** Which place was tried, on which road: the answer holds until one of them changes. */
interface Attempt {
  z: number
  name: string
  version: number
  last: number
}

export interface Venues {
  w: World
  /** all that still stand */
  list: Venue[]
  /** the one of this destination */
  cur: Venue | null
  tried: Attempt | null
  /** running number */
  n: number
}

/** +5, -5, +10, -10 … */
const OFFSETS = Array.from({ length: FORWARD / STEP }, (_, i) => (i + 1) * STEP).flatMap(d =>
  d <= BACK ? [d, -d] : [d],
)

const fits = (w: World, z: number, pz: number, gap: number): boolean =>
  nextChance(w, z, pz, gap) === null && venueSpan(w, z) !== null

export const venues = {
  /** The nearest place to `z` where there is room for a building; `z` itself when there is none. */
  venueNudge(z: number, least: number): number {
    const { world: w, p } = this
    if (venueSpan(w, z)) return z
    const isFar = (d: number) => d > 0 || z + d - p.z >= least
    const offset = OFFSETS.find(d => isFar(d) && fits(w, z + d, p.z, this.destGap()))
    return z + (offset ?? 0)
  },

  /** The meter is about to start: the destination may still move to where its building fits. */
  venueStart(order: TaxiOrder): void {
    const { shift, demo, p } = this
    if (shift.freight || shift.bus || demo || !order.pax.dest || order.chase) return
    this.openVenueView()
    const before = order.destZ
    const z = this.venueNudge(before, AT_START)
    if (z === before) return
    order.destZ = this.fixZ(z, p.z, this.world, true)
    const left = order.hw?.left
    if (left !== undefined) order.hw!.left = Math.max(0, left + this.shiftT(before, order.destZ))
  },

  /** The player sees another street from now on: a building may stand in it at once. */
  openVenueView(): void {
    this.rideState.isViewOpen = true
  },

  /** Lets the building follow the destination, in every step. */
  venueSync(): void {
    const isFresh = this.rideState.isViewOpen
    this.rideState.isViewOpen = false
    const state = this.venuesHere()
    const order = this.venueWanted() ? this.order! : null
    const { cur } = state
    if (cur) {
      if (order && cur.z === order.destZ && cur.name === order.pax.dest) return
      if (cur.sceneFrom - this.p.z > VENUE_UNDO_AHEAD) {
        venueUndo(this.world, cur)
        state.list = state.list.filter(venue => venue !== cur)
      }
      state.cur = null
    }
    if (!order || !this.venueUntried(state, order)) return
    if (!isFresh && order.destZ - VENUE_BACK - this.p.z < VENUE_VIEW) return
    this.buildVenue(state, order)
  },

  /** The venues of this road that still stand and are not far behind. */
  venuesHere(): Venues {
    const { world: w, p } = this
    const { rideState: ride } = this
    if (ride.venues?.w !== w) ride.venues = { w, list: [], cur: null, tried: null, n: 0 }
    const state = ride.venues
    if (state.list.length === 0) return state
    const isHere = (venue: Venue) => venue.sceneTo > p.z - BEHIND && venueLive(w, venue)
    if (!state.list.every(isHere)) {
      state.list = state.list.filter(isHere)
      if (state.cur && !isHere(state.cur)) state.cur = null
    }
    return state
  },

  /** A passenger is carried, and the destination lies straight ahead. */
  venueWanted(): boolean {
    const { order, marker, demo, shift } = this
    if (order?.stage !== 'trip' || order.chase || !order.pax.dest || marker?.kind !== 'dest') return false
    if (demo || shift.bus) return false
    const target = this.navTarget()
    return target?.w === this.world && target.turns.length === 0
  },

  /** Every destination is tried once on every state of the road. */
  venueUntried(state: Venues, { destZ: z, pax }: TaxiOrder): boolean {
    const { tried, w } = state
    const [name, version, last] = [pax.dest, w.version, w.last()]
    if (tried?.z === z && tried.name === name && tried.version === version && tried.last === last) return false
    state.tried = { z, name, version, last }
    return true
  },

  buildVenue(state: Venues, order: TaxiOrder): void {
    const { w } = state
    const { dest } = order.pax
    const id = `v${++state.n}`
    let venue = venueApply(w, order.destZ, dest, id)
    if (!venue && order.destZ - this.p.z > VENUE_VIEW) {
      const z = this.venueNudge(order.destZ, VENUE_VIEW)
      if (z === order.destZ || this.fixZ(z, this.p.z, w, true) !== z) return
      const moved = z - order.destZ
      order.destZ = z
      this.destShift(order, moved)
      this.setMarker('dest', z)
      venue = venueApply(w, z, dest, id)
      this.venueUntried(state, order)
    }
    if (!venue) return
    state.list = [...state.list.filter(old => venueLive(w, old)), venue]
    state.cur = venue
  },

  /** The destination has moved by `d` metres for its building: that belongs to the planned way, and to its time. */
  destShift(order: TaxiOrder, d: number): void {
    const { fareRoute: route, meterStop, destZ } = order
    if (!route || meterStop || !d || route.paused || route.debt > 0 || this.turnState.isWrong) return
    const leg = route.legs.length - 1
    route.legs[leg] = Math.max(0, route.legs[leg] + d)
    order.expect = Math.max(0, order.expect + this.shiftT(destZ - d, destZ))
    const guard = route.timeGuard
    if (!guard || guard.length <= 0) return
    const length = Math.max(0, guard.length + d)
    guard.seconds *= length / guard.length
    guard.length = length
  },
} satisfies TaxiRoom
