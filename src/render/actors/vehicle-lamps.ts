// Tail lamps, headlamps and their reflections on a wet road: three draw calls for all vehicles, and no light source.
import { AdditiveBlending, Color, MeshBasicMaterial, type Texture } from 'three'
import { clamp } from '../../core/math'
import { memo } from '../../core/memo'
import { BOTH_SIDES, Buf, UP, type Vec3, WHITE } from '../geometry'
import { materials } from '../look/materials'
import { firstPatch } from '../look/shaders/patches'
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
  readonly wetR = new Attachments(streak(), drawnLong(light(null, true)), CAPACITY.streaks, {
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

/** On the road, 1 m by 1 m. */
function streak() {
  const B = new Buf()
  B.quad([-0.5, 0, 0], [0.5, 0, 0], [0.5, 0, 1], [-0.5, 0, 1], UP, WHITE)
  return B.geom()!
}

const light = (map: Texture | null, isOnRoad: boolean): MeshBasicMaterial =>
  new MeshBasicMaterial({
    map,
    color: isOnRoad ? '#fff' : '#fff0c8',
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
    opacity: 0,
    ...(isOnRoad ? BOTH_SIDES : { fog: false }),
  })

/**
 * Two bands of light, one below each lamp. A wet road draws them long towards the eye, and the farther the vehicle the
 * longer: as it lies there a streak would be a stripe across the picture. From the other side it stays below the vehicle.
 * A band is as broad at its end as where it begins, so on the road it narrows.
 */
const drawnLong = (material: MeshBasicMaterial): MeshBasicMaterial =>
  firstPatch(material, {
    key: 'vq-wet-streak-v1',
    vertexHead: 'varying vec3 vStreak;',
    vertexPosition: `vStreak = vec3(position.x, position.z, 1.0);
vec2 toEye = ((cameraPosition - instanceMatrix[3].xyz) * mat3(instanceMatrix)).xz;
toEye /= vec2(dot(instanceMatrix[0], instanceMatrix[0]), dot(instanceMatrix[2], instanceMatrix[2]));
if (toEye.y > 1.2) {
  float share = position.z * min(0.8, 5.0 / toEye.y);
  vStreak.z = 1.0 - share;
  vStreak.x *= vStreak.z;
  transformed.xz = vec2(vStreak.x, 0.0) + share * toEye;
}`,
    head: 'varying vec3 vStreak;',
    alpha: `float across = vStreak.x / vStreak.z + 0.03 * vStreak.y * sin(40.0 * vStreak.y);
float band = max(1.0 - abs(abs(across) - 0.25) / 0.19, 0.0);
diffuseColor.a *= band * band * (3.0 - 2.0 * band) * (1.0 - vStreak.y);`,
  })
