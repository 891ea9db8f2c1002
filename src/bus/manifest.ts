// A line's road as data. A run copies it at its start, and from then on reads only the copy. Positions are metres along
// the centre line, angles radians to the right, limits km/h.

export type RouteProfile = 'community' | 'elder' | 'student' | 'night' | 'scenic' | 'tour'

export interface BusStop {
  index: number
  name: string
  /** where the front door must come to rest */
  z: number
  /** the platform's kerb, right of the centre line */
  edgeU: number
}

export interface RouteSignal {
  /** the stop line */
  z: number
  /** s, phase offset of the light */
  off: number
  /** absent: straight on */
  dir?: 'L' | 'R'
  /** of the cross street */
  name?: string
}

export interface Span {
  start: number
  end: number
}

/** A bend of constant curvature, or a turn through the junction whose stop line is at `signalZ`. */
export interface RouteTurn extends Span {
  id: string
  dir: 'L' | 'R'
  angle: number
  junction?: true
  signalZ?: number
}

/** Something to remember a run by, to be had at stop `index`. */
export interface RouteCard {
  id: string
  index: number
  name: string
  text: string
}

export interface BusRoute {
  id: string
  version: number
  name: string
  /** absent on the community line */
  profile?: RouteProfile
  seed: number
  distanceScale: number
  segmentLength: number
  /** from the first stop to the last */
  length: number
  /** road that may be driven beyond the last stop */
  tail: number
  limit?: number
  /** absent: an ordinary street */
  scenery?: 'country' | 'campus' | 'night' | 'scenic' | 'tour'
  /** a bus has left the route when it is turned so far, or stands so far beyond the edge, for so long */
  offRouteAngle: number
  offRouteSeconds: number
  offRouteMargin: number
  stops: BusStop[]
  signals: RouteSignal[]
  /** the heading swings up to `angle` and back: the road goes on parallel to itself */
  meanders: (Span & { angle: number })[]
  turns: RouteTurn[]
  hills?: (Span & { height: number })[]
  highway?: Span[]
  speedZones?: (Span & { limit: number; reason: string })[]
  /** absent: the world looks for a bridge and a tunnel by itself */
  structures?: (Span & { kind: 'bridge' | 'tunnel' | 'mountain'; name: string })[]
  fuel?: { z: number; name: string }[]
  /** photos; `action` is the label of the button */
  visits?: (RouteCard & { action: string })[]
  /** regular passengers */
  encounters?: RouteCard[]
  stories?: string[]
}

/** What all lines have in common. */
export const EVERY_ROUTE = {
  distanceScale: 1,
  segmentLength: 5,
  tail: 240,
  offRouteAngle: 0.5,
  offRouteSeconds: 1,
  offRouteMargin: 0.5,
} as const

/** km/h where a line names no limit */
export const TOWN_LIMIT = 55

/** @param places the position of each stop by its name, in driving order */
export const stopsAt = (places: Record<string, number>): BusStop[] =>
  Object.entries(places).map(([name, z], index) => ({ index, name, z, edgeU: 5.25 }))

export const meandersOf = (...rows: [start: number, end: number, angle: number][]): BusRoute['meanders'] =>
  rows.map(([start, end, angle]) => ({ start, end, angle }))

export function bend(id: string, start: number, end: number, angle: number): RouteTurn {
  return { id, start, end, dir: angle > 0 ? 'R' : 'L', angle }
}

export function junctionTurn(id: string, signalZ: number, dir: 'L' | 'R'): RouteTurn {
  return { ...bend(id, signalZ + 5, signalZ + 30, dir === 'R' ? Math.PI / 2 : -Math.PI / 2), junction: true, signalZ }
}
