// The arrow that floats above the next turn, its small plate, and the ribbon on the ground below.
import {
  Box3,
  type CanvasTexture,
  type InstancedMesh,
  Matrix4,
  type PerspectiveCamera,
  type Scene,
  Sprite,
  SpriteMaterial,
  Vector3,
} from 'three'
import { clamp } from '../../core/math'
import type { Rect } from '../../ui/cockpit/layout-record'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { ifPoint } from '../../world/junction-shape'
import type { World } from '../../world/world'
import { turnTex } from '../look/textures'
import type { NextTurn, SceneObject } from '../scene-object'
import { type GuidePoint, GuideRibbon, roadGuidePoint } from './guide-ribbon'
import { type StationEntrance, stationEntrance, stationWay } from './station-guide'

/** What the sign needs to know of the picture; page pixels. */
export interface Picture {
  cam: PerspectiveCamera
  W: number
  H: number
  /** the horizon's row */
  hz: number
  /** m that a page pixel covers at 1 m from the camera */
  pixel: number
  /** s since the last step of the drive: what drives is that much further on */
  sinceStep: number
  /** what nothing may hide */
  mirrors: readonly Rect[]
  traffic: Iterable<VehicleBatch>
}

/** All vehicles of one type that are drawn in a picture. */
export interface VehicleBatch {
  body: InstancedMesh
  fixed: InstancedMesh
}

const OPACITY = 0.42
/** page pixels: height at a junction, at a ramp and at a station */
const PX = { junction: 52, ramp: 33.8, station: 41.6 }
/** m before the stop line: in full until here, gone from there on */
const FADE = { from: 55, to: 30 }
/** width to height */
const ASPECT = 0.8
/** m of road around a fork along which the ribbon lies */
const RAMP = { before: 18, behind: 76, sign: 24 }

const TEXTS: Record<string, string> = { on: '高速', off: '出口', fuel: '加油', charge: '充电' }

/** page pixels */
const LABEL = { width: 34, height: 15, drop: 5 * 0.65 }

const fade = (m: number): number => clamp((m - FADE.to) / (FADE.from - FADE.to), 0, 1)
const bob = (t: number): number => 0.5 * Math.sin(3 * t)

export class TurnSign {
  readonly sprite: Sprite
  readonly ribbon: GuideRibbon
  private readonly textures = new Map<string, CanvasTexture>()
  private text = ''
  private anchor: GuidePoint | null = null
  private readonly frame = emptyFrame()
  private readonly at = new Vector3()

  /** @param label the plate's element on the page; without one the sign carries its text itself */
  constructor(
    scene: Scene,
    private readonly label: HTMLElement | null,
  ) {
    const look = { map: this.texture('R'), transparent: true, depthTest: false, fog: false, opacity: OPACITY }
    this.sprite = new Sprite(new SpriteMaterial(look))
    this.sprite.center.set(0.5, 0)
    this.sprite.renderOrder = 11
    this.sprite.visible = false
    scene.add(this.sprite)
    this.ribbon = new GuideRibbon(scene)
    if (label) {
      const { width, height } = LABEL
      label.style.cssText += `width:${width}px;height:${height}px;font-size:10px;line-height:13px;border-radius:4px`
    }
  }

  /** "L", "R", the kind of a ramp, or what a station sells. */
  texture(kind: string): CanvasTexture {
    let texture = this.textures.get(kind)
    if (!texture) {
      texture = turnTex(kind === 'L' ? -1 : 1, TEXTS[kind], !!this.label)
      this.textures.set(kind, texture)
    }
    return texture
  }

  update(G: SceneObject, picture: Picture): void {
    const next = G.nextTurn?.(true) ?? null
    const station = stationEntrance(G)
    this.sprite.visible = false
    if (station && !(next && next.it.zStop < station.start)) this.atStation(G, station, picture)
    else if (next?.ramp) this.atRamp(G, next, picture)
    else if (next) this.atJunction(G, next, picture)
    else this.ribbon.hide()
    this.label?.classList.toggle('hidden', !this.placeLabel(this.label, picture))
  }

