// Rings where raindrops hit the road just ahead of the car.
import { BufferAttribute, BufferGeometry, DynamicDrawUsage, Mesh, MeshBasicMaterial } from 'three'
import { emptyFrame } from '../../world/frames'
import type { World } from '../../world/world'
import { BOTH_SIDES, updateAttribute } from '../geometry'
import { radialMask } from '../look/textures'

const RIPPLES = 32
/** Steps of golden ratios: a spot for each ring that no two share, without drawing chance. */
const ROUND = 0.61803398875
const ALONG = 0.754877666
const ACROSS = 0.569840296
/** m ahead of the car where they begin, how far they spread, and where they stay behind */
const NEAREST = 3
const SPREAD = { along: 32, across: 3.4 }
const LEFT = { along: 40, across: 6 }

interface Ripple {
  /** of its round, 0 to 1; -1 has no place yet */
  phase: number
  /** road position, and m to its right */
  z: number
  u: number
  /** world position, and the road's slope there */
  X: number
  Y: number
  Z: number
  dx: number
  dz: number
  /** under a tunnel's roof, or where there is no road yet */
  dry: boolean
}

/** Corners of a ring's square, as two triangles. */
const CORNERS = [0, 0, 1, 0, 1, 1, 0, 0, 1, 1, 0, 1]
const VERTICES = CORNERS.length / 2

const fraction = (v: number): number => v - Math.floor(v)

export class RainRipples {
  readonly mesh: Mesh<BufferGeometry, MeshBasicMaterial>
  /** drawn in the last picture */
  count = 0
  private readonly ripples = Array.from(
    { length: RIPPLES },
    (): Ripple => ({ phase: -1, z: 0, u: 0, X: 0, Y: 0, Z: 0, dx: 0, dz: 0, dry: true }),
  )
  private readonly position = new BufferAttribute(new Float32Array(RIPPLES * VERTICES * 3), 3)
  private readonly color = new BufferAttribute(new Float32Array(RIPPLES * VERTICES * 3), 3)
  private readonly frame = emptyFrame()

  constructor() {
    const corners = Array.from({ length: RIPPLES }, () => CORNERS).flat()
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', this.position.setUsage(DynamicDrawUsage))
    geometry.setAttribute('color', this.color.setUsage(DynamicDrawUsage))
    geometry.setAttribute('uv', new BufferAttribute(new Float32Array(corners), 2))
    const ring = radialMask(32, [
      [0, 0],
      [0.57, 0],
      [0.72, 0.62],
      [0.84, 0.12],
      [1, 0],
    ])
    const look = { map: ring, color: '#d6e7f1', vertexColors: true, ...BOTH_SIDES }
    this.mesh = new Mesh(
      geometry,
      new MeshBasicMaterial({ ...look, transparent: true, opacity: 0.3, depthWrite: false }),
    )
    this.mesh.name = 'rain-ground-ripples'
    this.mesh.frustumCulled = false
    this.hide()
  }

  hide(): void {
    this.count = 0
    this.mesh.visible = false
  }

  /** Every ring looks for a new place. */
  scatter(): void {
    for (const ripple of this.ripples) ripple.phase = -1
  }

  /** @param wet strength of the rain, and of the storm in it, 0 to 1 */
  update(world: World, car: { z: number; x: number }, t: number, wet: number, storm: number): void {
    this.count = 0
    for (let k = 0; k < Math.round(RIPPLES * wet); k++) {
      const ripple = this.ripples[k]
      const phase = fraction(t * (1.6 + 0.09 * (k % 5)) + k * ROUND)
      const isLeft = Math.abs(ripple.z - car.z) > LEFT.along || Math.abs(ripple.u - car.x) > LEFT.across
      if (phase < ripple.phase || ripple.phase < 0 || isLeft) this.place(ripple, k, world, car)
      ripple.phase = phase
      if (!ripple.dry) this.write(ripple)
    }
    this.mesh.material.opacity = (0.22 + 0.1 * storm) * wet
    this.mesh.visible = this.count > 0
    const vertices = this.count * VERTICES
    this.mesh.geometry.setDrawRange(0, vertices)
    updateAttribute(this.position, vertices)
    updateAttribute(this.color, vertices)
  }

  private place(ripple: Ripple, k: number, world: World, car: { z: number; x: number }): void {
    const z = car.z + NEAREST + SPREAD.along * fraction(k * ALONG)
    const u = car.x + SPREAD.across * (fraction(k * ACROSS) - 0.5)
    ripple.z = z
    ripple.u = u
    // No road is laid for the sake of a raindrop.
    ripple.dry = !world.segAt(z) || !world.segAt(z + 0.5) || world.tunnelCover(z, u) > 0.01
    if (ripple.dry) return
    const ahead = world.frame(z + 0.5, this.frame).y
    const f = world.frame(z, this.frame)
    const slope = 2 * (ahead - f.y)
    ripple.X = f.x + f.rx * u
    ripple.Y = f.y + 0.036
    ripple.Z = f.z + f.rz * u
    ripple.dx = Math.sin(f.th) * slope
    ripple.dz = -Math.cos(f.th) * slope
  }

  private write({ phase, X, Y, Z, dx, dz }: Ripple): void {
    const half = 0.055 + 0.24 * phase
    const fade = 0.8 * (1 - phase)
    const first = this.count * VERTICES
    for (let i = 0; i < VERTICES; i++) {
      const x = (2 * CORNERS[2 * i] - 1) * half
      const z = (2 * CORNERS[2 * i + 1] - 1) * half
      this.position.setXYZ(first + i, X + x, Y + x * dx + z * dz, Z + z)
      this.color.setXYZ(first + i, 0.72 * fade, 0.85 * fade, fade)
    }
    this.count++
  }
}
