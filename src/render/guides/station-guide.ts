// The way from the right lane into the bay of the energy station that the driver navigates to.
import { C } from '../../world/constants'
import { energyBayApproach } from '../../world/stations/space'
import type { EnergyStation, Supply } from '../../world/stations/station'
import type { World } from '../../world/world'
import type { SceneObject } from '../scene-object'
import { type GuidePoint, roadGuidePoint } from './guide-ribbon'

export interface StationEntrance {
  station: EnergyStation
  /** road positions: the way leaves the lane, reaches the bay's centre line, and ends */
  start: number
  end: number
  stop: number
  /** lateral centre of the bay */
  u: number
  supply: Supply
}

/** m of road before and behind the entrance in which it is shown */
const AHEAD = 180
const BEHIND = 3
/** m: a kerbside bay is reached over this length, and the ribbon begins so far before the entrance */
const KERB_APPROACH = 14
const LEAD = 18
const STEP = 2

export function stationEntrance(G: SceneObject): StationEntrance | null {
  const { energy, p } = G
  if (!energy?.nav || energy.offAt || energy.session || !G.energyNearInfo) return null
  const { here, ahead } = G.energyNearInfo(false)
  const isGoal = ({ id }: { id: string }) => id === energy.nav
  const station = here && isGoal(here) ? here : ahead.find(other => isGoal(other) && other.compatible)?.station
  if (!station) return null
  const { z0, u0, u1 } = station.zone
  const way = energyBayApproach(station, G.energyBay?.(station)) ?? {
    start: z0 - KERB_APPROACH,
    end: z0,
    stop: z0,
    u: (u0 + u1) / 2,
  }
  if (way.start - p.z > AHEAD || p.z > way.end + BEHIND || p.x > way.u) return null
  return { station, ...way, supply: energy.profile?.kind === 'ev' ? 'charge' : 'fuel' }
}

export function stationWay(world: World, { start, end, stop, u }: StationEntrance): GuidePoint[] {
  const way: GuidePoint[] = []
  for (let z = start - LEAD; z < start; z += STEP) way.push(roadGuidePoint(world, z, C.LANE))
  const steps = Math.max(1, Math.ceil(Math.hypot(end - start, u - C.LANE)))
  for (let i = 0; i <= steps; i++) {
    const t = i / steps
    way.push(roadGuidePoint(world, start + (end - start) * t, C.LANE + (u - C.LANE) * t))
  }
  for (let z = end + STEP; z <= stop; z += STEP) way.push(roadGuidePoint(world, z, u))
  return way
}
