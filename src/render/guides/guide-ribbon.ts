// The blue ribbon of chevrons on the ground: through a junction, onto a ramp, or into the bay of a station.
import {
  BufferAttribute,
  BufferGeometry,
  type CanvasTexture,
  Mesh,
  MeshBasicMaterial,
  RepeatWrapping,
  type Scene,
} from 'three'
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Direction, Intersection } from '../../world/junction'
import { exitOf, ifPoint } from '../../world/junction-shape'
import type { World } from '../../world/world'
import { canvas, tex } from '../geometry'

/** Metres. */
const HALF_WIDTH = 0.65
const CHEVRON = 4
const ABOVE = 0.06
/** before the stop line, and behind the turn */
const LEAD = 18
/** of a turn, and of one across a two-way street */
const RADIUS = 10
const WIDE_RADIUS = 14

export interface GuidePoint {
  x: number
  y: number
  z: number
}

const frame = emptyFrame()

export function roadGuidePoint(world: World, z: number, u: number): GuidePoint {
  const f = world.frame(z, frame)
  return { x: f.x + f.rx * u, y: f.y + ABOVE, z: f.z + f.rz * u }
}

/** The way through a junction, metres in its frame. It leaves in the lane of the same number as it came in. */
export function junctionGuide(it: Pick<Intersection, 'owX'>, dir: Direction, lane: number): [x: number, y: number][] {
  const exit = exitOf(it, dir)
  const path: [number, number][] = []
  if (dir === 'S') {
    for (let y = -LEAD; y <= exit.y; y++) path.push([lane, y])
    return path
  }
  const s = dir === 'R' ? 1 : -1
  const end = exit.y - s * clamp(lane, -C.LANE, C.LANE)
  const r = dir === 'L' && it.owX ? WIDE_RADIUS : RADIUS
  const start = end - r
  for (let y = Math.min(-LEAD, start - LEAD); y < start; y++) path.push([lane, y])
  const steps = Math.ceil(r * Math.PI)
  for (let i = 0; i <= steps; i++) {
    const a = ((i / steps) * Math.PI) / 2
    path.push([lane + s * r * (1 - Math.cos(a)), start + r * Math.sin(a)])
  }
  const straight = Math.max(LEAD, s * (exit.x - lane) - r + LEAD)
  for (let j = 1; j <= straight; j++) path.push([lane + s * (r + j), end])
  return path
}

/** A flat ribbon along the points; its texture repeats along the way. */
export function ribbonGeometry(points: readonly GuidePoint[]): BufferGeometry {
  const geometry = new BufferGeometry()
  if (points.length < 2) return geometry
  const position = new Float32Array(points.length * 6)
  const uv = new Float32Array(points.length * 4)
  const index: number[] = []
  let way = 0
  points.forEach((p, i) => {
    const before = points[i - 1] ?? p
    const after = points[i + 1] ?? p
    const dx = after.x - before.x
    const dz = after.z - before.z
    const side = HALF_WIDTH / (Math.hypot(dx, dz) || 1)
    way += Math.hypot(p.x - before.x, p.y - before.y, p.z - before.z)
    position.set([p.x + dz * side, p.y, p.z - dx * side, p.x - dz * side, p.y, p.z + dx * side], 6 * i)
    uv.set([0, way / CHEVRON, 1, way / CHEVRON], 4 * i)
    const k = 2 * i
    if (i) index.push(k - 2, k - 1, k, k - 1, k + 1, k)
  })
  geometry.setAttribute('position', new BufferAttribute(position, 3))
  geometry.setAttribute('uv', new BufferAttribute(uv, 2))
  geometry.setIndex(index)
  geometry.computeBoundingSphere()
  return geometry
}

function chevronTexture(): CanvasTexture {
  const picture = canvas(64, 64)
  const g = picture.getContext('2d')!
  g.strokeStyle = '#fff'
  g.lineWidth = 15
  g.lineCap = 'round'
  g.lineJoin = 'round'
  g.beginPath()
  g.moveTo(12, 46)
  g.lineTo(32, 22)
  g.lineTo(52, 46)
  g.stroke()
  const texture = tex(picture)
  texture.wrapT = RepeatWrapping
  return texture
}

export class GuideRibbon {
  readonly mesh: Mesh<BufferGeometry, MeshBasicMaterial>
  private key = ''

  constructor(scene: Scene) {
    const look = { map: chevronTexture(), color: '#4f9bff', opacity: 0.9 }
    // Its shader depends on what the geometry has, so the first one is no empty one.
    const somewhere = [0, 1].map(z => ({ x: 0, y: 0, z }))
    this.mesh = new Mesh(
      ribbonGeometry(somewhere),
      new MeshBasicMaterial({ ...look, transparent: true, depthWrite: false, fog: false }),
    )
    this.mesh.renderOrder = 1
    this.mesh.frustumCulled = false
    this.mesh.visible = false
    scene.add(this.mesh)
  }

  /** Lays the ribbon anew when `key` says that it leads another way. */
  lay(key: string, points: () => readonly GuidePoint[]): void {
    if (key !== this.key) {
      this.key = key
      this.mesh.geometry.dispose()
      this.mesh.geometry = ribbonGeometry(points())
    }
    this.mesh.visible = true
  }

  /** Ids and positions may come back elsewhere on another road, so the place in the world belongs to the key. */
  through(world: World, it: Intersection, dir: Direction, lane: number): void {
    const { IF, id, zStop, owX } = it
    this.lay([world.seed, id, IF.x, IF.y, IF.z, IF.th, zStop, owX, dir, lane].join(':'), () =>
      junctionGuide(it, dir, lane).map(([x, y]) => ({ ...ifPoint(IF, x, y), y: IF.y + ABOVE })),
    )
  }

  hide(): void {
    this.mesh.visible = false
  }
}
