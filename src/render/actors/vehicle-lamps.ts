// Tail lamps, headlamps and their reflections on a wet road: three draw calls for all vehicles, and no light source.
import { AdditiveBlending, Color, DataTexture, LinearFilter, MeshBasicMaterial, type Texture } from 'three'
import { clamp } from '../../core/math'
import { memo } from '../../core/memo'
import { BOTH_SIDES, Buf, UP, type Vec3, WHITE } from '../geometry'
import { materials } from '../look/materials'
import { Attachments, spot } from './attachments'
import type { Conditions, PlacedVehicle, VehicleAddition } from './placed-vehicle'
import type { VehicleDef } from './vehicles/table'

const CAPACITY = { lamps: 120, streaks: 240 }
/** lamp level above which lamps are lit, and gloom above which the road is wet */
const LIT = 0.3
const WET = 0.15
/** strength of headlamps and of streaks at most */
const GLOW = 0.95
const STREAK = 0.58
/** m that light reaches over a wet road */
const REACH = { rear: 5.6, front: 8 }

const BRAKE = { lamp: new Color(1, 0.06, 0.04), streak: new Color(1, 0.07, 0.05) }
const TAIL = { lamp: new Color(0.55, 0.03, 0.02), streak: new Color(0.55, 0.035, 0.025) }
const HEAD_STREAK = new Color(0.75, 0.68, 0.5)

const lampsOf = memo(({ L, W, head, brake }: VehicleDef) => ({
  tail: [-1, 1].map(side => spot(side * (W / 2 - 0.245), brake + 0.07, L / 2 + 0.02)),
  head: spot(0, head, -L / 2 - 0.04, (W / 2 - 0.25) / 0.65),
  streak: {
    rear: spot(0, 0.035, L / 2, 0.9 * W, 1, REACH.rear),
    front: spot(0, 0.035, -L / 2, 0.9 * W, 1, -REACH.front),
  },
}))

export class VehicleLamps implements VehicleAddition {
  readonly brake = new Attachments(tailLamp(), materials().brake, 2 * CAPACITY.lamps, { tinted: true })
  readonly head = new Attachments(headlamps(), light(materials().glowTex, false), CAPACITY.lamps, { renderOrder: 2 })
  readonly wetR = new Attachments(streak(), light(streakTexture(), true), CAPACITY.streaks, {
    renderOrder: 1,
    tinted: true,
  })
  private readonly batches = [this.brake, this.head, this.wetR]
  readonly objects = this.batches.map(({ mesh }) => mesh)
  readonly mirrored = [this.brake, this.head]
  private lampN = 0
  private isWet = false
  /** of the vehicle that is lit most: one in a tunnel lights its lamps by day */
  private brightest = 0

  begin({ lampN, gloom, snowCover }: Conditions): void {
    for (const batch of this.batches) batch.clear()
    this.lampN = lampN
    this.shine(lampN)
    const wet = snowCover > 0 ? 0 : gloom
    this.isWet = wet > WET
    this.forMirror(false)
    this.wetR.mesh.material.opacity = Math.min(1, (wet - WET) / 0.5) * STREAK
  }

  add({ transform, def, brake, cover }: PlacedVehicle): void {
    const level = Math.max(this.lampN, 0.85 * cover)
    const isLit = level > LIT
    if (level > this.brightest) this.shine(level)
    if (!isLit && !brake) return
    const red = brake ? BRAKE : TAIL
    const { tail, head, streak } = lampsOf(def)
    if (this.brake.room > 1) {
      for (const lamp of tail) this.brake.hang(transform, lamp, red.lamp)
    }
    if (this.wetR.mesh.visible && this.wetR.room > 1) {
      this.wetR.hang(transform, streak.rear, red.streak)
      if (isLit) this.wetR.hang(transform, streak.front, HEAD_STREAK)
    }
    if (isLit && this.head.room) this.head.hang(transform, head)
  }

  private shine(level: number): void {
    this.brightest = level
    this.head.mesh.material.opacity = GLOW * clamp((level - LIT) / 0.5, 0, 1)
  }

  /** Mirrors show no streaks. */
  forMirror(isMirror: boolean): void {
    this.wetR.mesh.visible = this.isWet && !isMirror
  }

  finish(): void {
    for (const batch of this.batches) if (batch.mesh.visible) batch.upload()
  }
}

/** Two upright panes at ±`x`, `w` wide and `h` high, that look along z. */
function pair(x: number, w: number, h: number, facing: 1 | -1) {
  const B = new Buf('t')
  for (const side of [-x, x]) {
    const corner = (u: number, v: number): Vec3 => [side + (u - 0.5) * w, (v - 0.5) * h, 0]
    const uv = [0, 0, 1, 0, 1, 1, 0, 1]
    B.quad(corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1), [0, 0, facing], WHITE, null, uv)
  }
  return B.geom()!
}

const tailLamp = () => pair(0, 0.41, 0.14, 1)
const headlamps = () => pair(0.65, 1.04, 0.6, -1)

/** On the road, 1 m by 1 m: brightest at the vehicle. */
function streak() {
  const B = new Buf('t')
  B.quad([-0.5, 0, 0], [0.5, 0, 0], [0.5, 0, 1], [-0.5, 0, 1], UP, WHITE, null, [0, 1, 1, 1, 1, 0, 0, 0])
  return B.geom()!
}

const light = (map: Texture, isOnRoad: boolean): MeshBasicMaterial =>
  new MeshBasicMaterial({
    map,
    color: isOnRoad ? '#fff' : '#fff0c8',
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
    opacity: 0,
    ...(isOnRoad ? BOTH_SIDES : { fog: false }),
  })

/** Two bands of light that ripple and fade away from the vehicle, one below each lamp. */
function streakTexture(): Texture {
  const [width, height] = [64, 128]
  const pixels = new Uint8Array(width * height * 4).fill(255)
  for (let i = 0; i < width * height; i++) {
    const row = height - 1 - Math.floor(i / width)
    const ripple = 0.86 + 0.14 * Math.sin(1.7 * row) * Math.sin(0.37 * row)
    const band = Math.max(0, 1 - Math.abs(((i % width) % 32) - 16) / 12)
    pixels[4 * i + 3] = 255 * band * ripple * (1 - row / (height - 1)) ** 2.2
  }
  const texture = new DataTexture(pixels, width, height)
  texture.magFilter = LinearFilter
  texture.minFilter = LinearFilter
  texture.needsUpdate = true
  return texture
}
