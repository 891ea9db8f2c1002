// The warning triangles before accidents, standing or knocked over: one draw call.
import { type BufferGeometry, Euler, Matrix4 } from 'three'
import { emptyFrame } from '../../world/frames'
import type { World } from '../../world/world'
import { Buf, ID, lin, mixc, type Rgb, type Vec3 } from '../geometry'
import { colors } from '../look/colors'
import { materials } from '../look/materials'
import { box } from '../shapes'
import type { Range } from '../streaming/visibility'
import { Attachments } from './attachments'

/**
 * Warnings beyond this number are left out of the picture.
 */
const ROOM = 128
const CORNERS: readonly Vec3[] = [
  [-0.42, 0.1, 0],
  [0.42, 0.1, 0],
  [0, 0.83, 0],
]

const frame = emptyFrame()
/**
 * With the order YXZ a triangle tips about its own lower edge's direction before it turns to the
 * road, so a fallen one lies flat on any heading.
 */
const turn = new Euler(0, 0, 0, 'YXZ')
const place = new Matrix4()

/** A strip from `a` to `b`, `d` metres before and behind the triangle's plane. */
function band(B: Buf, a: Vec3, b: Vec3, w: number, d: number, color: string, glow: Rgb): void {
  // Scales the edge's normal to half the width: the lower edge is 0.84 long, so w = 0.09 gives (0,
  // 0.045), and the band reaches from y = 0.055 to 0.145.
  const k = w / 2 / Math.hypot(b[0] - a[0], b[1] - a[1])
  const [mx, my] = [(a[1] - b[1]) * k, (b[0] - a[0]) * k]
  for (const face of [-1, 1]) {
    const at = ([x, y]: Vec3, side: number): Vec3 => [x + side * mx, y + side * my, face * d]
    B.quad(at(a, 1), at(b, 1), at(b, -1), at(a, -1), [0, 0, face], lin(color), glow)
  }
}

function triangleGeometry(): BufferGeometry {
  const B = new Buf('b')
  CORNERS.forEach((a, i) => {
    const b = CORNERS[(i + 1) % 3]
    band(B, a, b, 0.09, 0.025, '#ed302d', [0.24, 0.015, 0.01])
    // The pale strip covers the middle half of an edge and lies 4 mm outside the red one, so that
    // the two don't flicker.
    band(B, mixc(a, b, 0.25), mixc(a, b, 0.75), 0.035, 0.029, '#f7f4dd', [0.38, 0.38, 0.34])
  })
  for (const x of [-0.29, 0.24]) box(B, ID, x, x + 0.05, 0.015, 0.06, -0.26, 0.26, colors.steel)
  box(B, ID, -0.31, 0.31, 0.04, 0.11, -0.025, 0.025, colors.dark)
  return B.geom()!
}

export class WarningTriangles {
  /**
   * Must stand before `mesh`, which reads it as the fields are set up.
   */
  private readonly batch = new Attachments(triangleGeometry(), materials().instanced, ROOM)
  readonly mesh = this.batch.mesh

  /** @param shown the road that any camera shows */
  update(world: World, shown: Range): void {
    const { batch } = this
    batch.clear()
    for (const { warning } of world.obst) {
      if (!warning || warning.z < shown.from || warning.z > shown.to || !batch.room) continue
      const { x, fallen, opposite } = warning
      // `frame` is shared and filled again for the next warning, so its values are used up within
      // this round.
      const f = world.frame(warning.z, frame)
      place.makeRotationFromEuler(turn.set(fallen ? -Math.PI / 2 : 0, -f.th - (opposite ? Math.PI : 0), 0))
      place.setPosition(f.x + f.rx * x, f.y + (fallen ? 0.065 : 0.01), f.z + f.rz * x)
      batch.hang(place)
    }
    batch.upload()
    this.mesh.visible = this.mesh.count > 0
  }
}