  private show(kind: string, opacity: number): void {
    const { material } = this.sprite
    material.map = this.texture(kind)
    material.opacity = OPACITY * opacity
    this.text = TEXTS[kind] ?? ''
    this.sprite.visible = opacity > 0
  }

  private atJunction(G: SceneObject, next: NextTurn, { cam, pixel }: Picture): void {
    const { world, p, t } = G
    const { it, dir, bus } = next
    const { position, scale } = this.sprite
    this.show(dir, bus ? 1 : fade(it.zStop - p.z))
    if (bus) {
      const f = world.frame(Math.min(next.end!, next.start! + 45), this.frame)
      position.set(f.x + f.rx * C.LANE, f.y + 5.5, f.z + f.rz * C.LANE)
    } else {
      const { x, z } = ifPoint(it.IF, dir === 'L' ? -7 : 7, 13)
      position.set(x, it.IF.y + 5 + bob(t), z)
    }
    const d = Math.hypot(position.x - cam.position.x, position.z - cam.position.z)
    const height = Math.max(bus ? 4 : 5, PX.junction * d * pixel)
    scale.set(ASPECT * height, height, 1)
    // A bend of a bus route without a junction needs no way through it.
    if (it.IF) this.ribbon.through(world, it, dir, G.turnGuideLane?.(it, dir) ?? clamp(p.x, -C.LANE, C.LANE))
  }

  private atStation(G: SceneObject, entrance: StationEntrance, picture: Picture): void {
    const { station, start, end, u, supply } = entrance
    const { world } = G
    this.ribbon.lay(`station:${station.id}:${start}:${end}:${u}:${roadKey(world)}`, () => stationWay(world, entrance))
    const anchor = roadGuidePoint(world, (start + end) / 2, (C.LANE + u) / 2)
    this.show(supply, 1)
    this.intoSky(anchor, G.t, PX.station, picture)
  }

  private atRamp(G: SceneObject, { it, ramp }: NextTurn, picture: Picture): void {
    const { world } = G
    this.ribbon.lay(`ramp:${ramp}:${it.zStop}:${it.IF.x}:${it.IF.z}:${roadKey(world)}`, () => {
      this.anchor = null
      const gore = world.gores.find(g => g.kind === ramp && g.z === it.zStop)
      if (!gore) return []
      const [branch] = world.goreScene(gore).ws
      const way: GuidePoint[] = []
      for (let d = -RAMP.before; d <= RAMP.behind; d += 2) {
        way.push(roadGuidePoint(d < 0 ? world : branch, gore.z + d, C.LANE))
      }
      this.anchor = roadGuidePoint(branch, gore.z + RAMP.sign, C.LANE + 4)
      return way
    })
    if (!this.anchor) {
      this.ribbon.hide()
      return
    }
    this.show(ramp!, fade(it.zStop - G.p.z))
    this.intoSky(this.anchor, G.t, PX.ramp, picture)
  }

  /** Keeps the sign's direction, but lifts it into the band of sky above the road. */
  private intoSky({ x, y, z }: GuidePoint, t: number, px: number, picture: Picture): void {
    const { cam, H, hz } = picture
    const { sprite, at } = this
    cam.updateMatrixWorld()
    at.set(x, y + 9 + bob(t), z).applyMatrix4(cam.matrixWorldInverse)
    const up = cam.projectionMatrix.elements[5]
    const shift = cam.projectionMatrix.elements[9]
    const depth = -at.z
    if (depth <= 0) {
      sprite.visible = false
      return
    }
    const row = clamp(((1 - (up * at.y) / depth + shift) * H) / 2, 0.3 * H, Math.min(0.36 * H - 12, hz - 28))
    at.y = ((1 - (2 * row) / H + shift) * depth) / up
    sprite.position.copy(at).applyMatrix4(cam.matrixWorld)
    const height = (px * 2 * depth) / (up * H)
    sprite.scale.set(ASPECT * height, height, 1)
    if (sprite.visible && this.isBlocked(px, depth, picture)) sprite.visible = false
  }

