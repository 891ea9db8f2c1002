// The plan of a forecourt beside the right kerb: a slanted mouth, an apron behind an island, two bays, a mouth back out.
import { C } from '../constants'
import type { DriveInStation, HalfPlane, StationBay, StationKind, StationMouth, Supply } from './station'

const KERB = C.HALF
/** the apron, lateral */
const EDGE = C.HALF + C.WALK
export const RIGHT = 24.5
/** m, half the length of station, island and bay */
const HALF_LENGTH = 35
const HALF_ISLAND = 8
const HALF_BAY = 4.5
/** near edges of the bays, and their width */
const BAYS = [11.3, 17.9] as const
const BAY_WIDTH = 3.8
/** slopes of the kerbs, metres outwards per metre along the road */
const GENTLE = 0.64
const STEEP = 1

const RIGHT_LANE = C.LANE

/** Keeps what lies left of the line that leaves the kerb at `zA`. */
function below(slope: number, zA: number): HalfPlane {
  const n = Math.sqrt(1 + slope * slope)
  return { a: -slope / n, b: 1 / n, c: (KERB - slope * zA) / n }
}

/** Keeps what lies right of it. */
function above(slope: number, zA: number): HalfPlane {
  const n = Math.sqrt(1 + slope * slope)
  return { a: slope / n, b: -1 / n, c: (slope * zA - KERB) / n }
}

/** The line through the middle of the mouth and `apron`, drawn back to the right lane. */
function mouth(z0: number, z1: number, apron: number): StationMouth {
  const middle = (z0 + z1) / 2
  return { z0, z1, apron, road: middle - ((KERB - RIGHT_LANE) * (apron - middle)) / C.WALK }
}

type Forecourt = Pick<DriveInStation, 'layoutVersion' | 'bounds' | 'apron' | 'layout' | 'areas' | 'entrances' | 'bays'>

/** @param shared the inner bay of a station for everyone serves both */
export function forecourt(z: number, kind: StationKind, shared: boolean): Forecourt {
  const z0 = Math.floor((z - HALF_LENGTH) / C.SEG) * C.SEG
  const z1 = Math.ceil((z + HALF_LENGTH) / C.SEG) * C.SEG
  const islandZ0 = z - HALF_ISLAND
  const islandZ1 = z + HALF_ISLAND
  const nose = islandZ0 - C.WALK / GENTLE
  const islandEnd = islandZ1 + C.WALK / STEEP

  const head = below(STEEP, z0)
  const tail = below(-GENTLE, z1)
  const apron = { z0, z1, u0: EDGE, u1: RIGHT, cuts: [head, tail] }
  const entry = { z0, z1: islandZ0, u0: KERB, u1: RIGHT, cuts: [head, above(GENTLE, nose)] }
  const exit = { z0: islandZ1, z1, u0: KERB, u1: RIGHT, cuts: [tail, above(-STEEP, islandEnd)] }

  const bay = (u0: number, supply: Supply): StationBay => ({
    kind: supply,
    zone: { z0: z - HALF_BAY, z1: z + HALF_BAY, u0, u1: u0 + BAY_WIDTH },
  })
  const inner = bay(BAYS[0], kind === 'charge' ? 'charge' : 'fuel')
  const outer = bay(BAYS[1], kind === 'fuel' ? 'fuel' : 'charge')
  if (shared && kind === 'combo') inner.kinds = ['fuel', 'charge']

  return {
    layoutVersion: 2,
    bounds: { z0, z1, u0: KERB, u1: RIGHT },
    apron,
    layout: {
      gentle: GENTLE,
      steep: STEEP,
      edge: EDGE,
      right: RIGHT,
      headEnd: z0 + (RIGHT - KERB) / STEEP,
      tailStart: z1 - (RIGHT - KERB) / GENTLE,
      islandZ0,
      islandZ1,
      nose,
      islandEnd,
    },
    areas: [apron, entry, exit],
    entrances: [
      mouth(z0, nose, (z0 + C.WALK / STEEP + islandZ0) / 2),
      mouth(islandEnd, z1, (islandZ1 + z1 - C.WALK / GENTLE) / 2),
    ],
    bays: [inner, outer],
  }
}
