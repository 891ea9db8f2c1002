import type { Direction } from '../../world/junction'
import { type MapPose, wrap } from '../geometry/pieces'
import type { MapEdge, MapNode } from './types'

/** The leg by which a car leaves a crossroads that it entered by `leg`. */
export const turnLeg = (leg: number, dir: Direction): number => (leg + (dir === 'S' ? 2 : dir === 'R' ? 3 : 1)) % 4

export const legBearing = (node: MapNode, leg: number): number =>
  node.bear?.[leg] ?? wrap(node.th + (leg * Math.PI) / 2)

/** At the node's centre, looking out along a leg. */
export const legPose = (node: MapNode, leg: number): MapPose => [node.x, node.y, legBearing(node, leg)]

export const isIntercity = (edge?: Pick<MapEdge, 'kind'> | null): boolean =>
  edge?.kind === 'corridor' || edge?.kind === 'prov'

/** The node and leg by which an edge is entered, to be driven from a to b or the other way. */
export const entryOf = (edge: MapEdge, forward: boolean): { node: string; leg: number } =>
  forward ? { node: edge.a, leg: edge.ka } : { node: edge.b, leg: edge.kb }
