// Where a roadside building stands in the world plane: the scenery draws it there and cars collide with it there. On a
// bend it is straight, along the tangent at its middle.
import { emptyFrame, type RoadFrame } from '../frames'
import type { BoxObject } from '../roadside-objects'
import type { World } from '../world'

type Solid = Pick<BoxObject, 'side' | 'z0' | 'z1' | 'u0' | 'd' | 'h'> & { h0?: number }

export interface BuildingFrame {
  /** the road at the building's middle */
  frame: RoadFrame
  side: -1 | 1
  /** lateral position of the face towards the road and of the back */
  xi: number
  xo: number
  halfLength: number
}

/** An upright box in the world plane, metres. */
export interface Footprint {
  /** centre */
  x: number
  z: number
  /** unit vector across the road; (-rz, rx) runs along it */
  rx: number
  rz: number
  /** half the extent across and along the road */
  halfX: number
  halfZ: number
  /** bounds along the world's axes */
  x0: number
  x1: number
  z0: number
  z1: number
  /** world height of the underside, and height above the road of the top */
  base: number
  height: number
}

export const streetGeometry = {
  building(world: Pick<World, 'frame'>, b: Solid): BuildingFrame {
    return {
      frame: world.frame((b.z0 + b.z1) / 2, emptyFrame()),
      side: b.side,
      xi: b.side * b.u0,
      xo: b.side * (b.u0 + b.d),
      halfLength: (b.z1 - b.z0) / 2,
    }
  },

  box(world: Pick<World, 'frame'>, b: Solid): Footprint {
    const { frame, xi, xo, halfLength: halfZ } = streetGeometry.building(world, b)
    const { rx, rz } = frame
    const u = (xi + xo) / 2
    const x = frame.x + rx * u
    const z = frame.z + rz * u
    const halfX = b.d / 2
    const ex = Math.abs(rx) * halfX + Math.abs(rz) * halfZ
    const ez = Math.abs(rz) * halfX + Math.abs(rx) * halfZ
    const base = frame.y + (b.h0 ?? 0)
    return { x, z, rx, rz, halfX, halfZ, x0: x - ex, x1: x + ex, z0: z - ez, z1: z + ez, base, height: b.h }
  },
}
