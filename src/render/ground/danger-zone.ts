// The ground that a bus or a big truck sweeps in a right turn, hatched red and amber, with the line of its rear wheel.
import {
  BufferAttribute,
  BufferGeometry,
  Mesh,
  MeshBasicMaterial,
  RepeatWrapping,
  type Scene,
  type Texture,
} from 'three'
import { clamp } from '../../core/math'
import type { DangerZone } from '../../sim/turning/swing'
import type { TrackPoint } from '../../sim/turning/turn-sweep'
import { C } from '../../world/constants'
import type { JunctionFrame } from '../../world/junction'
import { type Corner, cornersOf, ifPoint } from '../../world/junction-shape'
import { BOTH_SIDES, canvas, mixc, type Rgb, tex, WHITE } from '../geometry'
import type { SceneObject } from '../scene-object'

/** m above the junction, more on the corner's sidewalk, reached over so many before its kerb, and more for the lines */
const DZ_LIFT = 0.035
const DZ_WALK = 0.15
const DZ_RAMP = 2
const LINE_LIFT = 0.006
/** columns across the zone */
const DZ_ACROSS = 8
/** m, half the width of the rear wheel's line, and of the edge of the strip that leads to the corner */
const DZ_LINE = 0.17
const DZ_EDGE = 0.08
/** m over which the strip fades in, and samples over which the swept part fades out */
const DZ_FADE = 6
/** m before the stop line where the strip begins: a narrow screen shows it before the corner */
const DZ_BACK = 26
const STRIP = { kerb: C.HALF - 0.1, inner: C.LANE - 1.6 }
/** m², twice the area from which a piece counts as swept */
const SWEPT = 0.03
/** m of ground for one tile of the hatching, and its pixels */
const TILE = 1.4
const PIXELS = 64
/** s to come and to go */
const FADE_TIME = 0.4

const AMBER: Rgb = [1, 0.78, 0.26]
const RED: Rgb = [1, 0.3, 0.22]

export class DangerMarks {
  readonly texture = dangerTexture()
  readonly zone = overlay(-2, this.texture)
  readonly line = overlay(-3, null)
  /** of the zone that the meshes hold, and whether that covers any ground */
  private key = ''
  private isReady = false
  private fade = 0
  private t: number | null = null

  constructor(scene: Scene) {
    scene.add(this.zone, this.line)
  }

  /** It fades by the time of the drive, so a pause holds it. */
  update(G: SceneObject): void {
    const { zone, line } = this
    const dt = clamp(G.t - (this.t ?? G.t), 0, 0.1)
    const danger = G.dangerZone?.()
    this.t = G.t
    if (danger && danger.key !== this.key) this.build(danger)
    this.fade = clamp(this.fade + (danger && this.isReady ? dt : -dt) / FADE_TIME, 0, 1)
    zone.visible = line.visible = this.fade > 0 && this.isReady
    const pulse = 0.82 + 0.18 * Math.sin(3.2 * G.t)
    zone.material.opacity = this.fade * pulse
    line.material.opacity = this.fade * (0.9 + 0.1 * pulse)
    if (!danger && !zone.visible) this.key = ''
  }

  private build(danger: DangerZone): void {
    const shape = dangerGeom(danger)
    this.key = danger.key
    this.isReady = shape !== null
    if (!shape) return
    for (const part of ['zone', 'line'] as const) {
      this[part].geometry.dispose()
      this[part].geometry = shape[part]
    }
  }
}

function overlay(offset: number, map: Texture | null): Mesh<BufferGeometry, MeshBasicMaterial> {
  const material = new MeshBasicMaterial({
    map,
    vertexColors: true,
    transparent: true,
    opacity: 0,
    depthWrite: false,
    fog: false,
    polygonOffset: true,
    polygonOffsetFactor: offset,
    polygonOffsetUnits: offset,
    ...BOTH_SIDES,
  })
  // Any shape with such colours will do: without one, another shader would be made ready than the one that draws it.
  const corner: Vertex = { at: [0, 0], alpha: 0, color: WHITE }
  const row = [corner, corner]
  const mesh = new Mesh(ribbons({ x: 0, y: 0, z: 0, th: 0, rx: 1, rz: 0 }, [row, row], 0), material)
  mesh.renderOrder = 1
  mesh.frustumCulled = mesh.visible = false
  return mesh
}

/** Translucent red between stripes of nearly opaque amber. */
function dangerTexture(): Texture {
  const picture = canvas(PIXELS, PIXELS)
  const pen = picture.getContext('2d')!
  const image = pen.createImageData(PIXELS, PIXELS)
  for (let i = 0; i < PIXELS * PIXELS; i++) {
    const s = ((i % PIXELS) + Math.floor(i / PIXELS)) % PIXELS
    const stripe = clamp(Math.min(s - 2, 22 - s) / 2, 0, 1)
    image.data.set([...mixc([236, 62, 50], [255, 202, 64], stripe), 255 * (0.3 + 0.62 * stripe)], 4 * i)
  }
  pen.putImageData(image, 0, 0)
  const texture = tex(picture)
  texture.wrapS = texture.wrapT = RepeatWrapping
  texture.anisotropy = 4
  return texture
}

