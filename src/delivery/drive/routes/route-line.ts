// From a chain of edges to the line that a rider follows, and what he is told on the way.
import type { Pose } from '../../district/geometry'
import type { NavEdge, NavPoi, Way } from './network'
import {
  apart,
  cross,
  curvePoint,
  direction,
  dot,
  forwardOf,
  isAgainst,
  lengthsOf,
  meeting,
  minus,
  mixed,
  moved,
  rightward,
  type Turn,
  turnOf,
  type XZ,
} from './polyline'

export interface NavStep {
  /** where on the line it begins, and where a U-turn ends */
  s: number
  until?: number
  kind: Turn | 'arrive'
  text: string
  /** the name that is shown with it */
  road: string
  /** of the arrival */
  side?: string
}

export interface NavRoute {
  poi: NavPoi
  line: XZ[]
  /** m from the start to each point */
  s: number[]
  total: number
  steps: NavStep[]
  /** s, as estimated */
  cost: number
  /** ids of its edges */
  chain: number[]
}

/** Where on its first edge a route begins, and the way there from within a block. */
export interface Entry {
  t: number
  lead?: XZ[]
}

/** m below which two points are one */
const SAME = 0.05
/** m: the largest radius of a corner. A right turn is tight, so as not to cut the sidewalk. */
const RADIUS = { offRoad: 0.6, right: 3.5, left: 7, least: 0.3 }
const LEAD: Way = { kind: 'link' }

/** A straight piece, moved into its lane. */
interface Piece {
  way: Way
  a: XZ
  b: XZ
  along: XZ
  length: number
  /** its end on the centre line */
  end: XZ
}

/** Something to tell at the line's point `at`. */
interface Mark {
  at: number
  until?: number
  kind: Turn
  way: Way
  from?: Way
}

/** m to the right of the centre line at which one rides. */
function offset({ road }: Way): number {
  if (!road) return 0
  const { car, bike } = road.type
  return bike > 0 ? car + bike / 2 : car - 1
}

function piecesOf(way: Way, points: readonly XZ[]): Piece[] {
  return points.slice(1).flatMap((end, index) => {
    const start = points[index]
    const along = direction(start, end)
    const length = apart(start, end)
    const inLane = (point: XZ) => moved(point, rightward(along), offset(way))
    return length > SAME ? [{ way, a: inLane(start), b: inLane(end), along, length, end }] : []
  })
}

class Drawing {
  readonly line: XZ[]
  readonly marks: Mark[] = []

  constructor(start: XZ) {
    this.line = [start]
  }

  add(point: XZ): void {
    if (apart(this.line.at(-1)!, point) > SAME) this.line.push(point)
  }

  /** A half circle to the left, into the lane of the first piece. */
  turnRound({ x, z, yaw }: Pose, { a, way }: Piece): void {
    const forward = forwardOf(yaw)
    const right = rightward(forward)
    const start = moved([x, z], forward, 2)
    const radius = Math.max(3, -dot(minus(a, [x, z]), right)) / 2
    this.add(start)
    const at = this.line.length - 1
    for (let eighth = 1; eighth <= 8; eighth++) {
      const angle = (eighth * Math.PI) / 8
      this.add(moved(moved(start, right, (Math.cos(angle) - 1) * radius), forward, Math.sin(angle) * radius))
    }
    this.marks.push({ at, until: this.line.length - 1, kind: 'uturn', way })
  }

  join(piece: Piece, next: Piece): void {
    const turn = turnOf(piece.along, next.along)
    const mark = (kind: Turn) => {
      if (next.way !== piece.way) this.marks.push({ at: this.line.length - 1, kind, way: next.way, from: piece.way })
    }
    if (turn === 'uturn' || (turn === 'straight' && Math.abs(cross(piece.along, next.along)) < 0.05)) {
      this.add(piece.b)
      this.add(next.a)
      if (!next.way.road) mark('straight')
      return
    }
    const corner = meeting(piece.a, piece.along, next.a, next.along)
    const largest = !piece.way.road && !next.way.road ? RADIUS.offRoad : turn === 'right' ? RADIUS.right : RADIUS.left
    const room = Math.min(apart(this.line.at(-1)!, corner), apart(corner, next.b)) / 2
    const radius = Math.max(RADIUS.least, Math.min(largest, room))
    const start = moved(corner, piece.along, -radius)
    const end = moved(corner, next.along, radius)
    this.add(start)
    mark(turn)
    for (let sixth = 1; sixth <= 6; sixth++) this.add(curvePoint(start, corner, end, sixth / 6))
  }
}

function describe({ at, until, kind, way, from }: Mark, lengths: number[]): NavStep[] {
  const step = (text: string, road = ''): NavStep => ({ s: lengths[at], kind, text, road })
  const word = kind === 'left' ? '左转' : kind === 'right' ? '右转' : '直行'
  if (until !== undefined) return [{ ...step('掉头', way.road?.name), until: lengths[until] }]
  if (way.road) return from?.road === way.road ? [] : [step(word, way.road.name)]
  if (way.kind === 'alley') return [step(`${word}进小巷`)]
  return way.enter && from?.road ? [step(word + way.enter.text, way.enter.name)] : []
}

function sideOf(poi: NavPoi, pieces: Piece[]): string {
  const last = pieces.filter(piece => piece.way.road).at(-1)
  if (!last || poi.kind !== 'merchant') return ''
  return cross(last.along, minus([poi.x, poi.z], last.end)) > 0 ? '在右侧' : '在左侧'
}

export function shape(
  chain: NavEdge[],
  { t, lead }: Entry,
  from: Pose & { moving: boolean },
  poi: NavPoi,
  cost: number,
): NavRoute {
  // A route always begins on a road, whose edges have two points.
  const entered = ([a, b]: readonly XZ[]) => [mixed(a!, b!, t), b!]
  const pieces = [
    ...piecesOf(LEAD, lead ?? []),
    ...chain.flatMap((edge, index) => piecesOf(edge, index === 0 ? entered(edge.pts) : edge.pts)),
  ]
  const drawing = new Drawing([from.x, from.z])
  const [first] = pieces
  if (first && !lead) {
    if (from.moving && isAgainst(first.along, from.yaw)) drawing.turnRound(from, first)
    else drawing.add(moved(first.a, first.along, Math.min(4, first.length / 2)))
  }
  pieces.forEach((piece, index) => {
    const next = pieces[index + 1]
    if (next) drawing.join(piece, next)
    else drawing.add(piece.b)
  })
  drawing.add([poi.x, poi.z])

  const { line, marks } = drawing
  const s = lengthsOf(line)
  const total = s.at(-1)!
  const arrival: NavStep = { s: total, kind: 'arrive', text: '到达', road: poi.name, side: sideOf(poi, pieces) }
  const steps = [...marks.flatMap(mark => describe(mark, s)), arrival]
  return { poi, line, s, total, steps, cost, chain: chain.map(edge => edge.id) }
}
