// Where a bus has to stop: the range in which its doors open, the best one inside it, and a sign that says how it stands.
import { type BufferGeometry, Mesh, type MeshBasicMaterial, PlaneGeometry, type Scene } from 'three'
import type { RoadRect } from '../../world/stations/station'
import type { World } from '../../world/world'
import { materials } from '../look/materials'
import type { DockView, SceneObject } from '../scene-object'
import { onRoad, type Place } from './lane-zone'

type Quad = Place[]
type Part = Mesh<BufferGeometry, MeshBasicMaterial>

/** From the bottom up: m above the road, opacity, and the colour while the bus is not there yet and once it is. */
const LAYERS = [
  { above: 0.034, opacity: 0.2, waiting: '#d8bd7f', reached: '#89cba1' },
  { above: 0.039, opacity: 0.48, waiting: '#936b22', reached: '#38754b' },
  { above: 0.045, opacity: 0.72, waiting: '#d8bd7f', reached: '#89cba1' },
]
/** m: the width of the edge and of the check mark, and how far beyond the best range the sign lies */
const EDGE = 0.1
const STROKE = 0.15
const SIGN_AHEAD = 2
/** m from the middle of the sign: the check mark's points, and the dots with their half sizes */
const CHECK: Place[] = [
  [0, -0.45],
  [-0.35, -0.1],
  [0.35, 0.5],
]
const DOTS = { at: [-0.35, 0, 0.35], along: 0.24, across: 0.12, corners: 12 }

export class BusDock {
  private parts: Part[] | null = null
  /** of the dock that the meshes hold */
  private key = ''
  private world: World | null = null

  constructor(private readonly scene: Scene) {}

  /** Only a bus needs them. */
  make(): Part[] {
    this.parts ??= LAYERS.map(({ opacity }, i) => {
      const part: Part = new Mesh(new PlaneGeometry(), materials().zone.clone())
      part.material.opacity = opacity
      part.renderOrder = i + 1
      part.frustumCulled = part.visible = false
      this.scene.add(part)
      return part
    })
    return this.parts
  }

  /** True for a drive that has docks: it shows no other zone to stop in. */
  update(G: SceneObject): boolean {
    const dock = G.body ? G.dockingView?.() : null
    const isShown = Boolean(dock?.visible && dock.zone)
    if (isShown) this.show(G.world, dock!)
    for (const part of this.parts ?? []) part.visible = isShown
    return Boolean(dock)
  }

  private show(world: World, { runId, zone, outer, ready, excellent }: DockView): void {
    const bounds = [zone!, outer!].map(({ u0, u1, z0, z1 }) => [u0, u1, z0, z1])
    const key = [runId, bounds, ready, excellent, world.version].join(':')
    if (key === this.key && world === this.world) return
    this.key = key
    this.world = world
    const shapes = dockShape(zone!, outer!, excellent)
    this.make().forEach((part, i) => {
      const { above, waiting, reached } = LAYERS[i]
      part.geometry.dispose()
      part.geometry = onRoad(world, shapes[i], above)
      part.material.color.set((i ? excellent : ready) ? reached : waiting)
    })
  }
}

function dockShape(zone: RoadRect, outer: RoadRect, excellent: boolean): [fill: Quad[], core: Quad[], edge: Quad[]] {
  const { z0, z1, u0, u1 } = zone
  const sides = [
    { ...zone, u1: u0 + EDGE },
    { ...zone, u0: u1 - EDGE },
    { z0, z1: z0 + EDGE, u0: u0 + EDGE, u1: u1 - EDGE },
    { z0: z1 - EDGE, z1, u0: u0 + EDGE, u1: u1 - EDGE },
  ]
  const sign = (excellent ? checkMark() : DOTS.at.flatMap(dot)).map(quad =>
    quad.map(([z, u]): Place => [z1 + SIGN_AHEAD + z, (u0 + u1) / 2 + u]),
  )
  return [strip(outer), strip(zone), [...sides.flatMap(strip), ...sign]]
}

/** In pieces of a metre, which follow the road. */
function strip({ z0, z1, u0, u1 }: RoadRect): Quad[] {
  return Array.from({ length: Math.ceil(z1 - z0) }, (_, i) => {
    const [from, to] = [z0 + i, Math.min(z1, z0 + i + 1)]
    return [
      [from, u0],
      [from, u1],
      [to, u1],
      [to, u0],
    ]
  })
}

function checkMark(): Quad[] {
  return CHECK.slice(1).map(([z1, u1], i) => {
    const [z0, u0] = CHECK[i]
    const scale = STROKE / 2 / Math.hypot(z1 - z0, u1 - u0)
    const [dz, du] = [(u1 - u0) * scale, (z0 - z1) * scale]
    return [
      [z0 - dz, u0 - du],
      [z0 + dz, u0 + du],
      [z1 + dz, u1 + du],
      [z1 - dz, u1 - du],
    ]
  })
}

/** A fan, two of its triangles to a quad. */
function dot(u: number): Quad[] {
  const rim = (k: number): Place => {
    const a = (2 * Math.PI * k) / DOTS.corners
    return [DOTS.along * Math.cos(a), u + DOTS.across * Math.sin(a)]
  }
  return Array.from({ length: DOTS.corners / 2 }, (_, i) => [[0, u], rim(2 * i), rim(2 * i + 1), rim(2 * i + 2)])
}
