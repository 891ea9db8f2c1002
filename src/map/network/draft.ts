// The network while it is being built, and the line that each kind of edge takes.
import { alignment, type Corner } from '../geometry/bends'
import { dubins } from '../geometry/dubins'
import { fault } from '../geometry/fault'
import { ahead, arc, distance, lengthOf, line, type MapPose, type Piece, tidy, turnedRound } from '../geometry/pieces'
import { STREET_FIT, type StreetFit, streetLayer } from '../geometry/street-fit'
import { legPose } from './legs'
import { MEASURES } from './measures'
import type { MapEdge, MapNode } from './types'

const { LEAD, SPUR_IN } = MEASURES

export type EdgePlan = Omit<MapEdge, 'pieces' | 'len' | 'sa'> & Partial<Pick<MapEdge, 'sa'>>

/** Out along the stem, right into the loop, left around it, and back on the same line. */
function spurLine(reach: number, r: number): Piece[] {
  // This angle puts the loop's centre on the stem's own axis, with the bend in and the loop
  // tangent to each other. For SPUR_IN 25 and r 25 the cosine is 0.5: 60° right, 300° left and 60°
  // right again, which leaves the car turned by 180° in all.
  const entry = Math.acos(SPUR_IN / (SPUR_IN + r))
  // The loop's centre thus lies reach + √3 · r from the node, whatever the entry angle. With r 25
  // the last two terms cancel and the stem is just `reach`.
  const stem = reach + 2 * r * Math.sin(Math.PI / 3) - (SPUR_IN + r) * Math.sin(entry)
  return [line(stem), arc(SPUR_IN, entry), arc(r, -(Math.PI + 2 * entry)), arc(SPUR_IN, entry), line(stem)]
}

const cornerAt = (leg: MapPose, [metres, radius]: readonly [number, number]): Corner => {
  const [x, y] = ahead(leg, metres)
  return [x, y, radius]
}

export function createDraft(fits: Readonly<Record<string, StreetFit>>) {
  const nodes = new Map<string, MapNode & { legs: (string | null)[] }>()
  const edges = new Map<string, MapEdge>()
  const { street, fitLog } = streetLayer(fits)

  // Both end nodes must have been added before, because their poses are read first, even for
  // shapes that do not use them.
  function centreLine(edge: EdgePlan): Piece[] {
    const { id, bends, bow, lead = LEAD } = edge
    const start = legPose(nodes.get(edge.a)!, edge.ka)
    const farLeg = legPose(nodes.get(edge.b)!, edge.kb)
    const end = turnedRound(farLeg)
    if (edge.kind === 'spur') return spurLine(edge.reach!, edge.r!)
    // Closes on itself because radius and straights are equal: from (0, 0) north to (0, lead),
    // three quarters round to (lead, 0) heading west, and home.
    if (edge.corner) return [line(lead), arc(lead, (edge.corner * 3 * Math.PI) / 2), line(lead)]
    if (edge.kind === 'street' || edge.auto) return street(start, end, { ...STREET_FIT, lead, id, bow })
    if (!bends) return tidy([line(lead), ...dubins(ahead(start, lead), ahead(end, -lead), edge.r!), line(lead)])
    // Keeps the bearing of the first leg, so b has to lie straight ahead of it.
    if ('straight' in bends) return [line(distance(start, end))]
    // The outer corners are measured outwards from their own nodes, hence `farLeg` and not `end`,
    // which looks inwards.
    const corners = [cornerAt(start, bends.first), ...bends.mid, cornerAt(farLeg, bends.last)]
    return alignment(start, corners, end, bends.sig, edge.leads ?? lead) ?? fault(`${id} 的交点排不下弯`)
  }

  return {
    nodes,
    edges,
    fitLog,
    centreLine,

    addNode(node: Omit<MapNode, 'legs'>): void {
      nodes.set(node.id, { ...node, legs: [null, null, null, null] })
    },

    addEdge(plan: EdgePlan): void {
      const pieces = centreLine(plan)
      edges.set(plan.id, { ...plan, sa: plan.sa ?? [], pieces, len: lengthOf(pieces) })
      // Where both ends share one node and leg, as on a spur, the same slot is written twice.
      nodes.get(plan.a)!.legs[plan.ka] = plan.id
      nodes.get(plan.b)!.legs[plan.kb] = plan.id
    },

    /** One of the node's legs stays empty on purpose. */
    leaveGap(id: string): void {
      const node = nodes.get(id)!
      node.gap = (node.gap ?? 0) + 1
    },
  }
}

export type Draft = ReturnType<typeof createDraft>
