// A junction of the map has the shape of a crossroads of two-way streets. Flags say which legs it lacks, and which way
// traffic may go.
import { strHash } from '../../core/hash'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { type Direction, type Intersection, intersection, intersectionSegment } from '../../world/junction'
import type { RoadsideKinds } from '../../world/roadside-objects'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { STOP } from '../network/measures'
import { cityOf, cityTag, tag } from './dispatch'
import type { MapTag } from './records'
import { signal } from './signal-plan'
import { UNDER } from './spurs'
import { type Run, runOf } from './traversal'

/** The ways on at the end of a drive. */
export type Exits = Record<Direction, Run | null>

export function exitsAt(node: string, entry: number): Exits {
  const exit = (dir: Direction) => runOf(node, network().turnLeg(entry, dir))
  return { S: exit('S'), R: exit('R'), L: exit('L') }
}

export const isAgainst = ({ edge, fwd }: Run): boolean => !!edge.one && edge.one > 0 !== fwd

/** Whether traffic may leave the junction by that way, and whether it may come from there. */
const canOut = (exit: Run | null): boolean => !!exit && !isAgainst(exit)
const canIn = (exit: Run | null): boolean => !!exit && (!exit.edge.one || isAgainst(exit))

/** Who drives against a one-way street already is not fined again for going straight on. */
function wrongWays(run: Run, { S, R, L }: Exits): Record<Direction, string> {
  const name = (exit: Run | null): string => (exit && isAgainst(exit) ? exit.edge.name : '')
  return Object.freeze({ S: isAgainst(run) ? '' : name(S), R: name(R), L: name(L) })
}

/** Where one side is missing, both carry the other's name. */
const crossNames = ({ R, L }: Exits): [right: string, left: string] => [(R ?? L)!.edge.name, (L ?? R)!.edge.name]

export function guideSign(run: Run, exits: Exits, z: number): RoadsideKinds['guide'] {
  const [cross, crossL] = crossNames(exits)
  const wrong = wrongWays(run, exits)
  const closed = { noR: !exits.R, noL: !exits.L, wS: !!wrong.S, wR: !!wrong.R, wL: !!wrong.L }
  return { t: 'guide', u: C.HALF + 1, z, road: exits.S?.edge.name ?? null, cross, crossL, ...closed }
}

/** Lays the junction at the end of `run`. */
export function layJunction(w: World, run: Run, exits: Exits, mapAt: MapTag): Intersection {
  const { to, toLeg, edge } = run
  const i0 = w.last() + 1
  const [name, nameL] = crossNames(exits)
  const it = intersection({
    id: w.newId(),
    zStop: i0 * C.SEG,
    ...signal(network().node(to)!, toLeg, true),
    name,
    road: edge.name,
    i0,
    dir: null,
    seed: strHash(`${to}:${toLeg}`),
    dist: edge.dist,
    mapNode: to,
    mapLeg: toLeg,
    nameL,
    ...(w.allGreen && { allGreen: true }),
    owIn: C.OW,
    owS: C.OW,
    owX: C.OW,
    ...trafficFlags(run, exits),
    distO: edge.dist,
  })
  w.inters.push(it)
  for (let k = 0; k < 6; k++) {
    const s = intersectionSegment(w.add(0, 0, 1), it, k)
    // Pinned to the map's stop line, however the street was rounded.
    tag(s, mapAt, run.len - STOP + C.SEG * k, cityTag(cityOf(to)))
    if (edge.kind === 'spur') s.under = UNDER
    if (k === 0) it.IF = w.frame(it.zStop, emptyFrame())
  }
  return it
}

function trafficFlags(run: Run, exits: Exits): Partial<Intersection> {
  const { S, R, L } = exits
  const toRight = canIn(L) && canOut(R)
  const toLeft = canIn(R) && canOut(L)
  return {
    xd: toRight === toLeft ? 0 : toRight ? 1 : -1,
    noS: !S,
    noR: !R,
    noL: !L,
    oneIn: !!run.edge.one,
    wrong: wrongWays(run, exits),
    noX: !toRight && !toLeft,
    inL: canIn(L),
    // The other side of a scenic road's way back is the ground of its way out.
    tIn: run.edge.one || run.edge.kind === 'spur' ? 0 : C.OW,
    tS: S && !S.edge.one ? C.OW : 0,
    tX: toRight && toLeft ? C.OW : 0,
  }
}
