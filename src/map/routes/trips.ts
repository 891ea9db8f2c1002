// The network as routes see it: states, which are junctions as they are entered and splits of motorways, and the moves from
// one to the next.
import { memo } from '../../core/memo'
import type { Direction } from '../../world/junction'
import { network } from '../network/build'
import { entryOf, turnLeg } from '../network/legs'
import type { Hop, HubRamp, MapEdge, RampEnd } from '../network/types'
import type { NodeLeg, PlanStep } from './types'

const HUB = 'hub:'
export const isHub = (node: string): boolean => node.startsWith(HUB)
export const hubNode = (hubId: string): string => HUB + hubId

/** The share of the limit that is driven on average, with lights, plazas and service areas. */
const PACE = { street: 0.62, loop: 0.75, corridor: 0.88, prov: 0.8, spur: 0.75 }

/** m/s */
export const speed = (edge: MapEdge): number => (edge.lim / 3.6) * PACE[edge.kind]

/** A stretch that leads to the next state: perhaps a ramp, and then a part of a drive along an edge. */
export interface Move {
  dir: Direction
  outLeg: number
  ramp: HubRamp | null
  way: Hop
  /** m of that drive's lane line at which the part begins, and its length */
  start: number
  span: number
  /** with the ramp */
  len: number
  to: NodeLeg
}

/** A split of a motorway: A is left, B joined. */
export interface HubSplit {
  h: HubRamp
  A: MapEdge
  B: MapEdge
  /** m along the drive on A */
  s: number
  straight: Move
  ramp: Move
}

export const hop = (node: string, leg: number): Hop | null => network().hop(node, leg)

/** The drive along an edge in one direction. */
export function driveAlong(edgeId: string, forward: boolean): Hop {
  const { node, leg } = entryOf(network().edge(edgeId)!, forward)
  return hop(node, leg)!
}

/** Between the two lines of a drive, in proportion: near enough for routes, not for placing things. */
export const toLane = (way: Hop, centreMetres: number): number => (centreMetres * way.len) / way.clen
export const toCentre = (way: Hop, laneMetres: number): number => (laneMetres * way.clen) / way.len

/** m of centre line from the start of a drive to `c` of its edge. */
export const along = (way: Hop, c: number): number => (way.fwd ? c : way.edge.len - c)

function moveAlong(way: Hop, start: number, dir: Direction, outLeg: number, ramp: HubRamp | null = null): Move {
  const split = way.hubs.find(({ s }) => s > start)
  const span = (split?.s ?? way.len) - start
  const to = split ? { node: hubNode(split.id), leg: 0 } : { node: way.to, leg: way.toLeg }
  return { dir, outLeg, ramp, way, start, span, len: (ramp?.len ?? 0) + span, to }
}

const splitOf = memo((h: HubRamp): HubSplit => {
  function onward({ edge, fwd, c }: RampEnd, dir: Direction, ramp?: HubRamp): Move {
    const way = driveAlong(edge, fwd)
    return moveAlong(way, toLane(way, c), dir, turnLeg(0, dir), ramp)
  }
  const [straight, ramp] = [onward(h.from, 'S'), onward(h.to, 'R', h)]
  return { h, A: straight.way.edge, B: ramp.way.edge, s: straight.start, straight, ramp }
})

export function hubAt(hubId: string): HubSplit | null {
  const hub = network().hub(hubId)
  return hub && splitOf(hub)
}

/** The split that a state is, or null for a junction. */
export const splitAt = (node: string): HubSplit | null => (isHub(node) ? hubAt(node.slice(HUB.length)) : null)

function movesAt(node: string, leg: NodeLeg['leg']): readonly Move[] {
  const split = splitAt(node)
  if (split) return [split.straight, split.ramp]
  const map = network()
  const moves = map.node(node)?.moves
  const dirs: Direction[] = moves ? ['S'] : ['S', 'R', 'L']
  return dirs.flatMap(dir => {
    const outLeg = moves ? (moves[leg] ?? -1) : turnLeg(leg, dir)
    const way = hop(node, outLeg)
    return way && !map.against(node, outLeg) ? moveAlong(way, 0, dir, outLeg) : []
  })
}

const known = memo((node: string) => memo((leg: NodeLeg['leg']) => movesAt(node, leg)))

/** Every legal way on, in the order in which routes try them. */
export const movesFrom = ({ node, leg }: NodeLeg): readonly Move[] => known(node)(leg)

/** What a step drives; null where a route ends at its junction. */
export const moveOf = (step: PlanStep): Move | null =>
  movesFrom({ node: step.node, leg: step.inLeg }).find(move => move.outLeg === step.outLeg) ?? null