  /** Whether the sign would cover a mirror, or a vehicle that is nearer. */
  private isBlocked(px: number, depth: number, picture: Picture): boolean {
    const { cam, W, H, mirrors, traffic } = picture
    const { x, y } = this.at.copy(this.sprite.position).project(cam)
    const [left, bottom] = [((x + 1) * W) / 2, ((1 - y) * H) / 2]
    const half = Math.max(18, 0.4 * px)
    const sign = { x: left - half, y: bottom - px, w: 2 * half, h: px + 12 }
    if (mirrors.some(mirror => overlaps(mirror, sign))) return true
    for (const batch of traffic) {
      for (let i = 0; i < batch.body.count; i++) {
        const seen = onScreen(batch, i, depth, picture)
        if (seen && overlaps(seen, sign)) return true
      }
    }
    return false
  }

  /** False when there is nothing to show. */
  private placeLabel(label: HTMLElement, { cam, W, H }: Picture): boolean {
    const { sprite, text } = this
    if (!sprite.visible || !text) return false
    const depth = -this.at.copy(sprite.position).applyMatrix4(cam.matrixWorldInverse).z
    if (depth <= 0) return false
    const height = (sprite.scale.y * cam.projectionMatrix.elements[5] * H) / (2 * depth)
    const { x, y, z } = this.at.copy(sprite.position).project(cam)
    const top = Math.round(((1 - y) * H) / 2 - (height * 84) / 320 + LABEL.drop)
    if (Math.abs(z) > 1 || Math.abs(x) > 1 || top < -24 || top > H) return false
    if (label.textContent !== text) label.textContent = text
    label.style.left = `${Math.round(((x + 1) * W) / 2 - LABEL.width / 2)}px`
    label.style.top = `${top}px`
    label.style.opacity = String(Math.min(1, sprite.material.opacity / 0.6))
    return true
  }
}

/** Where a road lies changes with its version; the same positions may lie elsewhere on another road. */
const roadKey = (world: World): string => `${world.seed}:${world.version}`

const overlaps = (a: Rect, b: Rect): boolean => a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h

const boxes = new WeakMap<VehicleBatch, Box3>()
const box = new Box3()
const place = new Matrix4()
const corner = new Vector3()

/** The rectangle that a vehicle covers on the screen; null when it is behind the camera or farther away than `depth`. */
function onScreen(batch: VehicleBatch, i: number, depth: number, { cam, W, H }: Picture): Rect | null {
  const { body, fixed } = batch
  let own = boxes.get(batch)
  if (!own) {
    body.geometry.computeBoundingBox()
    fixed.geometry.computeBoundingBox()
    own = body.geometry.boundingBox!.clone().union(fixed.geometry.boundingBox!)
    boxes.set(batch, own)
  }
  body.getMatrixAt(i, place)
  place.premultiply(body.matrixWorld).premultiply(cam.matrixWorldInverse)
  const { min, max } = box.copy(own).applyMatrix4(place)
  if (min.z >= -cam.near || -max.z > depth) return null
  const [x0, y0, x1, y1] = [min.x, min.y, max.x, max.y]
  const seen = { x0: Number.POSITIVE_INFINITY, y0: Number.POSITIVE_INFINITY, x1: -1e9, y1: -1e9 }
  for (const z of [min.z, Math.min(max.z, -cam.near)]) {
    for (const [x, y] of [
      [x0, y0],
      [x1, y0],
      [x0, y1],
      [x1, y1],
    ]) {
      corner.set(x, y, z).applyMatrix4(cam.projectionMatrix)
      const [px, py] = [((corner.x + 1) * W) / 2, ((1 - corner.y) * H) / 2]
      seen.x0 = Math.min(seen.x0, px)
      seen.x1 = Math.max(seen.x1, px)
      seen.y0 = Math.min(seen.y0, py)
      seen.y1 = Math.max(seen.y1, py)
    }
  }
  return { x: seen.x0, y: seen.y0, w: seen.x1 - seen.x0, h: seen.y1 - seen.y0 }
}
