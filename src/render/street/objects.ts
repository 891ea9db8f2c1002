// Which drawing belongs to which kind of roadside object. Drawing only reads: a record stays as it is, and the same
// record looks the same whenever it is built again.
import { C } from '../../world/constants'
import type { RoadsideKind, RoadsideKinds, RoadsideObject } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import { drawBox } from './buildings'
import type { Chunk } from './chunk'
import { drawLamp } from './sidewalk'

type Draw<K extends RoadsideKind> = (chunk: Chunk, object: RoadsideKinds[K], segment: Segment) => void

const DRAW: { [K in RoadsideKind]?: Draw<K> } = {
  box: drawBox,
  lamp: drawLamp,
}

/** Draws one object of a segment. */
export function sprite(chunk: Chunk, segment: Segment, object: RoadsideObject): void {
  if (startsEarlier(segment, object)) return
  const draw = DRAW[object.t] as Draw<RoadsideKind> | undefined
  draw?.(chunk, object, segment)
}

/** What covers a stretch of road stands in the lists of all its segments, and is drawn from the first of them. */
function startsEarlier(segment: Segment, object: RoadsideObject): boolean {
  if (object.t !== 'box' && object.t !== 'venue' && object.t !== 'energy-city-ground') return false
  return segment.i !== (object.seg0 ?? Math.floor(object.z0 / C.SEG))
}
