// A coloured field with a clear edge on the road: where to stop.
import {
  BufferGeometry,
  Mesh,
  type MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  type Scene,
  SRGBColorSpace,
} from 'three'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { RoadRect } from '../../world/stations/station'
import type { World } from '../../world/world'
import { Buf, UP, type Vec3, WHITE } from '../geometry'
import { materials } from '../look/materials'

/** Road positions and a CSS colour. Without lateral bounds it covers the right lane. */
export type ZoneOnRoad = Pick<RoadRect, 'z0' | 'z1'> & Partial<RoadRect> & { col: string }

/** m */
const ABOVE = 0.03
const EDGE = 0.08
const RADIUS = 0.2
/** pieces of a rounded corner, and the longest piece of a side, m */
const ARC = 4
const PIECE = 2

export type Place = readonly [z: number, u: number]

export class LaneZone {
  private readonly fill: Mesh<BufferGeometry, MeshBasicMaterial>
  private readonly edge: Mesh<BufferGeometry, MeshBasicMaterial>
  /** of the field that the meshes hold */
  private key = ''

  constructor(scene: Scene) {
    const mesh = () => {
      // Any shape will do: without one, another shader would be made ready than the one that draws the field.
      const made = new Mesh<BufferGeometry, MeshBasicMaterial>(new PlaneGeometry(), materials().zone.clone())
      made.renderOrder = 1
      return made
    }
    this.fill = mesh()
    this.edge = mesh()
    this.fill.add(this.edge)
    this.fill.visible = false
    scene.add(this.fill)
  }

  get object(): Object3D {
    return this.fill
  }

  hide(): void {
    this.fill.visible = false
  }

  show(world: World, zone: ZoneOnRoad): void {
    this.fill.visible = true
    const { z0, z1, u0, u1, col } = zone
    const key = [z0, z1, u0, u1, col, world.version, whereabouts(world, z0), whereabouts(world, z1)].join(':')
    if (key === this.key) return
    this.key = key
    this.fill.geometry.dispose()
    this.edge.geometry.dispose()
    const shape = zoneShape(zone)
    this.fill.geometry = onRoad(world, shape.fill)
    this.edge.geometry = onRoad(world, shape.edge)
    paint(this.fill.material, this.edge.material, col)
  }
}

const road = emptyFrame()

/** In centimetres of the world: another road may have the same positions elsewhere. */
function whereabouts(world: World, z: number): string {
  const f = world.frame(z, road)
  return `${Math.round(100 * f.x)},${Math.round(100 * f.z)}`
}

export function onRoad(world: World, quads: readonly (readonly Place[])[], above = ABOVE): BufferGeometry {
  const B = new Buf()
  const at = ([z, u]: Place): Vec3 => {
    const f = world.frame(z, road)
    return [f.x + f.rx * u, f.y + above, f.z + f.rz * u]
  }
  for (const [a, b, c, d] of quads) B.quad(at(a), at(b), at(c), at(d), UP, WHITE)
  return B.geom() ?? new BufferGeometry()
}

/** Quads on the road: a field with rounded corners, and the band around it. */
export function zoneShape({ z0, z1, u0 = C.LANE / 2 + 0.15, u1 = C.HALF - 0.1 }: Omit<ZoneOnRoad, 'col'>) {
  const r = Math.min(RADIUS, (u1 - u0) / 4, (z1 - z0) / 6)
  const n = Math.max(1, Math.ceil((z1 - z0 - 2 * r) / PIECE))
  const e = Math.min(EDGE, r / 2)
  const outer = zoneRing(z0, z1, u0, u1, r, n)
  const inner = zoneRing(z0 + e, z1 - e, u0 + e, u1 - e, r - e, n)
  const edge = outer.map((place, k): Place[] => {
    const next = (k + 1) % outer.length
    return [place, outer[next], inner[next], inner[k]]
  })
  // The ring runs up one side and down the other: points of equal z lie opposite each other.
  const fill: Place[][] = []
  const half = inner.length / 2
  for (let k = 0; k < half - 1; k++) {
    fill.push([inner[k], inner[k + 1], inner[inner.length - 2 - k], inner[inner.length - 1 - k]])
  }
  return { fill, edge }
}

/** Around a rectangle with rounded corners: from the middle of the near end over the side `u0` back there. */
function zoneRing(z0: number, z1: number, u0: number, u1: number, r: number, n: number): Place[] {
  const side: Place[] = []
  for (let k = 0; k <= ARC; k++) {
    const a = ((k / ARC) * Math.PI) / 2
    side.push([z0 + r - r * Math.cos(a), r - r * Math.sin(a)])
  }
  for (let k = 1; k < n; k++) side.push([z0 + r + ((z1 - z0 - 2 * r) * k) / n, 0])
  for (let k = ARC; k >= 0; k--) {
    const a = ((k / ARC) * Math.PI) / 2
    side.push([z1 - r + r * Math.cos(a), r - r * Math.sin(a)])
  }
  const left = side.map(([z, inset]): Place => [z, u0 + inset])
  const right = side.map(([z, inset]): Place => [z, u1 - inset])
  return [...left, ...right.reverse()]
}

const CSS_COLOR = /^rgba?\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*(?:,\s*([\d.]+)\s*)?\)$/

/** Any other text leaves the colours as they are. */
function paint(fill: MeshBasicMaterial, edge: MeshBasicMaterial, col: string): void {
  const found = CSS_COLOR.exec(col)
  if (!found) return
  const [r, g, b] = found.slice(1, 4).map(value => Number(value) / 255)
  const alpha = Number(found[4] ?? 0.45)
  fill.color.setRGB(r, g, b, SRGBColorSpace)
  edge.color.copy(fill.color)
  fill.opacity = 0.75 * alpha
  edge.opacity = Math.min(0.8, alpha + 0.22)
}
