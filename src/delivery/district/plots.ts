// Cutting the faces of a block into plots, and putting buildings on them.
import { between, type Random } from '../../core/random'
import type { BoxObject } from '../../world/roadside-objects'
import { line, type Rect, type RoadLine, rect, runsEastWest, type Side, seenFrom } from './geometry'
import type { BuildingStyle, District, DistrictBlock, DistrictBuilding, Fronting } from './records'

/** A district while it is built. */
export interface Site {
  district: District
  random: Random
  /** merchants without a street yet, and food streets still to come */
  merchantPool: string[]
  foodLeft: number
}

/** Along a face, from its west or north end. */
export type Span = readonly [from: number, to: number]

/** A row of buildings. */
export interface Row {
  depths: Span
  widths: Span
  style(side: Side, width: number): BuildingStyle
}

/** 0 to `count` − 1, with one draw. */
export const whole = (random: Random, count: number): number => Math.floor(random() * count)

/** The centre line of the road on that side, running so that the block lies to its right. */
export function faceLine({ roads }: DistrictBlock, side: Side): RoadLine {
  const { at } = roads[side]
  if (runsEastWest(side)) return line(0, at, side === 'n' ? Math.PI / 2 : -Math.PI / 2)
  return line(at, 0, side === 'w' ? 0 : Math.PI)
}

export const faceLength = ({ inner }: DistrictBlock, side: Side): number =>
  runsEastWest(side) ? inner.x1 - inner.x0 : inner.z1 - inner.z0

export function middleOf(block: DistrictBlock, side: Side, width: number): Span {
  const middle = faceLength(block, side) / 2
  return [middle - width / 2, middle + width / 2]
}

export function faceRect({ inner }: DistrictBlock, side: Side, [from, to]: Span, depth: number): Rect {
  const { x0, x1, z0, z1 } = inner
  if (side === 'n') return rect(x0 + from, x0 + to, z0, z0 + depth)
  if (side === 's') return rect(x0 + from, x0 + to, z1 - depth, z1)
  if (side === 'w') return rect(x0, x0 + depth, z0 + from, z0 + to)
  return rect(x1 - depth, x1, z0 + from, z0 + to)
}

export function addBuilding(
  { district, random }: Site,
  place: Fronting & Pick<DistrictBuilding, 'interior' | 'outer'>,
  style: BuildingStyle,
): DistrictBuilding {
  const seed = whole(random, 1e9)
  const col = style.col ?? whole(random, 8)
  const { x0, x1, z0, z1 } = seenFrom(place.line, place)
  const { merchant: _, ...look } = style
  const box = { z0, z1, z: z0, u0: x0, d: x1 - x0, h0: 0, L: 1 }
  const sprite: BoxObject = { t: 'box', side: 1, shop: -1, ...box, ...look, seed, col }
  const building = { ...place, ...style, id: `b${district.buildings.length}`, seed, col, sprite }
  district.buildings.push(building)
  return building
}

/** Builds along one face, leaving out the `gap`. */
export function frontage(site: Site, block: DistrictBlock, side: Side, span: Span, row: Row, gap?: Span): Rect[] {
  const { random } = site
  const [narrowest, widest] = row.widths
  const front = { line: faceLine(block, side), face: side, block: block.id }
  const built: Rect[] = []
  const last = span[1]
  let from = span[0]
  while (from < last - 3) {
    const ahead = gap && gap[1] > from && gap[0] < from + widest ? gap : undefined
    if (ahead && ahead[0] <= from + 0.5) {
      from = ahead[1]
      continue
    }
    let to = Math.min(last, from + between(random, row.widths))
    if (ahead) to = Math.min(to, ahead[0])
    else if (last - to < 0.6 * narrowest) to = last
    if (to - from < 4) {
      from = ahead ? ahead[1] : last
      continue
    }
    const style = row.style(side, to - from)
    const plot = faceRect(block, side, [from, to], between(random, row.depths))
    built.push(addBuilding(site, { ...plot, ...front }, style))
    from = to
  }
  return built
}

/** Builds the whole north or south face, and tells how deep its corner buildings reach into the block. */
export function cornerRow(site: Site, block: DistrictBlock, side: 'n' | 's', row: Row, gap?: Span): number {
  const { inner } = block
  const band = row.depths[1] + 0.5
  const depths = frontage(site, block, side, [0, faceLength(block, side)], row, gap)
    .filter(plot => plot.x0 < inner.x0 + band || plot.x1 > inner.x1 - band)
    .map(plot => (side === 'n' ? plot.z1 - inner.z0 : inner.z1 - plot.z0))
  return Math.max(0, ...depths)
}

/** Builds all four faces. */
export function ring(site: Site, block: DistrictBlock, row: Row, gaps: Partial<Record<Side, Span>>): void {
  const north = cornerRow(site, block, 'n', row, gaps.n)
  const south = cornerRow(site, block, 's', row, gaps.s)
  for (const side of ['w', 'e'] as const) {
    frontage(site, block, side, [north, faceLength(block, side) - south], row, gaps[side])
  }
}
