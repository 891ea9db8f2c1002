// The ground of one segment: asphalt, lines, kerbs, sidewalks and what lies beyond them.
import type { Segment } from '../../world/segments'
import type { Chunk } from './chunk'
import { cityRoad } from './city-road'
import { junctionRoad } from './junction-road'

export function road(chunk: Chunk, s: Segment): void {
  if (s.kind) junctionRoad(chunk, s)
  else cityRoad(chunk, s)
}
