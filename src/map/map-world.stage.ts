// Places on the map's roads as the driver sees them. The hash names the place and how many metres before it the car stands,
// and takes all that the street's stage takes: #plaza=120&hour=21. `#hub=-60&taken=0` stands behind a fork that was passed.
import { wrapAngle } from '../core/math'
import { bringLandmarks } from '../render/landmarks/landmarks'
import { text } from '../render/look/atlases/text-atlas'
import { groundTexture } from '../render/look/ground'
import { flora } from '../render/look/plants'
import detail from '../render/map-pictures/detail.package'
import ground from '../render/map-pictures/ground.package'
import plants from '../render/map-pictures/plants.package'
import signs from '../render/map-pictures/signs.package'
import storefronts from '../render/map-pictures/storefronts.package'
import street from '../render/street.stage'
import map from '../shell/packages/map.package'
import { mapParts } from '../shell/packages/map-parts'
import { C } from '../world/constants'
import type { Segment } from '../world/segments'
import type { MapPoint } from './geometry/pieces'
import { network } from './network/build'
import { install } from './road/install'
import { endSpots, landmarks } from './scenery/landmark-places'
import { HOODS } from './scenery/quarters/neighbourhoods'
import { hoodFor } from './scenery/quarters/streets'

/** The junction and leg at which the drive begins, and the first segment of the place. */
const PLACES: Record<string, [node: string, leg: number, isThere: (s: Segment) => unknown]> = {
  street: ['lc-r4c5', 1, s => s.stop],
  tee: ['lc-r5c1', 1, s => s.stop],
  'closed-side': ['lc-r4c2', 2, s => s.stop],
  'one-way': ['lc-r3c1', 1, s => s.stop],
  canal: ['lc-r3c5', 1, s => s.bridge],
  place: ['lc-r6c2', 2, s => s.sp.some(o => o.t === 'venue')],
  station: ['lc-r3c4', 1, s => s.sp.some(o => o.t === 'gsign')],
  plaza: ['lc-r8c9', 2, s => s.zb === s.z],
  board: ['lc-r8c9', 2, s => s.sp.some(o => o.t === 'dboard')],
  arrival: ['lc-r1c6', 0, s => s.mt?.kind === 'in' && s.zb === s.z],
  service: ['nw-r1c3', 0, s => s.ramp === 'sa'],
  hub: ['jc-r3c4', 1, s => s.mapAt?.hub],
  merge: ['jc-r3c4', 1, s => s.hw === 'mrg'],
  overpass: ['lc-r5c1', 3, s => s.sp.some(o => o.t === 'ovp')],
  'country-overpass': ['lc-r2c1', 3, s => s.sp.some(o => o.t === 'ovp')],
  'far-wheel': ['lc-r8c6', 2, s => s.z > 3800],
  coast: ['nw-r1c3', 1, s => s.wR && s.wR.a[0] < 60],
  'sea-bridge': ['nw-r3c2', 2, s => s.bridge],
  country: ['qh-r3c3', 2, s => s.z > 400 && s.sp.some(o => o.t === 'box')],
  curl: ['lc-r1c2', 0, s => s.z > 1100],
  neck: ['lc-r8c5', 2, s => s.openL === 3],
  spur: ['nw-r2c3', 1, s => s.openL === 3],
  'spur-back': ['nw-r2c3', 1, s => s.noOnc],
}

interface Place {
  road: (typeof PLACES)[string]
  /** m */
  before: number
  facing?: MapPoint
}

const placeOn = (road: Place['road'], before: string | null): Place => ({ road, before: Number(before || 60) })

/** The same for a landmark, by its kind: #wheel=200 stands where the road first comes that near, and faces it. */
function landmarkPlace(given: URLSearchParams): Place | undefined {
  const spot = endSpots().find(({ mark }) => given.has(mark))
  if (!spot) return undefined
  const { a, ka } = network().edge(spot.edge)!
  const { x, y } = landmarks().find(({ kind }) => kind === spot.mark) ?? spot
  const near = Number(given.get(spot.mark) || 200)
  return { road: [a, ka, s => Math.hypot(s.X - x, s.Z + y) < near], before: 0, facing: [x, y] }
}

/** The same for a quarter, by its id, before the end of one of its streets: #gulou=200 */
function quarterPlace(given: URLSearchParams): Place | undefined {
  const hood = HOODS.find(({ id }) => given.has(id))
  if (!hood) return undefined
  const { legs, id } = network().node(hood.at[0])!
  const leg = legs.findIndex((_, leg) => {
    const edge = network().traverse(id, leg)?.edge
    return edge?.kind === 'street' && hoodFor(edge) === hood
  })
  return placeOn([id, leg, s => s.stop], given.get(hood.id))
}

export default async function mapWorld(host: HTMLElement): Promise<void> {
  const given = new URLSearchParams(location.hash.slice(1))
  const listed = Object.keys(PLACES).find(place => given.has(place)) ?? 'street'
  const { road, before, facing } =
    landmarkPlace(given) ?? quarterPlace(given) ?? placeOn(PLACES[listed], given.get(listed))
  const [node, leg, isThere] = road
  for (const part of [map, detail, ground, plants, signs, storefronts]) await part.install()
  await Promise.all([groundTexture(), flora.load()])
  bringLandmarks()
  text.ensure(mapParts.signTexts())
  return street(host, sim => {
    const { p } = sim
    const world = install(sim.world, { node, leg, s: 20 })
    Object.assign(sim, { cars: [], onc: [] })
    let i = 0
    while (!isThere(world.seg(i))) if (++i > 20_000) throw new Error('This road has no such place')
    p.z = i * C.SEG - before
    const { X, Z, th } = world.seg(i)
    if (facing) p.psi += wrapAngle(Math.atan2(facing[0] - X, facing[1] + Z) - th)
    const fork = world.gores.findLast(({ z }) => z < p.z)
    if (fork && given.get('taken') === '0') world.goreMiss(fork)
    else if (fork) fork.dir = 'R'
    world.ensure(Math.ceil(p.z / C.SEG) + 200)
  })
}
