// What the big map looks at, and how fingers change that.
import { clamp } from '../../../core/math'
import type { MapLine, MapPoint } from '../../../map/loaded'
import type { TaxiOffer } from '../../../taxi/types'
import type { PhoneDrive } from '../../phone/models/drive'
import { boundsOf, phoneMapPose } from '../../phone/models/map-shapes'
import { offerPaths } from '../../phone/models/offer-route'
import { mapGoalPose, mapRouteLines, offerJobPath } from '../../phone/models/whole-job-map'

export interface MapSheetView {
  /** the map point in the middle */
  cx: number
  cy: number
  /** metres per pixel */
  mpu: number
  /** the car is in the middle instead */
  follow: boolean
}

export type Size = readonly [width: number, height: number]

export const SHEET_MPU_RANGE = { min: 0.8, max: 250 }
/** px that a fitted map keeps free: the buttons stand at the right, and pins reach upwards */
const MARGIN = { left: 22, right: 66, top: 46, bottom: 16 }
/** px of the smallest area, and m of the smallest box in it */
const LEAST = { area: 120, box: 400 }

const clampMpu = (mpu: number): number => clamp(mpu, SHEET_MPU_RANGE.min, SHEET_MPU_RANGE.max)

export interface SheetLines {
  /** the one that rings */
  offer: TaxiOffer | null
  /** `line` is a way to drive */
  nav: boolean
  line: MapLine
  /** the road under the car */
  whole: MapLine
  /** from the passenger to his destination */
  job: MapLine | null
  goal: MapPoint | null
}

export function sheetLines(sim: PhoneDrive): SheetLines {
  const { order, offer } = sim
  if (!order && offer?.mapPick) {
    const { toPick, trip } = offerPaths(sim, offer)
    return { offer, nav: !!toPick, line: toPick ?? [], whole: [], job: trip, goal: null }
  }
  const { nav, line, whole } = mapRouteLines(sim)
  return { offer: null, nav: !!nav || line.length > 0, line, whole, job: offerJobPath(sim), goal: mapGoalPose(sim) }
}

export function carPoint(sim: PhoneDrive): MapPoint {
  const [x, y] = phoneMapPose(sim)
  return [x, y]
}

/** The car, its way and the whole order. */
export function sheetFit(sim: PhoneDrive, [width, height]: Size): MapSheetView {
  const { nav, line, whole, job, goal } = sheetLines(sim)
  const [x0, y0, x1, y1] = boundsOf([[carPoint(sim)], line, nav || goal ? null : whole, job, goal && [goal]])!
  const { left, right, top, bottom } = MARGIN
  const needs = (metres: number, pixels: number, margins: number) =>
    Math.max(LEAST.box, metres) / (Math.max(LEAST.area, pixels) - margins)
  const mpu = clampMpu(Math.max(needs(x1 - x0, width, left + right), needs(y1 - y0, height, top + bottom)))
  return { cx: (x0 + x1 + (right - left) * mpu) / 2, cy: (y0 + y1 + (top - bottom) * mpu) / 2, mpu, follow: false }
}

/** What lies under the pixel stays there. */
export function sheetZoom(view: MapSheetView, factor: number, x: number, y: number, size: Size): MapSheetView {
  const mpu = clampMpu(view.mpu / factor)
  const change = view.mpu - mpu
  return { cx: view.cx + (x - size[0] / 2) * change, cy: view.cy - (y - size[1] / 2) * change, mpu, follow: false }
}

export const sheetPan = ({ cx, cy, mpu }: MapSheetView, dx: number, dy: number): MapSheetView => ({
  cx: cx - dx * mpu,
  cy: cy + dy * mpu,
  mpu,
  follow: false,
})
