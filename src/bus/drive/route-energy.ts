// Where a bus can fill up on its way. Both are laid only for a shift that keeps a fuel level.
import type { RoadsideObject } from '../../world/roadside-objects'
import { kerbZone } from '../../world/stations/coverage'
import type { EnergyStation } from '../../world/stations/station'
import { ROW } from '../../world/street/placing'
import type { BusStop } from '../manifest'
import { removeObjects } from './route-scenery'
import type { BusWorld } from './world'

/** A canopy behind the platform, as runs of the first generation know it. It draws from no stream. */
function canopyAt(world: BusWorld, { z }: BusStop): void {
  const own = { side: 1, busEnergy: true } as const
  const roof = { z: z - 12, z0: z - 12, z1: z + 12, u0: 9.25, d: 8, h0: 4.8, h: 5.6 }
  world.span({ t: 'box', st: 'canopy', ...own, ...roof, L: ROW.front, seed: 0, col: 0, sc: 2 })
  for (const along of [-6, 6]) world.at({ t: 'pump', kind: 'pump', ...own, z: z + along, u: 13.25 })
  world.at({ t: 'hsign', z: z - 18, u: 9.25, a: '云岭服务区 · 加油', b: '停稳关门后补能', busEnergy: true })
}

/** A highway's whole service area, behind the sidewalk. */
function plazaAt(world: BusWorld, { z, edgeU, name }: BusStop): void {
  const start = z - 90
  const edge = edgeU + 7.5
  removeObjects(world, o => o.t === 'tree' && o.u > edgeU + 3.5 && o.u < edge + 34 && o.z >= start && o.z < start + 185)
  const { canopy, hall } = world.saScenery(start, edge, name, world.route.seed, { lift: 0.15, pave0: edge - 3.5 })
  canopy.serviceArea = hall.serviceArea = true
}

export function energyServiceArea(world: BusWorld): void {
  const stop = world.busStops.find(({ name }) => name === '云岭服务区')
  if (world.energyVersion !== 1 || world.routeId !== 'T1' || !stop) return
  if (world.worldGenerationVersion >= 1) plazaAt(world, stop)
  else canopyAt(world, stop)
}

/** A part of one of the street's own stations on the right: it looks open, but no bus could drive in. */
function isLookAlike(o: RoadsideObject): boolean {
  if (o.t === 'gsign') return o.side > 0 && o.station?.layoutVersion !== 2
  if (o.t !== 'pump' && !(o.t === 'box' && o.st === 'canopy')) return false
  return o.side > 0 && !o.energyCity && !('busEnergy' in o)
}

export function energyFuelBays(world: BusWorld): void {
  const { id, fuel } = world.route
  if (world.energyVersion !== 1 || !fuel?.length) return
  world.taxiStationLayoutVersion = 2
  fuel.forEach(({ z, name }, index) => {
    const place = { z, zone: kerbZone(z), side: 1 } as const
    const station: EnergyStation = { id: `bus-${id}-fuel-${index}`, kind: 'fuel', venue: 'city', name, ...place }
    world.at({ t: 'gsign', side: 1, z: z - 1, u: 8.65, station, busFuel: true })
  })
  world.energyCityLayouts(0, world.last())
  removeObjects(world, isLookAlike)
}
