// A city: its junctions, the streets between them, and the loops that join the legs that are left over.
import type { CityId } from '../../atlas/cities'
import { LIM } from '../../world/constants'
import { fault } from '../geometry/fault'
import { bearing, type MapPoint, wrap } from '../geometry/pieces'
import type { CityRow, Compass } from '../tables/rows'
import type { Draft, EdgePlan } from './draft'

/** A leg that has no neighbour in the grid. */
export interface FreeLeg {
  side: Compass
  /** its column or row, from 1 */
  n: number
  node: string
  k: number
  /** a little way out on the even grid: legs are put in order by this */
  point: MapPoint
  /** a link or spur has it, or it is to stay empty */
  taken?: boolean
}

type Cell = readonly [row: number, column: number]

const SIDES = ['N', 'E', 'S', 'W'] as const
const STEPS: readonly Cell[] = [
  [-1, 0],
  [0, 1],
  [1, 0],
  [0, -1],
]
/** m: how far out a leg's `point` lies; a corner loop's straights and radius; the widest U-turn */
const LEG_REACH = 120
const CORNER_LEAD = 160
const U_TURN_RADIUS = 240

const keyOf = ([row, column]: Cell): string => `r${row + 1}c${column + 1}`
const beyond = ([row, column]: Cell, leg: number): Cell => [row + STEPS[leg][0], column + STEPS[leg][1]]

function clockwise(legs: FreeLeg[]): FreeLeg[] {
  const mean = (axis: 0 | 1) => legs.reduce((sum, leg) => sum + leg.point[axis], 0) / legs.length
  const middle: MapPoint = [mean(0), mean(1)]
  return legs.sort((p, q) => wrap(bearing(middle, p.point)) - wrap(bearing(middle, q.point)))
}

/** Throws when the two legs can't be joined. */
function pairLoop(draft: Draft, prefix: string, p: FreeLeg, q: FreeLeg, name: string): EdgePlan {
  const [a, b] = [draft.nodes.get(p.node)!, draft.nodes.get(q.node)!]
  const id = `${prefix}-${p.side}${p.n}${q.side}${q.n}`
  const loop: EdgePlan = { id, kind: 'loop', name, a: a.id, ka: p.k, b: b.id, kb: q.k, dist: a.dist, lim: LIM.slow }
  if (a === b) return { ...loop, corner: q.k === (p.k + 1) % 4 ? 1 : -1, lead: CORNER_LEAD }
  if (p.k === q.k) return { ...loop, r: Math.min(U_TURN_RADIUS, Math.hypot(b.x - a.x, b.y - a.y) / 2) }
  loop.auto = true
  draft.centreLine(loop)
  return loop
}

function parkLoops(draft: Draft, prefix: string, legs: FreeLeg[], name: string): EdgePlan[] {
  const pairedFrom = (first: number) =>
    Array.from({ length: legs.length >> 1 }, (_, i) =>
      pairLoop(draft, `${prefix}-park`, legs[first + 2 * i], legs[(first + 2 * i + 1) % legs.length], name),
    )
  try {
    return pairedFrom(0)
  } catch {
    return pairedFrom(1)
  }
}

/** Joins in pairs the legs at the city's edge that nothing has taken. */
export function closeRing(draft: Draft, id: CityId, city: CityRow, ring: readonly FreeLeg[]): void {
  const first = Math.max(
    0,
    ring.findIndex(leg => leg.taken),
  )
  let waiting: FreeLeg | null = null
  for (let i = 1; i <= ring.length; i++) {
    const leg = ring[(first + i) % ring.length]
    if (leg.taken) {
      if (waiting) fault(`${id} 城边剩下的腿是奇数条`)
    } else if (waiting) {
      draft.addEdge(pairLoop(draft, `${city.prefix}-loop`, waiting, leg, city.loopNames[waiting.side]))
      waiting = null
    } else waiting = leg
  }
}

