// Each day a two-way street has at most one parked car, accident or roadworks in each direction. They follow from the
// street and the day alone: everybody meets them at the same place, from either side and after a restart.
import { strHash } from '../../core/hash'
import { type Random, rng } from '../../core/random'
import { C } from '../../world/constants'
import { markParking, type Obstacle } from '../../world/segments'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { CARRIAGE, MEASURES, STOP } from '../network/measures'
import type { MapEdge } from '../network/types'
import { depotStart, RESUME_CAR } from './positions'
import type { Incident } from './records'
import { canon, lane, runAlong, runOf, type Stretch, zAt } from './traversal'
import { BANK } from './water-bridges'

/** m: a car, from its rear to that of the one it hit, and the warning before accident and works */
const CAR = 4.5
const WRECKS_APART = 5.5
const WARNING = 50
/** m that stay free: behind and before a junction, around what is fixed, around a car that starts its drive */
const FREE = { junction: 80, fixed: 30, start: 60 }

/** The first kind whose bound lies above the draw; from the last bound on there is none. */
const KINDS: readonly {
  below: number
  kind: Incident['kind']
  warning: number
  draw(R: Random): [len: number, lane: number]
}[] = [
  { below: 0.06, kind: 'parking', warning: 0, draw: () => [CAR, C.LANE] },
  { below: 0.1, kind: 'accident', warning: WARNING, draw: R => [10, (1 - Math.floor(R() * 3)) * C.LANE] },
  { below: 0.13, kind: 'work', warning: WARNING, draw: R => [30 + Math.floor(R() * 16), R() < 0.5 ? C.LANE : 0] },
]

type Interval = [from: number, to: number]

const ordered = (a: number, b: number): Interval => (a < b ? [a, b] : [b, a])

const known = new Map<string, readonly Incident[]>()

export function incidents(edgeId: string, day: number): readonly Incident[] {
  const edge = network().edge(edgeId)
  if (edge?.kind !== 'street' || edge.one) return []
  const key = `${edgeId}:${day}`
  if (!known.has(key)) known.set(key, Object.freeze(([-1, 1] as const).flatMap(side => draw(edge, side, day) ?? [])))
  return known.get(key)!
}

export const incidentsNear = (edge: string, c: number, day: number): Incident[] =>
  incidents(edge, day).filter(({ c0, c1 }) => c1 > c - FREE.fixed && c0 < c + FREE.fixed)

export const incidentClear = (edge: string, c: number, day: number): boolean => !incidentsNear(edge, c, day).length

function draw(edge: MapEdge, side: 1 | -1, day: number): Incident | null {
  const R = rng(strHash(`${edge.id}:${side}:${day}`))
  const roll = R()
  const row = KINDS.find(({ below }) => roll < below)
  if (!row) return null
  const [len, x] = row.draw(R)
  const size = len + row.warning
  const run = runAlong(edge, side > 0)
  const off = CARRIAGE + x
  // Where it may begin, on the line of its own lane.
  const starts = freeRoom(edge)
    .map(([from, to]) => ordered(lane(run, from, off), lane(run, to, off)))
    .map(([from, to]) => ({ from, room: to - from - size }))
    .filter(({ room }) => room >= 0)
  if (!starts.length) return null
  let left = R() * starts.reduce((sum, { room }) => sum + room, 0)
  let start = 0
  for (const { from, room } of starts) {
    start = from + Math.min(left, room)
    if (left <= room) break
    left -= room
  }
  const [c0, c1] = ordered(canon(run, start, off), canon(run, start + size, off))
  return Object.freeze({
    id: `${edge.id}:${day}:${side}`,
    edge: edge.id,
    side,
    kind: row.kind,
    c0,
    c1,
    c: canon(run, start + row.warning, off),
    len,
    lane: x,
    col: Math.floor(R() * 9),
    type: R() < 0.3 ? 'suv' : 'car',
  })
}

/** Stretches of the centre line, from a to b, on which nothing else happens. */
function freeRoom(edge: MapEdge): Interval[] {
  const map = network()
  const around = (c: number, reach: number): Interval => [c - reach, c + reach]
  const city = map.node(edge.a)!.city!
  const taken = [
    ...map.placesOn(edge.id).map(({ c }) => around(c, FREE.fixed)),
    ...map.stationsOn(edge.id).map(({ c }) => around(c, MEASURES.STATION_HALF + FREE.fixed)),
    ...map.depotsOn(edge.id).map(({ c }) => around(c, MEASURES.DEPOT_HALF + FREE.fixed)),
    ...map.waterCrossings(edge.id).map(({ c0, c1 }): Interval => [c0 - BANK - FREE.fixed, c1 + BANK + FREE.fixed]),
  ]
  for (const { node, leg, s } of [map.start(city)!, depotStart(city)]) {
    const run = runOf(node, leg)!
    if (run.edge === edge) taken.push(around(canon(run, s + RESUME_CAR), FREE.start))
  }
  let free: Interval[] = [[STOP + FREE.junction, edge.len - STOP - FREE.junction]]
  for (const [a, b] of taken) {
    free = free
      .flatMap(([from, to]): Interval[] => [
        [from, Math.min(to, a)],
        [Math.max(from, b), to],
      ])
      .filter(([from, to]) => from < to)
  }
  return free
}

/** Puts the day's incidents on a street that was just laid. */
export function streetIncidents(w: World, stretch: Stretch): void {
  const { run, i0, n } = stretch
  for (const incident of incidents(run.edge.id, w.incidentDay ?? 0)) {
    const [from, to] = ordered(zAt(stretch, incident.c0), zAt(stretch, incident.c1))
    const isLaid = to >= i0 * C.SEG && from < (i0 + n) * C.SEG
    if (isLaid && !w.resumeIncidents?.includes(incident.id)) putIncident(w, stretch, incident)
  }
}

function putIncident(w: World, stretch: Stretch, incident: Incident): void {
  const { id: mapIncident, kind, col, type } = incident
  const opposite = incident.side > 0 !== stretch.run.fwd
  // The oncoming side has only two lanes.
  const x = opposite ? -C.OW - Math.max(0, incident.lane) : incident.lane
  const own = runAlong(stretch.run.edge, incident.side > 0)
  const off = CARRIAGE + incident.lane
  /** The road position `d` m further along the incident's own lane. */
  const further = (d: number): number => zAt(stretch, canon(own, lane(own, incident.c, off) + d, off))
  const covered = (d: number, len: number) => {
    const [z, end] = ordered(further(d), further(d + len))
    return { z, len: end - z }
  }
  const car = (d: number, more: Partial<Obstacle>): Obstacle => ({
    kind: 'car',
    ...covered(d, CAR),
    x,
    v: 0,
    w: 1.8,
    col,
    type,
    parked: true,
    brake: false,
    mapIncident,
    opposite,
    yaw: 0,
    ...more,
  })
  if (kind === 'parking') w.obst.push(markParking(car(0, { x: x + (opposite ? -0.3 : 0.3) })))
  else if (kind === 'accident') {
    const wreck = { accidentScene: true, hazardAlways: true }
    const warning = { z: further(-WARNING), x, opposite, fallen: false }
    w.obst.push(car(0, { ...wreck, col: (col + 1) % 9, yaw: 0.06, warning }), car(WRECKS_APART, wreck))
  } else {
    const { z, len } = covered(0, incident.len)
    w.roadWork(z, x, len, opposite)
    w.obst.at(-1)!.mapIncident = mapIncident
  }
}
