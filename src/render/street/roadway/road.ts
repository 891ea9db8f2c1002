// The ground of one segment: asphalt, lines, kerbs, sidewalks and what lies beyond them, and the bridge or tunnel around it.
import { PLAZA } from '../../../world/highway/plaza-outline'
import type { Segment } from '../../../world/segments'
import type { Chunk } from '../chunk'
import { hwRoad } from '../highway/highway-road'
import { oncomingApproachRoad } from '../highway/opposite-road'
import { plazaRoad } from '../highway/toll-plaza'
import { bridgeStructure } from '../structures/bridges'
import { cuttingStructure } from '../structures/cuttings'
import { lampLight } from '../structures/lamplight'
import { mountainApproach, mountainNear } from '../structures/mountains'
import { tunnelStructure } from '../structures/tunnels'
import { cityRoad } from './city-road'
import { junctionRoad } from './junction-road'

/**
 * The vertex count is taken before the structure is drawn, so that in a tunnel `lampLight` gets
 * the first vertex of walls and road alike.
 */
export function road(chunk: Chunk, s: Segment): void {
  const first = chunk.B.nv
  structure(chunk, s)
  // Compared with undefined, since a plain truth test would also turn away a 0. The plaza comes
  // before `hw`, because 'wid' is a truthy `hw` too and would end up in `hwRoad`.
  if (s.oncomingApproach !== undefined) oncomingApproachRoad(chunk, s, s.oncomingApproach)
  else if (s.hw === 'wid' || PLAZA.covers(s)) plazaRoad(chunk, s)
  else if (s.hw) hwRoad(chunk, s)
  else if (s.kind) junctionRoad(chunk, s)
  else cityRoad(chunk, s)
  if (s.tunnel) lampLight(chunk, s, s.tunnel, first)
}

/**
 * A bridge is drawn besides whatever follows, while the rest exclude each other: an approach of
 * version 2 takes precedence over the tunnel, and mountains are looked for only on 'hw' segments
 * without either.
 */
function structure(chunk: Chunk, s: Segment): void {
  if (s.bridge) bridgeStructure(chunk, s, s.bridge)
  if (s.tunnelApproach?.version === 2) cuttingStructure(chunk, s, s.tunnelApproach)
  else if (s.tunnel) tunnelStructure(chunk, s, s.tunnel)
  else if (s.hw === 'hw') {
    const tunnel = mountainNear(chunk.world, s)
    if (tunnel) mountainApproach(chunk, s, tunnel)
  }
}