/** Builds all that lies inside a city, and returns the legs at its edge, clockwise from north. */
export function buildCity(draft: Draft, id: CityId, city: CityRow): FreeLeg[] {
  const { prefix, rows, cols, gaps = [], oneway = {}, renames = {} } = city
  const removed = [...(city.holes ?? []), ...(city.cut ?? [])]
  const cells = rows.flatMap((_, row) => cols.map((_, column): Cell => [row, column]))
  const nodeId = (cell: Cell) => `${prefix}-${keyOf(cell)}`
  const exists = (cell: Cell) => draft.nodes.has(nodeId(cell))

  for (const cell of cells.filter(cell => !removed.includes(keyOf(cell)))) {
    const [r, c] = cell
    const [east, north, degrees] = city.shape[keyOf(cell)] ?? [0, 0, 0]
    const [x, y] = [city.origin[0] + cols[c] + east, city.origin[1] + rows[r] + north]
    draft.addNode({
      id: nodeId(cell),
      city: id,
      r,
      c,
      x,
      y,
      th: wrap((degrees * Math.PI) / 180),
      dist: city.dist(r, c),
    })
  }

  const streetKeys = new Set<string>()
  function addStreet(from: Cell, leg: 1 | 2, name: string): void {
    const to = beyond(from, leg)
    if (!exists(from) || !exists(to)) return
    const [a, b, key] = [nodeId(from), nodeId(to), `${keyOf(from)}-${keyOf(to)}`]
    streetKeys.add(key)
    if (gaps.includes(key)) {
      draft.leaveGap(a)
      draft.leaveGap(b)
      return
    }
    const dist = city.dist(...from)
    const lim = leg === 2 && dist === 0 ? LIM.slow : LIM.city
    const street: EdgePlan = { id: `${a}-${b}`, kind: 'street', name, a, ka: leg, b, kb: (leg + 2) % 4, dist, lim }
    if (renames[key]) Object.assign(street, { base: name, name: renames[key] })
    if (oneway[key]) street.one = oneway[key]
    if (city.bows?.[key]) street.bow = city.bows[key]
    draft.addEdge(street)
  }
  for (const cell of cells) addStreet(cell, 1, city.rowNames[cell[0]])
  for (const column of cols.keys()) for (const row of rows.keys()) addStreet([row, column], 2, city.colNames[column])

  const built = (key: string) => streetKeys.has(key) && !gaps.includes(key)
  for (const key of Object.keys(renames)) if (!built(key)) fault(`${id} 没有 ${key} 这段街，改不了名`)
  for (const key of [...gaps.filter(key => !streetKeys.has(key)), ...Object.keys(oneway).filter(key => !built(key))]) {
    fault(`${id} 没有 ${key} 这段街，或者去掉的街又标了单行`)
  }

  // Empty cells that touch are one region, with one list of the legs that face it. The first lies around the city.
  const regions: FreeLeg[][] = []
  const regionOf = new Map<string, FreeLeg[]>()
  function flood(cell: Cell, region: FreeLeg[]): void {
    const [row, column] = cell
    if (row < -1 || column < -1 || row > rows.length || column > cols.length) return
    if (exists(cell) || regionOf.has(keyOf(cell))) return
    regionOf.set(keyOf(cell), region)
    if (!regions.includes(region)) regions.push(region)
    for (const leg of STEPS.keys()) flood(beyond(cell, leg), region)
  }
  for (const cell of [[-1, -1] as const, ...cells]) flood(cell, [])

  for (const cell of cells.filter(exists)) {
    const [row, column] = cell
    STEPS.forEach(([south, east], k) => {
      const point: MapPoint = [cols[column] + east * LEG_REACH, rows[row] - south * LEG_REACH]
      const n = (east ? row : column) + 1
      regionOf.get(keyOf(beyond(cell, k)))?.push({ side: SIDES[k], n, node: nodeId(cell), k, point })
    })
  }

  const [ring, ...holes] = regions.map(clockwise)
  holes.forEach((legs, i) => {
    for (const loop of parkLoops(draft, prefix, legs, city.holeNames?.[i] ?? city.loopNames.N)) draft.addEdge(loop)
  })
  return ring
}
