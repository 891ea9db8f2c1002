// Which drawing belongs to which kind of roadside object. Drawing only reads: a record stays as it is, and the same
// record looks the same whenever it is built again.
import { C } from '../../world/constants'
import { PLAZA } from '../../world/highway/plaza-outline'
import type { RoadsideKind, RoadsideKinds, RoadsideObject } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { mapArt } from '../look/map-art'
import { flora } from '../look/plants'
import { drawBox } from './buildings/buildings'
import type { Chunk } from './chunk'
import { drawHill } from './greenery/hills'
import { drawTufts, drawWood } from './greenery/plants'
import { drawTree } from './greenery/trees'
import { drawCushion, goreArea } from './highway/fork-area'
import { drawDirectionSign, drawDistanceBoard, drawGantry, drawServiceSign } from './highway/highway-signs'
import { drawParked } from './highway/parked-cars'
import { drawLot } from './highway/service-lot'
import { tollStation } from './highway/toll-station'
import { drawCrane, drawPavilion, drawPylon } from './props/hinterland'
import { drawBikes, drawLamp } from './props/sidewalk'
import { drawStanding } from './props/standing-people'
import { drawUtilityPole } from './props/utility-poles'
import { drawBlade } from './signs/blades'
import { drawGuide, drawLimit, drawNoEntry, drawOneWay } from './signs/road-signs'
import { drawBarrier, drawCone, drawWorksSign } from './signs/roadworks'
import { drawSignal } from './signs/signal-poles'
import { drawBusStop } from './signs/stop-sign'
import { drawStationMarks } from './stations/station-marks'
import { drawPriceSign, drawPump, drawStationAhead } from './stations/station-props'
import { drawVenue } from './venues/venues'
import { drawLandscape, drawWarehouse } from './venues/warehouse'

type Draw<K extends RoadsideKind> = (chunk: Chunk, object: RoadsideKinds[K], segment: Segment) => void

export type Drawings = { [K in RoadsideKind]?: Draw<K> }

const DRAW: Drawings = {
  box: drawBox,
  venue: drawVenue,
  pav: drawPavilion,
  crane: drawCrane,
  freightWarehouse: drawWarehouse,
  freightLandscape: drawLandscape,

  lamp: drawLamp,
  bikes: drawBikes,
  ped: drawStanding,
  bstop: drawBusStop,
  upole: drawUtilityPole,
  pyl: drawPylon,

  tree: drawTree,
  flora: drawTufts,
  wood: drawWood,
  hill: drawHill,

  sign: drawLimit,
  guide: drawGuide,
  noentry: drawNoEntry,
  oneway: drawOneWay,
  blade: drawBlade,
  light: drawSignal,
  cone: drawCone,
  wbar: drawBarrier,
  wsign: drawWorksSign,

  pump: drawPump,
  gsign: drawPriceSign,
  'energy-ahead': drawStationAhead,
  'energy-city-ground': (chunk, { layout }) => drawStationMarks(chunk, layout),

  gantry: drawGantry,
  hsign: drawDirectionSign,
  dboard: drawDistanceBoard,
  sasign: drawServiceSign,
  salot: drawLot,
  pcar: drawParked,
  cush: drawCushion,
  gorea: goreArea,
  toll: tollStation,

  spurMark: (chunk, object) => mapArt.landmarks?.draw(chunk, object),
  ovp: (chunk, object) => mapArt.landmarks?.overpass(chunk, object),
}

/** A part that comes on demand brings what only its roads have. */
export const addDrawings = (drawings: Drawings): void => void Object.assign(DRAW, drawings)

/** Draws one object of a segment. */
export function sprite(chunk: Chunk, segment: Segment, object: RoadsideObject): void {
  const draw = DRAW[object.t] as Draw<RoadsideKind> | undefined
  if (!draw || startsEarlier(segment, object) || isLeftOut(chunk.world, segment, object)) return
  draw(chunk, beforePole(chunk.world, besidePlaza(segment, object)), segment)
}

/** What covers a stretch of road stands in the lists of all its segments, and is drawn from the first of them. */
function startsEarlier(segment: Segment, object: RoadsideObject): boolean {
  if (object.t !== 'box' && object.t !== 'venue' && object.t !== 'energy-city-ground') return false
  return segment.i !== (object.seg0 ?? Math.floor(object.z0 / C.SEG))
}

function isLeftOut(world: World, segment: Segment, object: RoadsideObject): boolean {
  switch (object.t) {
    case 'tree':
      return isInMouth(world, object) || hidesSign(world, object)
    case 'flora':
    case 'wood':
      return !flora.ready()
    case 'freightLandscape':
      // The yard of a toll station is there.
      return !!segment.zb
    default:
      return false
  }
}

/** Cars drive into a station and out of it where the street's trees would stand. */
function isInMouth(world: World, { z, u }: RoadsideKinds['tree']): boolean {
  if (u <= C.HALF) return false
  return [-8, 0, 8].some(dz => u < (world.segAt?.(z + dz)?.energyCityStation?.bounds.u1 ?? 0))
}

/** m: from so far before a sign to so far behind it, a tree in its row would cover it for those who drive up */
const SIGHT = { before: 14, behind: 1.5, aside: 2.5 }

function hidesSign(world: World, { z, u }: RoadsideKinds['tree']): boolean {
  const isHidden = (o: RoadsideObject): boolean =>
    (o.t === 'sign' || o.t === 'wsign') &&
    o.z > z - SIGHT.behind &&
    o.z < z + SIGHT.before &&
    Math.abs(o.u - u) < SIGHT.aside
  // A sign that had to make room stands in the list of the segment before its own.
  for (let at = z - C.SEG; at < z + SIGHT.before + C.SEG; at += C.SEG)
    if (world.segAt?.(at)?.sp.some(isHidden)) return true
  return false
}

/** The paving of a toll plaza is wider than the road: what stands at its edge moves out, as a copy. */
function besidePlaza(segment: Segment, object: RoadsideObject): RoadsideObject {
  if (!segment.zb || (object.t !== 'lamp' && object.t !== 'sign' && object.t !== 'freightCitySign')) return object
  const { t, z, u } = object
  const d = segment.zb - z
  if (t === 'sign') return segment.hw === 'toll' && u > 0 ? { ...object, u: PLAZA.edgeR(d) + 0.15 } : object
  if (segment.hw || !PLAZA.covers(segment)) return object
  const gap = t === 'lamp' ? 0.6 : 1.2
  return { ...object, u: u > 0 ? Math.max(u, PLAZA.edgeR(d) + gap) : Math.min(u, PLAZA.edgeL(d, -C.HALF) - gap) }
}

/** m: a utility pole this near would cover a third of the sign behind it */
const POLE = { near: 4, before: 0.4 }

/** Such a sign hangs before the pole, as a copy. */
function beforePole(world: World, object: RoadsideObject): RoadsideObject {
  if (object.t !== 'sign') return object
  const { z, u } = object
  for (const at of [z - C.SEG, z]) {
    for (const o of world.segAt?.(at)?.sp ?? []) {
      const isBefore = o.t === 'upole' && o.z > z - POLE.near && o.z < z + POLE.before && Math.abs(o.u - u) < 0.4
      if (isBefore) return { ...object, z: o.z - POLE.before }
    }
  }
  return object
}
