// The nearest water on each side of a road.
import { memo } from '../../core/memo'
import { beside, type MapPose } from '../geometry/pieces'
import { MEASURES } from '../network/measures'
import type { Roads } from '../network/roads'
import type { MapEdge } from '../network/types'
import type { Water } from './water'
import type { WaterKind } from './water-bodies'

/** m out from the centre line; a far bank at `SHORE.far` is out of sight. */
export type Banks = readonly [near: number, far: number, kind: WaterKind, name: string]

/** Left and right as seen from the a end. */
export interface Shore {
  L: Banks | null
  R: Banks | null
}

const { SHORE } = MEASURES
/** m between probes, for the near bank and for the far one: no water and no strip of land is narrower than 90 */
const PROBE = { near: 20, far: 60 }
const HALVINGS = 5
const DRY: Shore = { L: null, R: null }

/** From a point in the water towards one that isn't: the last that is found wet. */
function bank(wet: number, dry: number, isWet: (metres: number) => boolean): number {
  let [inside, outside] = [wet, dry]
  for (let i = 0; i < HALVINGS; i++) {
    const middle = (inside + outside) / 2
    if (isWet(middle)) inside = middle
    else outside = middle
  }
  return inside
}

function between(before: Banks | null, after: Banks | null, t: number): Banks | null {
  if (!before || !after || before[3] !== after[3]) return t < 0.5 ? before : after
  return [before[0] + (after[0] - before[0]) * t, before[1] + (after[1] - before[1]) * t, before[2], before[3]]
}

export function createShores(map: Roads, { waterAt, nearWater }: Water): (edgeId: string, c: number) => Shore {
  function scan(from: MapPose, side: number): Banks | null {
    function waterOut(metres: number) {
      const [x, y] = beside(from, side * metres)
      return waterAt(x, y)
    }
    for (let out: number = SHORE.from; out <= SHORE.near; out += PROBE.near) {
      const body = waterOut(out)
      if (!body) continue
      const isWet = (metres: number) => waterOut(metres) === body
      let last = out
      while (last < SHORE.far && isWet(last + PROBE.far)) last += PROBE.far
      const far = last < SHORE.far ? Math.min(SHORE.far, bank(last, last + PROBE.far, isWet)) : SHORE.far
      return Object.freeze([bank(out, out - PROBE.near, isWet), far, body.kind, body.name] as const)
    }
    return null
  }

  const rowsOf = memo((edge: MapEdge) =>
    memo((row: number): Shore => {
      const pose = map.centreTrack(edge)(Math.min(SHORE.step * row, edge.len))
      return nearWater(pose[0], pose[1], SHORE.near) ? { L: scan(pose, -1), R: scan(pose, 1) } : DRY
    }),
  )

  return (edgeId, c) => {
    const edge = map.edge(edgeId)
    if (!edge) return { ...DRY }
    const rows = Math.max(0, c) / SHORE.step
    const t = rows % 1
    const [before, after] = [Math.floor(rows), Math.ceil(rows)].map(rowsOf(edge))
    return { L: between(before.L, after.L, t), R: between(before.R, after.R, t) }
  }
}