interface Vertex {
  at: TrackPoint
  alpha: number
  color: Rgb
}

/** Rows of equal length; each is joined to the next. */
type Ribbon = Vertex[][]

/** Null where the body sweeps no ground. */
function dangerGeom({ it, rear, front }: DangerZone): Record<'zone' | 'line', BufferGeometry> | null {
  const swept = rear
    .slice(1)
    .map((next, i) => area(rear[i], front[i], next) + area(front[i], front[i + 1], next) > SWEPT)
  if (!swept.includes(true)) return null
  const first = Math.max(0, swept.indexOf(true) - 2)
  const last = Math.min(rear.length - 1, swept.lastIndexOf(true) + 3)
  const [strip, edge, corner, wheel]: Ribbon[] = [[], [], [], []]

  const length = rear[first][1] + DZ_BACK
  const rows = Math.max(2, Math.ceil(length))
  for (let i = 0; i <= rows; i++) {
    const y = (length * i) / rows - DZ_BACK
    const alpha = Math.min(1, (y + DZ_BACK) / DZ_FADE)
    strip.push(across([STRIP.kerb, y], [STRIP.inner, y], alpha, 0.55))
    edge.push([-DZ_EDGE, DZ_EDGE].map(x => ({ at: [STRIP.inner + x, y], alpha, color: AMBER })))
  }
  for (let i = first; i <= last; i++) {
    const alpha = Math.min(1, (last - i) / DZ_FADE)
    const [x, y] = rear[i]
    const [before, after] = [rear[Math.max(first, i - 1)], rear[Math.min(last, i + 1)]]
    const a = Math.atan2(after[0] - before[0], after[1] - before[1])
    corner.push(across(rear[i], front[i], alpha, 0.7))
    wheel.push([-DZ_LINE, DZ_LINE].map(d => ({ at: [x + d * Math.cos(a), y - d * Math.sin(a)], alpha, color: RED })))
  }
  const kerb = cornersOf(it).find(({ sx, sy }) => sx > 0 && sy < 0)
  return { zone: ribbons(it.IF, strip, 0, corner, kerb), line: ribbons(it.IF, edge, LINE_LIFT, wheel, kerb) }
}

/** Twice that of a triangle. */
const area = ([ax, ay]: TrackPoint, [bx, by]: TrackPoint, [cx, cy]: TrackPoint): number =>
  Math.abs((bx - ax) * (cy - ay) - (by - ay) * (cx - ax))

/** A row of the zone, which loses the share `thins` of its colour on the way. */
function across([ax, ay]: TrackPoint, [bx, by]: TrackPoint, alpha: number, thins: number): Vertex[] {
  return Array.from({ length: DZ_ACROSS + 1 }, (_, k) => {
    const t = k / DZ_ACROSS
    return { at: [ax + (bx - ax) * t, ay + (by - ay) * t], alpha: alpha * (1 - thins * t), color: WHITE }
  })
}

/** m to the corner's sidewalk, 0 on it. */
function toWalk([x, y]: TrackPoint, { xe, ye, cx, cy, r }: Corner): number {
  const isRounded = x < cx && y > cy
  return Math.max(0, isRounded ? Math.hypot(x - cx, y - cy) - r : Math.max(xe - x, y - ye))
}

/** @param flat lies on the road, `round` also climbs the sidewalk of the corner */
function ribbons(IF: JunctionFrame, flat: Ribbon, lift: number, round: Ribbon = [], kerb?: Corner): BufferGeometry {
  const [positions, uv, colors, index]: number[][] = [[], [], [], []]
  for (const rows of [flat, round]) {
    rows.forEach((row, r) => {
      row.forEach(({ at, alpha, color }, k) => {
        const [x, y] = at
        const i = positions.length / 3
        const { x: X, z: Z } = ifPoint(IF, x, y)
        const step = kerb && rows === round ? DZ_WALK * clamp(1 - toWalk(at, kerb) / DZ_RAMP, 0, 1) : 0
        positions.push(X, IF.y + DZ_LIFT + lift + step, Z)
        // In the junction's frame the stripes lie aslant, whichever way the street runs.
        uv.push(x / TILE, y / TILE)
        colors.push(...color, alpha)
        if (r && k) index.push(i, i - 1, i - row.length - 1, i, i - row.length - 1, i - row.length)
      })
    })
  }
  const geometry = new BufferGeometry().setIndex(index)
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(positions), 3))
  geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2))
  geometry.setAttribute('color', new BufferAttribute(new Float32Array(colors), 4))
  geometry.computeBoundingSphere()
  return geometry
}
