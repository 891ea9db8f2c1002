// A drive along one edge of the map, and the lines that run along it. Fixed things are stored in metres of the centre line
// from the edge's a end (`c`); a road follows the lane line, `CARRIAGE` to the right of it, or on a motorway the line
// `HW_OFF` to the right. In bends the three differ in length.
import { clamp } from '../../core/math'
import { memo } from '../../core/memo'
import { C } from '../../world/constants'
import type { World } from '../../world/world'
import { ahead, beside, type MapPose, offset, type Pieces, pieceLength, type Track, track } from '../geometry/pieces'
import { network } from '../network/build'
import { CARRIAGE } from '../network/measures'
import type { Hop, MapEdge } from '../network/types'
import type { LanePoint } from './records'

export interface Line {
  pieces: Pieces
  /** m at which each piece begins, and the last one ends */
  starts: readonly number[]
  len: number
  track: Track
}

export interface Run extends Hop {
  from: string
  leg: number
  /** by their distance from the centre line */
  lines(off: number): Line
}

/** Segments that were just laid: `n` from `i0` on, beginning at metre `s0` of the line `off` right of the centre line. */
export interface Stretch {
  run: Run
  i0: number
  n: number
  s0: number
  off: number
}

const known = new Map<Hop, Run>()

/** The drive that leaves a junction by a leg, always the same record; null where there is no road. */
export function runOf(from: string, leg: number): Run | null {
  const hop = network().hop(from, leg)
  if (hop && !known.has(hop)) known.set(hop, { ...hop, from, leg, lines: memo((off: number) => lineOf(hop, off)) })
  return hop && known.get(hop)!
}

function lineOf({ center, p0 }: Hop, off: number): Line {
  const pieces = offset(center, off)
  const starts = [0]
  for (const piece of pieces) starts.push(starts.at(-1)! + pieceLength(piece))
  return { pieces, starts, len: starts.at(-1)!, track: track(beside(p0, off), pieces) }
}

/** The drive from a to b, or from b to a. */
export const runAlong = (edge: MapEdge, fwd: boolean): Run => (fwd ? runOf(edge.a, edge.ka) : runOf(edge.b, edge.kb))!

/** Where a point of the map lies as seen from a pose. */
export function seenFrom([x, y, h]: MapPose, px: number, py: number): LanePoint {
  const sin = Math.sin(h)
  const cos = Math.cos(h)
  return { s: (px - x) * sin + (py - y) * cos, lat: (px - x) * cos - (py - y) * sin }
}

/** Beyond its ends a line goes on straight. */
export function poseOn({ track, len }: Line, s: number): MapPose {
  const on = clamp(s, 0, len)
  return on === s ? track(s) : ahead(track(on), s - on)
}

/** From metres of the line at `from` to metres of the line at `to`. */
export function crossing(run: Run, from: number, to: number): (s: number) => number {
  const here = run.lines(from).starts
  const there = run.lines(to).starts
  return s => {
    let i = 0
    for (let last = here.length - 2; i < last; ) {
      const middle = (i + last) >> 1
      if (s <= here[middle + 1]) last = middle
      else i = middle + 1
    }
    const length = here[i + 1] - here[i]
    return there[i] + (length ? ((s - here[i]) * (there[i + 1] - there[i])) / length : 0)
  }
}

/** Metres of the line at `from`, on the line at `to`. */
export const across = (run: Run, s: number, from: number, to: number): number => crossing(run, from, to)(s)

/** Centre-line metres from the a end as metres since the start of the drive, and back. */
export const driven = ({ fwd, edge }: Run, c: number): number => (fwd ? c : edge.len - c)

/** Centre-line metres since the start of the drive, on the line at `off`. */
export const along = (run: Run, c: number, off: number): number => across(run, c, 0, off)

/** Metres of the line at `off` as centre-line metres from the a end. */
export const canon = (run: Run, s: number, off: number = CARRIAGE): number => driven(run, across(run, s, off, 0))

/** Centre-line metres from the a end, on the line at `off`. */
export const lane = (run: Run, c: number, off: number = CARRIAGE): number => along(run, driven(run, c), off)

/** The road position of centre-line metre `c`. */
export const zAt = ({ run, i0, s0, off }: Omit<Stretch, 'n'>, c: number): number => i0 * C.SEG + lane(run, c, off) - s0

/** m, the road's surface at metre `s` of the line at `off` */
export const height = (run: Run, s: number, off: number): number =>
  network().edgeHeight(run.edge.id, canon(run, s, off))

type Pen = Pick<World, 'X' | 'Z'>

/** Where the pen stands near the junction that the drive leaves: every road begins straight. */
export const where = ({ X, Z }: Pen, run: Run): LanePoint => seenFrom(run.start, X, -Z)

/** Where the pen stands on the line at `off`, near metre `guess`. */
export function proj({ X, Z }: Pen, run: Run, off: number, guess: number): LanePoint {
  const path = run.lines(off)
  const at = { s: guess, lat: 0 }
  for (let step = 0; step < 6; step++) {
    const { s, lat } = seenFrom(poseOn(path, at.s), X, -Z)
    at.s += s
    at.lat = lat
  }
  return at
}
