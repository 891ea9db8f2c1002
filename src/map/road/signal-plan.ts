// The lights of the map's junctions: the main road and the cross street follow each other without overlap.
import { strHash } from '../../core/hash'
import { network } from '../network/build'
import type { MapEdge, MapNode } from '../network/types'
import type { SignalTiming } from './queries'

/** s */
const SIGNAL = {
  cycle: 46,
  main: { green: 30, yellow: 3 },
  cross: { green: 10, yellow: 3 },
  offsetBuckets: 997,
} as const

/** @param mine the entry counts as the main road, whatever the map says: the player's always does */
export function signal(node: MapNode, leg: number, mine: boolean): SignalTiming {
  const { cycle, main, cross, offsetBuckets } = SIGNAL
  const base = (((strHash(node.id) >>> 0) % offsetBuckets) / offsetBuckets) * cycle
  if (mine || leg % 2 === mainAxis(node)) return { off: base, g: main.green, y: main.yellow, cycle }
  return { off: (base + cross.green + cross.yellow) % cycle, g: cross.green, y: cross.yellow, cycle }
}

const axes = new Map<string, 0 | 1>()

/** 0 for legs 0 and 2: a road out of the grid goes before a street, and a long street before a short one. */
function mainAxis(node: MapNode): 0 | 1 {
  if (!axes.has(node.id)) {
    const rank = (leg: number): number => Math.max(weight(node, leg), weight(node, leg + 2))
    axes.set(node.id, rank(1) > rank(0) ? 1 : 0)
  }
  return axes.get(node.id)!
}

function weight(node: MapNode, leg: number): number {
  const map = network()
  const edge = map.edge(node.legs[leg] ?? '')
  if (!edge || edge.kind === 'spur') return 0
  if (edge.kind !== 'street') return 1_000_000
  const streetOf = ({ base, name }: MapEdge): string => base ?? name
  return map.edges.filter(
    other => other.kind === 'street' && streetOf(other) === streetOf(edge) && map.node(other.a)!.city === node.city,
  ).length
}
