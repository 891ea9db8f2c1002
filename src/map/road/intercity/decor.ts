// What the other direction has beside the driven road: its toll plaza, its service area.
import { C } from '../../../world/constants'
import type { RoadFrame } from '../../../world/frames'
import type { World } from '../../../world/world'
import { penZ } from '../dispatch'
import type { Decor } from '../records'
import type { Origin } from '../scratch'

/** m: where the two overlap, the driven road lies on top */
const LOWER = 0.02

/** A frame of the world moved `ahead` and to the `right`. */
export function aside({ x, y, z, th }: Origin, ahead: number, right: number): RoadFrame {
  const rx = Math.cos(th)
  const rz = Math.sin(th)
  return { x: x + rz * ahead + rx * right, y, z: z - rx * ahead + rz * right, th, rx, rz }
}

/** Hangs a small world on the segments from `i0` to the pen. It is built when somebody first looks at it. */
export function hangDecor(w: World, kind: string, i0: number, origin: RoadFrame, build: () => World): void {
  // A copy without scenery takes the number too: its junctions and forks must get the same ids.
  const id = kind + w.newId()
  if (w.lite) return
  let built: ReturnType<Decor['scene']> | undefined
  const decor: Decor = {
    id,
    z0: i0 * C.SEG,
    zEnd: penZ(w),
    origin,
    scene() {
      built ??= { ws: [build()], lower: [LOWER] }
      return built
    },
  }
  for (const s of w.segs.slice(i0 - w.first)) s.decor = decor
}
