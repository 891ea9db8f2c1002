// What falls around the camera: drops as streaks, and flakes.
import {
  BufferAttribute,
  BufferGeometry,
  DynamicDrawUsage,
  Mesh,
  MeshBasicMaterial,
  Points,
  PointsMaterial,
  type Vector3,
} from 'three'
import type { Random } from '../../core/random'
import { BOTH_SIDES, updateAttribute } from '../geometry'
import { addPatch } from '../look/shaders/patches'
import { radialMask } from '../look/textures'

export const STREAKS = 320
export const FLAKES = 220
/** m around the camera in which they fall, and above the road where they begin; nothing falls nearer than the last */
export const RADIUS = 42
const TOP = 18
const CLEAR = 3
/** m/s that the wind carries a drop */
const WIND = { x: -1.7, z: 0.35 }
/** of a streak */
const VERTICES = 6

/** A class, and so laid out by itself: see `FilledFrame` in `world/frames.ts`. */
class Particle {
  x = 0
  y = 0
  z = 0
  constructor(
    /** m/s */
    readonly speed: number,
    /** rad */
    readonly phase: number,
    /** m, of a streak */
    readonly width = 0,
  ) {}
}

/** The room around the camera. */
export class Air {
  /** the camera, on the road's height */
  x = 0
  y = 0
  z = 0
  /** where the car faces, rad */
  th = 0
  /** s since the last picture. Here, for each particle would make garbage of a fraction that it is handed. */
  dt = 0
  /** 0 to 1 */
  storm = 0

  constructor(private readonly r: Random) {}

  /** Half of them fall ahead and behind, where windscreen and mirrors look, the others all around. */
  place(particle: Particle, k: number, anywhere: boolean): void {
    const { r } = this
    const angle = this.th + (k % 4 < 2 ? (k % 2) * Math.PI + (r() - 0.5) * 1.15 : 2 * Math.PI * r())
    const distance = 4 + r() ** 0.8 * (RADIUS - 4)
    particle.x = this.x + distance * Math.sin(angle)
    particle.z = this.z - distance * Math.cos(angle)
    particle.y = this.y + 0.2 + (anywhere ? r() * TOP : TOP)
  }

  /** Lets a particle sink, and begin anew at the ground, outside, and before the driver's face. */
  sink(particle: Particle, k: number): void {
    particle.y -= particle.speed * this.dt
    const height = particle.y - this.y
    const away = Math.sqrt((particle.x - this.x) ** 2 + (particle.z - this.z) ** 2)
    if (height < 0.12 || height > TOP + 2 || away > RADIUS) this.place(particle, k, false)
    else if (away < CLEAR) this.place(particle, k, true)
  }
}

const dynamic = (items: number) => new BufferAttribute(new Float32Array(items * 3), 3).setUsage(DynamicDrawUsage)

function show(geometry: BufferGeometry, position: BufferAttribute, vertices: number): void {
  geometry.setDrawRange(0, vertices)
  updateAttribute(position, vertices)
}

export class Rain {
  readonly mesh: Mesh<BufferGeometry, MeshBasicMaterial>
  private readonly drops: Particle[]
  private readonly position = dynamic(STREAKS * VERTICES)

  constructor(r: Random) {
    this.drops = Array.from({ length: STREAKS }, () => {
      const [speed, width, phase] = [17 + 11 * r(), 0.014 + 0.018 * r(), 2 * Math.PI * r()]
      return new Particle(speed, phase, width)
    })
    const color = new Float32Array(STREAKS * VERTICES * 3)
    for (let v = 0; v < STREAKS * VERTICES; v++) {
      const light = 0.48 + (0.26 * (Math.floor(v / VERTICES) % 7)) / 6
      color.set([0.82 * light, 0.91 * light, light], 3 * v)
    }
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', this.position)
    geometry.setAttribute('color', new BufferAttribute(color, 3))
    const look = { vertexColors: true, transparent: true, opacity: 0.5, depthWrite: false, ...BOTH_SIDES }
    this.mesh = new Mesh(geometry, new MeshBasicMaterial(look))
    this.mesh.name = 'outside-rain'
    this.mesh.frustumCulled = false
  }

