// The sea, the lakes and the rivers as they are drawn, before any of them gives way to land.
import { chunked, inBox, inPoly, nearLine, nearPoly, smoothLine } from '../geometry/shapes'
import type { WaterRow, WaterTable } from '../tables/rows'

export type WaterKind = 'sea' | 'lake' | 'river'

/** Two points lie in the same water when they get the same record. */
export interface WaterBody {
  kind: WaterKind
  name: string
  carve: boolean
  bridges: readonly string[]
  /** The point lies in it, or within `margin` m. */
  covers(x: number, y: number, margin: number): boolean
}

/** m between the points of a river's course */
const COURSE_SPACING = 10

const body = (kind: WaterKind, { name, carve, bridges = [] }: WaterRow, covers: WaterBody['covers']): WaterBody =>
  Object.freeze({ kind, name, carve: !!carve, bridges, covers })

function river(row: WaterTable['rivers'][number]): WaterBody {
  const half = row.w / 2
  const course = chunked(smoothLine(row.pts, COURSE_SPACING), half)
  return body('river', row, (x, y, margin) => {
    for (const { box, pts } of course) if (inBox(box, x, y, margin) && nearLine(pts, x, y, half + margin)) return true
    return false
  })
}

/** Where two overlap, the first counts. */
export const waterBodies = ({ sea, lakes, rivers }: WaterTable): WaterBody[] => [
  ...(sea
    ? [body('sea', sea, (x, y, margin) => (margin ? nearPoly(sea.pts, x, y, margin) : inPoly(sea.pts, x, y)))]
    : []),
  ...lakes.map(lake =>
    body(
      'lake',
      lake,
      (x, y, margin) => ((x - lake.c[0]) / (lake.rx + margin)) ** 2 + ((y - lake.c[1]) / (lake.ry + margin)) ** 2 < 1,
    ),
  ),
  ...rivers.map(river),
]
