// What all drives on the seven-city map have in common: the navigation, and the place where they go on after the game was
// closed. A career may come before the map does, so the navigation is looked up at each call.

import { compose } from '../core/compose'
import { type CityMap, cityMap } from '../map/loaded'
import type { StartSpot } from '../map/network/types'
import type { ResumeSpot } from '../map/road/records'
import type { MapNavigation } from '../map/routes/types'
import { C } from '../world/constants'
import { nearestLane } from '../world/lanes'
import type { World } from '../world/world'
import type { DriveSpot, MapOwner } from './map-state'
import type { DriveOperations } from './on-map/routing'
import { Sim } from './sim'

/** Without an order the last four answer as on any road, so every career takes them all. */
const NAMES = [
  ...['navAt', 'navSync', 'navTo', 'navFollow', 'navCancel', 'navTick', 'navStep', 'cityStep'],
  ...['navMapAuto', 'navMapView', 'navMapToggle', 'navMapReset', 'navGuide', 'routeDir'],
  ...['nextTurn', 'navTurn', 'turnBefore', 'navPreview'],
] as const

/** s between two looks for a spot; rad and m by which the car may be off its lane's line there */
const SPOT = { every: 0.5, heading: 0.15, aside: 0.8 }

export function requireMap(): CityMap {
  const map = cityMap()
  if (!map) throw new Error('真地图没有加载')
  return map
}

/** Lays a new world along the map: from the spot, or from `start` when there is none or it doesn't fit. True for the spot. */
export function startOnMap(world: World, spot: ResumeSpot | null | undefined, start: StartSpot): boolean {
  const roads = requireMap().world
  try {
    if (spot) return !!roads.resume(world, spot)
  } catch {
    // A spot that doesn't fit never costs a drive, and has left the world as it was.
  }
  roads.install(world, start)
  return false
}

const resuming = {
  /** Puts the car where a world that was resumed has its spot. Saved before it finds the next, it keeps this one. */
  standAtSpot({ node, leg, ph, s, lat = 0, lane = C.LANE }: ResumeSpot & { lane?: number }): void {
    this.p.z = requireMap().world.RESUME_CAR
    this.p.x = lane
    this.mapState.spot = { node, leg, ph, s, lat, lane }
  },

  /** Remembers the last place where the car drove straight in a lane, on a plain stretch. */
  spotTick(dt: number): void {
    const { p, mapState } = this
    mapState.sinceSpot += dt
    if (mapState.sinceSpot < SPOT.every) return
    mapState.sinceSpot = 0
    const lane = nearestLane(p.x)
    if (p.gear !== 'D' || Math.abs(p.psi) >= SPOT.heading || Math.abs(p.x - lane) >= SPOT.aside) return
    const spot = requireMap().world.resumeSpot(this.world, p.z)
    if (spot) mapState.spot = { ...spot, lane }
  },

  /** A copy, for the save. */
  lastSpot(): DriveSpot | null {
    return this.mapState.spot && { ...this.mapState.spot }
  },
} satisfies ThisType<MapOwner>

const forwarding = (name: keyof DriveOperations) =>
  function (this: Sim, ...values: unknown[]): unknown {
    return Reflect.apply(requireMap().routing.drive[name], this, values)
  }

/**
 * For a drive that has another parent than `MapSim`: `compose(MapFreightSim, mapDrive)`, with an interface that extends
 * `MapOperations`.
 */
export const mapDrive = { ...Object.fromEntries(NAMES.map(name => [name, forwarding(name)])), ...resuming }

type Added = Omit<DriveOperations, keyof Sim> & typeof resuming

export interface MapOperations extends Added {
  /** A career that has this tells the player of an arrival in its own words, or not at all. */
  navArrive?(ended: MapNavigation): void
}

/** A drive on a world of the map. After each step a career calls `navStep`, `cityStep` and `spotTick`. */
export class MapSim extends Sim {}
export interface MapSim extends MapOperations {}
compose(MapSim, mapDrive)
