// The lamps in a building. What they shine on is worked out once, and kept in the colours of its corners.
import type { BufferGeometry } from 'three'
import { clamp } from '../../../core/math'
import type { Rect } from '../../../delivery/district/geometry'
import type { DeliveryInterior } from '../../../delivery/drive/interior'
import type { Rgb } from '../../geometry'

/** A lamp on a wall: its place there, and the wall's normal. In the ceiling it has none. */
export interface WallLamp {
  x: number
  z: number
  nx: number
  nz: number
}

type Row = readonly [x: number, z: number, nx: number, nz: number]

/** Between the doors. */
const LOBBY: readonly Row[] = [
  [3.45, 6, 0, -1],
  [7.3, 6, 0, -1],
  [0, 4.9, 1, 0],
  [8, 2.6, -1, 0],
]
/** Over the hall, in the ceiling that the view leaves out. */
const OVERHEAD: readonly Row[] = [
  [2.1, 2.9, 0, 0],
  [5.9, 2.9, 0, 0],
  [4, -0.2, 0, 0],
]
const CORRIDOR: Record<DeliveryInterior['shape'], readonly Row[]> = {
  I: [
    [102.6, 0, 0, 1],
    [107, 0, 0, 1],
    [111.9, 0, 0, 1],
    [104.6, 2.4, 0, -1],
    [109, 2.4, 0, -1],
  ],
  L: [
    [101.95, 2.4, 0, -1],
    [104, 2.4, 0, -1],
    [108, 1.2, -1, 0],
    [108, 3.9, -1, 0],
    [108, 6.9, -1, 0],
  ],
}

/** m: above the floor, in the ceiling, off the wall, and how far away half of the light is left */
export const LAMP_HEIGHT = 1.9
const CEILING = 2.5
const OFF_WALL = 0.4
const REACH = 1.35
/** shares of a surface's colour: far from all lamps, what they add at most, and on a lamp's own shade */
const FAR: Rgb = [0.43, 0.42, 0.5]
const NEAR: Rgb = [1.75, 1.34, 0.8]
const SHADE: Rgb = [1.75, 1.38, 1.25]
const GAIN = 1.2
/** the share of light that a surface gets from beside or behind */
const AROUND = 0.3
/** m from a corner of floor and wall within which it gets darker, and how much */
const CORNER = { reach: 0.6, shade: 0.3 }

export const lampsOf = ({ shape }: DeliveryInterior): WallLamp[] =>
  [...LOBBY, ...OVERHEAD, ...CORRIDOR[shape]].map(([x, z, nx, nz]) => ({ x, z, nx, nz }))

/** m from a point to the nearest wall */
function toWall(walls: readonly Rect[], x: number, z: number): number {
  let least = Infinity
  for (const { x0, x1, z0, z1 } of walls) {
    least = Math.min(least, Math.hypot(x - clamp(x, x0, x1), z - clamp(z, z0, z1)))
  }
  return least
}

/** Multiplies the colours of all corners by the light that they get. */
export function lampLight({ attributes }: BufferGeometry, lamps: readonly WallLamp[], walls: readonly Rect[]): void {
  const { position, normal, color } = attributes
  for (let i = 0; i < position.count; i++) {
    const [x, y, z] = [position.getX(i), position.getY(i), position.getZ(i)]
    const [nx, ny, nz] = [normal.getX(i), normal.getY(i), normal.getZ(i)]
    let light = 0
    let isShade = false
    for (const lamp of lamps) {
      const dx = lamp.x + lamp.nx * OFF_WALL - x
      const dy = (lamp.nx || lamp.nz ? LAMP_HEIGHT : CEILING) - y
      const dz = lamp.z + lamp.nz * OFF_WALL - z
      const away = Math.sqrt(dx * dx + dy * dy + dz * dz) + 0.01
      if (away > 8) continue
      isShade ||= away < OFF_WALL
      const facing = Math.max(0, (nx * dx + ny * dy + nz * dz) / away)
      light += (AROUND + (1 - AROUND) * facing) / (1 + (away / REACH) ** 2) ** 1.3
    }
    const corner = ny > 0.5 ? toWall(walls, x, z) : y
    const open = y < 0.01 || ny < 0.5 ? 1 - CORNER.shade * (1 - clamp(corner / CORNER.reach, 0, 1)) : 1
    const lit = 1 - Math.exp(-GAIN * light)
    const [r, g, b] = isShade ? SHADE : FAR.map((far, k) => open * (far + lit * NEAR[k]))
    color.setXYZ(i, color.getX(i) * r, color.getY(i) * g, color.getZ(i) * b)
  }
}
