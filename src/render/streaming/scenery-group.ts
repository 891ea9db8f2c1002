import type { Group } from 'three'
import type { Intersection } from '../../world/junction'
import type { JunctionScene } from '../../world/junction-scene'
import type { ChunkData } from '../street/group'
import type { Layout, RoadState, TerrainStamp } from './road-state'

/** What a finished piece of scenery remembers. Road positions in metres. */
export interface SceneryData extends ChunkData {
  /** of a stretch of road */
  roadState?: RoadState
  layout?: Layout

  /** of junctions, forks and map decor: how far they reach */
  zEnd?: number
  terrain?: TerrainStamp
  /** of a fork: which branch the main road follows */
  dir?: GoreSide

  /** of a junction, in full or without its exits, and what stands on it */
  it?: Intersection
  full?: boolean
  scene?: JunctionScene
  /** where the parts of `base` end, in vertices, and the parts shown now */
  cut?: readonly number[]
  go?: string
}

/** "S": straight past the fork */
export type GoreSide = 'S' | 'R'

export interface SceneryGroup extends Group {
  userData: SceneryData
}
