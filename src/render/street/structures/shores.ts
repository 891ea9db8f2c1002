// Water beside the roads of the map: shores of rivers and of the sea, and the banks and railings of canals.
import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import type { Segment } from '../../../world/segments'
import type { CanalBank, Shore, ShoreEnd } from '../../../world/structures/records'
import { lin, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { box } from '../../shapes'
import type { Chunk } from '../chunk'
import { type Edge, every, type Span, sheet, spanOf, terrain, wall } from '../faces'
import { FAR, GH, SIDES, type Side, WALK_H } from '../ground'
import type { LandEnd } from '../highway/fields'
import { BANKC, BANKF, WATER_MAP } from '../palettes'
import { surf } from './surf'

const RAIL = lin('#c9cdd0')
const SAND = lin('#c9b98f')

/** m: the step from the shoreline down to the water is this wide and at least this high */
const SHORE_BANK = 1.2
const BANK_H = 0.6
/** m of land behind the opposite bank */
const BEYOND = 200
/** of a bend's radius: what lies further inside would fold over itself */
const BEND_LIMIT = 0.8

/** Through its gaps the driver sees the canal. */
export function canalRail(chunk: Chunk, span: Span, u: number): void {
  for (const z of every(2.5, span)) box(chunk.B, chunk.frameAt(z, u), -0.05, 0.05, WALK_H, 1.05, -0.05, 0.05, RAIL)
  sheet(chunk, span, [u - 0.06, 1.05], [u + 0.06, 1.05], RAIL)
  for (const dir of SIDES) wall(chunk, span, u, 0.97, 1.05, dir, RAIL)
}

const road = emptyFrame()

/** The grass that slopes down to a canal, beyond the sidewalk's edge at the distance `edge`. */
export function canalBank(chunk: Chunk, s: Segment, side: Side, edge: number, canal: CanalBank): void {
  const { from, to, bank, waterY } = canal
  const isBefore = s.z < from
  const top = chunk.world.frame(isBefore ? from - bank : to + bank, road).y + WALK_H
  const height = (z: number, y: number) =>
    waterY + (top - waterY) * clamp((isBefore ? from - z : z - to) / bank, 0, 1) - y
  const span = spanOf(s)
  const heights = [height(span[0], s.y1), height(span[1], s.y2)] as const
  sheet(chunk, span, [side * edge, heights], [side * FAR, heights], BANKC)
  wall(chunk, span, side * edge, heights, WALK_H, side, BANKF)
}

/** The shore on one side of a segment, where the road lies on the ground. */
export function shoreEnds(s: Segment, side: Side): Shore | undefined {
  if (!s.bridge && !s.tunnel && !s.tunnelApproach) return side < 0 ? s.wL : s.wR
}

/** The land between a road and its shore. */
export interface Shoreland {
  /** its distance from the centre line where it begins, and its height there */
  from: number
  h: number
  /** the height that ground without water would have at a distance */
  far(u: number): number
  /** the water's height near the road */
  drop: number
  flat: Rgb
  slope: Rgb
  bank: Rgb
  /** lays fields in place of the level land */
  fields?(end: LandEnd): void
}

/** Beside highways and roads without a sidewalk. */
export const lowShoreland = (from: number): Shoreland => ({
  from,
  h: GH,
  far: () => GH,
  drop: GH - 1.4,
  flat: colors.grass2,
  slope: colors.grass2,
  bank: BANKC,
})

/** A shore at one end of a segment: distances from the centre line, and heights. */
interface Section {
  level: number
  shore: number
  outer: number
  top: number
  water: number
}

function sectionOf([shore, outer, level, blend]: ShoreEnd, { drop, far }: Shoreland, highest: number): Section {
  const top = drop + BANK_H + (far(shore) - drop - BANK_H) * blend
  return { level, shore, outer: Math.max(shore + SHORE_BANK, outer), top, water: Math.min(drop, top - BANK_H, highest) }
}

export function shoreSide(chunk: Chunk, s: Segment, side: Side, shore: Shore, land: Shoreland): void {
  const span = spanOf(s)
  const a = sectionOf(shore.a, land, (shore.ya ?? Number.POSITIVE_INFINITY) - s.y1)
  const b = sectionOf(shore.b, land, (shore.yb ?? Number.POSITIVE_INFINITY) - s.y2)
  const line = (u: (at: Section) => number, h: (at: Section) => number): Edge => [
    [side * u(a), side * u(b)],
    [h(a), h(b)],
  ]
  const onWater = (u: (at: Section) => number, above = 0) => line(u, at => at.water + above)

  const levelEnd: Edge = [[side * a.level, side * b.level], land.h]
  const bankTop = line(
    at => at.shore,
    at => at.top,
  )
  const waterline = onWater(at => at.shore + SHORE_BANK)
  const isClose = shore.a[3] < 0.5
  const isBeach = isClose && shore.k === 'sea'
  if (land.fields) land.fields({ a: a.level, b: b.level })
  else terrain(chunk, span, [side * land.from, land.h], levelEnd, land.flat)
  terrain(chunk, span, levelEnd, bankTop, isBeach ? SAND : isClose ? colors.grass : land.slope)
  sheet(chunk, span, bankTop, waterline, isBeach ? SAND : land.bank)

  const limit = side * s.dth > 0 ? (BEND_LIMIT * C.SEG) / Math.abs(s.dth) : Number.POSITIVE_INFINITY
  if (limit <= Math.max(a.shore, b.shore) + SHORE_BANK + 10) return
  const waterEnd = onWater(at => Math.min(at.outer, limit))
  sheet(chunk, span, waterline, waterEnd, WATER_MAP[shore.k], undefined, chunk.W)
  if (shore.k === 'sea') surf(chunk, span, side, [a.shore + SHORE_BANK, b.shore + SHORE_BANK], [a.water, b.water])

  if (shore.a[5] || shore.b[5] || Math.max(a.outer, b.outer) + SHORE_BANK + BEYOND > limit) return
  const farBank = onWater(at => at.outer + SHORE_BANK, BANK_H)
  const farEnd = onWater(at => at.outer + SHORE_BANK + BEYOND, BANK_H)
  sheet(chunk, span, waterEnd, farBank, land.bank)
  terrain(chunk, span, farBank, farEnd, land.slope)
}
