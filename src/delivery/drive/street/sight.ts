// What the rider can't see: vehicles come and go only there.
import type { Point, Rect } from '../../district/geometry'

/** m around him from which a camera may look */
const CAMERA = 9
const EYES = Array.from({ length: 9 }, (_, i) => {
  const away = i === 0 ? 0 : CAMERA
  return [away * Math.sin((i * Math.PI) / 4), away * Math.cos((i * Math.PI) / 4)] as const
})
/** m from a vehicle's middle to beyond its ends */
const ENDS = [-3.5, 0, 3.5]

/** Whether the line from one point to another crosses a rectangle. */
function crosses({ x0, x1, z0, z1 }: Rect, ax: number, az: number, bx: number, bz: number): boolean {
  if ((ax < x0 && bx < x0) || (ax > x1 && bx > x1) || (az < z0 && bz < z0) || (az > z1 && bz > z1)) return false
  const dx = bx - ax
  const dz = bz - az
  // Its corners lie on both sides of the line.
  const a = (x0 - ax) * dz - (z0 - az) * dx
  const b = (x1 - ax) * dz - (z0 - az) * dx
  const c = (x0 - ax) * dz - (z1 - az) * dx
  const d = (x1 - ax) * dz - (z1 - az) * dx
  return Math.min(a, b, c, d) < 0 && Math.max(a, b, c, d) > 0
}

/** Whether houses hide a whole vehicle that heads along `forward`. All houses are higher than any camera. */
export function isHidden(houses: readonly Rect[], rider: Point, { x, z }: Point, [fx, fz]: readonly number[]): boolean {
  let house = houses[0]
  for (const [dx, dz] of EYES) {
    for (const end of ENDS) {
      const hides = (it: Rect) => crosses(it, rider.x + dx, rider.z + dz, x + fx * end, z + fz * end)
      // What hides one end mostly hides the other.
      const found = hides(house) ? house : houses.find(hides)
      if (!found) return false
      house = found
    }
  }
  return true
}
