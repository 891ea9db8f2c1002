// The map's energy stations. One on the right is a real forecourt; one across the road only looks like it.
import { strHash } from '../../core/hash'
import { C } from '../../world/constants'
import type { RoadsideKinds } from '../../world/roadside-objects'
import { kerbZone } from '../../world/stations/coverage'
import type { EnergyStation } from '../../world/stations/station'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { MEASURES } from '../network/measures'
import type { MapStation } from '../network/types'
import { POST_U } from '../road/intercity/cross-section'
import { announce } from '../road/intercity/notices'
import { type Stretch, zAt } from '../road/traversal'

/** m from the ends of a stretch: a station or a depot that lies nearer is not laid */
const INSIDE = 40
/** m before a station of a provincial road, and what its board says */
const BOARDS = [
  [500, '2 km'],
  [125, '500 m'],
] as const
/** m from the middle of the own lanes: the islands beyond the inner and the outer bay */
const ISLANDS = [15.9, 22.5] as const

export const isInside = ({ i0, n }: Stretch, z: number): boolean =>
  z >= i0 * C.SEG + INSIDE && z <= (i0 + n) * C.SEG - INSIDE

export const isOnRight = ({ run }: Stretch, side: number): boolean => side > 0 === run.fwd

export function stations(w: World, stretch: Stretch): void {
  const { edge } = stretch.run
  for (const station of w.lite ? [] : network().stationsOn(edge.id)) {
    const z = zAt(stretch, station.c)
    if (!isInside(stretch, z)) continue
    if (!isOnRight(stretch, station.side)) stationDecor(w, z, station)
    else if (w.energyVersion === 1) {
      if (edge.kind === 'prov') openCountryStation(w, z, station.name)
      layStation(w, z, station)
    }
  }
}

function openCountryStation(w: World, z: number, name: string): void {
  // Its slanted kerbs take the place of the open shoulder.
  for (const s of w.segmentsBetween(z - MEASURES.STATION_HALF, z + MEASURES.STATION_HALF)) s.openR = 0
  for (const [before, distance] of BOARDS) {
    announce(w, { t: 'energy-ahead', z: z - before, u: POST_U.country, name, distance })
  }
}

function layStation(w: World, z: number, { id, kind, name }: MapStation): void {
  const station: EnergyStation = { id: `map:${id}`, kind, venue: 'city', name, z, zone: kerbZone(z), side: 1 }
  const sign = w.at<RoadsideKinds['gsign']>({ t: 'gsign', side: 1, z: z - 1, u: C.HALF + 3.4, station })
  // No place is looked for, as generated roads do: the navigation leads to this one, and by this id.
  if (w.taxiStationLayoutVersion === 2) w.energyCityLay(station, sign)
}

function stationDecor(w: World, z: number, { id, kind }: MapStation): void {
  const part = { side: -1, energyCity: `map:${id}:decor` } as const
  const [inner, outer] = ISLANDS.map(u => -u - C.OW) as [number, number]
  const box = (st: string, half: number, u0: number) => {
    const seed = strHash(`station:${id}:${st}`)
    const span = { z: z - half, z0: z - half, z1: z + half }
    return { t: 'box', st, ...span, u0: u0 + C.OW, L: 1, col: 2, sc: 2, seed, energyKind: kind, ...part } as const
  }
  const posts = [inner, outer].flatMap(u => [-2.2, 2.2].map(dz => ({ u, z: z + dz })))
  w.span({ ...box('canopy', 6.5, 10.4), d: 13.6, h0: 4.8, h: 5.6, posts })
  w.span({ ...box('mart', 6, 26), d: 7, h0: 0, h: 4.4 })
  const pump = (u: number, dz: number, kind: 'pump' | 'charger') => w.at({ t: 'pump', u, z: z + dz, kind, ...part })
  pump(inner, kind === 'combo' ? 0.9 : 0, 'pump')
  if (kind === 'combo') pump(inner, -0.9, 'charger')
  pump(outer, 0, kind === 'fuel' ? 'pump' : 'charger')
}