  scatter(air: Air): void {
    this.drops.forEach((drop, k) => {
      air.place(drop, k, true)
    })
  }

  /** @param right the camera's: streaks turn their breadth to it */
  move(air: Air, count: number, right: Vector3): void {
    for (let k = 0; k < count; k++) {
      const drop = this.drops[k]
      drop.x += WIND.x * air.dt
      drop.z += WIND.z * air.dt
      air.sink(drop, k)
      this.write(k * VERTICES, drop, right, air)
    }
    show(this.mesh.geometry, this.position, count * VERTICES)
  }

  /** A quad from the drop to where it was a moment ago. */
  private write(at: number, { x, y, z, speed, width, phase }: Particle, right: Vector3, { storm }: Air): void {
    const ago = (0.024 + 0.012 * Math.sin(phase)) * (1 + 0.3 * storm)
    const half = width / 2
    const { array } = this.position
    for (let corner = 0; corner < VERTICES; corner++) {
      // Drop left, drop right, tail right; drop left, tail right, tail left.
      const side = corner === 0 || corner === 3 || corner === 5 ? -half : half
      const back = corner === 2 || corner > 3 ? ago : 0
      const i = 3 * (at + corner)
      array[i] = x - WIND.x * back + right.x * side
      array[i + 1] = y + speed * back + right.y * side
      array[i + 2] = z - WIND.z * back + right.z * side
    }
  }
}

export class Snow {
  readonly mesh: Points<BufferGeometry, PointsMaterial>
  private readonly flakes: Particle[]
  private readonly position = dynamic(FLAKES)

  constructor(r: Random) {
    const size = new Float32Array(FLAKES)
    const color = new Float32Array(FLAKES * 3)
    this.flakes = Array.from({ length: FLAKES }, (_, k) => {
      const [speed, phase] = [0.7 + 1.1 * r(), 2 * Math.PI * r()]
      size[k] = 0.65 + 0.8 * r()
      const light = 0.72 + 0.06 * (k % 5)
      color.set([0.94 * light, 0.97 * light, light], 3 * k)
      return new Particle(speed, phase)
    })
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', this.position)
    geometry.setAttribute('color', new BufferAttribute(color, 3))
    geometry.setAttribute('weatherSize', new BufferAttribute(size, 1))
    this.mesh = new Points(geometry, snowMaterial())
    this.mesh.name = 'outside-snow'
    this.mesh.frustumCulled = false
  }

  scatter(air: Air): void {
    this.flakes.forEach((flake, k) => {
      air.place(flake, k, true)
    })
  }

  /** @param t s, for the wind that sways them */
  move(air: Air, count: number, t: number): void {
    const { dt } = air
    for (let k = 0; k < count; k++) {
      const flake = this.flakes[k]
      flake.x += 0.45 * Math.sin(0.6 * t + flake.phase) * dt
      flake.z += 0.28 * Math.cos(0.45 * t + flake.phase) * dt
      air.sink(flake, k)
      this.position.setXYZ(k, flake.x, flake.y, flake.z)
    }
    show(this.mesh.geometry, this.position, count)
  }
}

function snowMaterial(): PointsMaterial {
  const dot = radialMask(64, [
    [0, 1],
    [0.32, 0.94],
    [0.68, 0.46],
    [1, 0],
  ])
  const look = { map: dot, size: 0.095, vertexColors: true, transparent: true, opacity: 0.8, depthWrite: false }
  return addPatch(new PointsMaterial({ ...look, alphaTest: 0.025 }), {
    key: 'vq-outside-snow-v1',
    vertexHead: 'attribute float weatherSize;',
    edit(shader) {
      shader.vertexShader = shader.vertexShader.replace('gl_PointSize = size;', 'gl_PointSize = size * weatherSize;')
    },
  })
}
