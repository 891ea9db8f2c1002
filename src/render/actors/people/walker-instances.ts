// People on foot, in any scene: one batch for each part of the body, so eleven draw calls however many there are. It
// knows nothing of how they walk.

import { type BufferGeometry, Color, Group, type Material, Matrix4, type Object3D, Vector3 } from 'three'
import { memo } from '../../../core/memo'
import type { WalkerLook } from '../../../sim/walkers/look'
import { feet } from '../../light/feet'
import { Instances, shareRows } from '../instances'
import { LEG } from './street-walker'

/** people in a picture: whoever may have more hands in the nearest first */
export const MAX = 26
/** m from which head and upper body are the simple ones */
const LOD = 22
/** the stride from which arms and knees are a runner's */
const RUNS = 0.4

const LIMBS = ['thigh', 'shin', 'shoe', 'upperArm', 'forearm', 'hand'] as const
/** Those that most pictures show come first: what lies behind the last in use is not sent to the graphics card. */
const PARTS = [...LIMBS, 'lowBody', 'lowShirt', 'shirt', 'bodyA', 'bodyB'] as const
const SIDES = [-1, 1] as const

export type WalkerPart = (typeof PARTS)[number]

const isLimb = (part: WalkerPart): boolean => (LIMBS as readonly string[]).includes(part)

export interface WalkerKit {
  /** new geometries: limbs hang down from their joints, and what takes a person's own colour is white */
  streetWalkerGeometry(): Record<WalkerPart, BufferGeometry>
  /** m */
  deliveryPersonRig: { shoulderX: number; shoulderY: number; upperArm: number; forearm: number }
}

export interface DrawnWalker {
  /** m, his feet */
  wx: number
  wy: number
  wz: number
  /** rad, 0 faces +Z */
  yaw: number
  /** the phase of his stride, and how wide he swings: 0 standing, 0.3 walking, 0.52 jogging */
  gait: number
  amp: number
  /** m from the camera */
  d2: number
  look: WalkerLook
}

const colorOf = memo((hex: string) => new Color(hex))
const WHITE = new Color(1, 1, 1)
const grey = new Color()
const body = new Matrix4()
const joint = new Matrix4()
const size = new Vector3()
const spot = new Vector3()
/** Of the limb that is hung up next, rad. A record, for a fraction that is handed over is garbage, 200 for each person. */
const swing = { pitch: 0.5 }

/** A part of the body, and where its upper end sits on the part before it, m. */
interface Joint {
  part: WalkerPart
  x: number
  y: number
}

/** Goes on from one joint to the next, bent by `swing`: a positive pitch moves the limb's end backwards. */
function goOn({ elements: m }: Matrix4, { x, y }: Joint): void {
  const cos = Math.cos(swing.pitch)
  const sin = Math.sin(swing.pitch)
  for (let i = 0; i < 3; i++) {
    const up = m[4 + i]
    const ahead = m[8 + i]
    m[12 + i] += m[i] * x + up * y
    m[4 + i] = cos * up + sin * ahead
    m[8 + i] = cos * ahead - sin * up
  }
}

export function createWalkerInstances(scene: Object3D, material: Material, people: WalkerKit) {
  const rig = people.deliveryPersonRig
  const limbs = SIDES.map(
    side =>
      ({
        side,
        thigh: { part: 'thigh', x: side * LEG.hipX, y: LEG.hipY },
        shin: { part: 'shin', x: 0, y: -LEG.thigh },
        shoe: { part: 'shoe', x: 0, y: -LEG.shin },
        upperArm: { part: 'upperArm', x: side * rig.shoulderX, y: rig.shoulderY },
        forearm: { part: 'forearm', x: 0, y: -rig.upperArm },
        hand: { part: 'hand', x: 0, y: -rig.forearm },
      }) as const,
  )
  const geometries = people.streetWalkerGeometry()
  const group = Object.assign(new Group(), { name: 'street-walkers' })
  // All are tinted, shoes and hands with white: so they share one shader.
  const rows = shareRows(PARTS.map(part => (isLimb(part) ? 2 : 1) * MAX))
  const all = PARTS.map((part, i) =>
    Object.assign(new Instances(geometries[part], material, rows[i], true), { name: `walker-${part}`, visible: false }),
  )
  group.add(...all)
  const meshes = Object.fromEntries(PARTS.map((part, i) => [part, all[i]])) as Record<WalkerPart, Instances>
  scene.add(group)

  function put(part: WalkerPart, place: Matrix4, color: Color): void {
    const mesh = meshes[part]
    mesh.setMatrixAt(mesh.count, place)
    mesh.setColorAt(mesh.count++, color)
  }

  function hang(next: Joint, color: Color): void {
    goOn(joint, next)
    put(next.part, joint, color)
  }

  function pose({ wx, wy, wz, yaw, gait, amp, d2, look }: DrawnWalker): void {
    const shirt = colorOf(look.shirt)
    const pants = colorOf(look.pants)
    const bob = Math.abs(Math.cos(gait)) * amp * 0.035
    body
      .makeRotationY(yaw)
      .scale(size.setScalar(look.scale))
      .setPosition(wx, wy + bob, wz)
    feet.stand(spot.set(wx, wy, wz))
    const isNear = d2 < LOD
    put(isNear ? (look.body === 1 ? 'bodyB' : 'bodyA') : 'lowBody', body, grey.setScalar(look.tint))
    put(isNear ? 'shirt' : 'lowShirt', body, shirt)
    const runs = amp > RUNS
    for (const { side, thigh, shin, shoe, upperArm, forearm, hand } of limbs) {
      const stride = Math.sin(gait) * amp * side
      joint.copy(body)
      swing.pitch = stride
      hang(thigh, pants)
      swing.pitch = Math.max(0, -stride) * (runs ? 1.3 : 0.8)
      hang(shin, pants)
      swing.pitch = 0
      hang(shoe, WHITE)
      joint.copy(body)
      swing.pitch = -0.6 * stride
      hang(upperArm, shirt)
      swing.pitch = runs ? -1.1 : -0.12
      hang(forearm, shirt)
      swing.pitch = 0
      hang(hand, WHITE)
    }
  }

  function draw(out: readonly DrawnWalker[]): void {
    for (const mesh of all) mesh.count = 0
    for (let i = 0; i < Math.min(out.length, MAX); i++) pose(out[i])
    for (const mesh of all) {
      mesh.rows.send(mesh.count)
      mesh.visible = mesh.count > 0
    }
  }

  return {
    group,
    meshes,
    batches: all.map(mesh => ({ meshes: [mesh] })),
    draw,
    hide: () => draw([]),
    /** The material is the caller's. */
    destroy(): void {
      group.removeFromParent()
      for (const mesh of all) {
        mesh.geometry.dispose()
        mesh.dispose()
      }
    },
  }
}

export type WalkerInstances = ReturnType<typeof createWalkerInstances>
