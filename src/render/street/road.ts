// The ground of one segment: asphalt, lines, kerbs, sidewalks and what lies beyond them.
import type { Segment } from '../../world/segments'
import type { Chunk } from './chunk'
import { cityRoad } from './city-road'

export function road(chunk: Chunk, s: Segment): void {
  cityRoad(chunk, s)
}
