// The passenger at the kerb, who turns towards the car and waves; beside him whoever comes along. When the car stands they
// walk to its rear door, which lies behind the driver: nobody sees them arrive.

import {
  Bone,
  BufferGeometry,
  Group,
  Matrix4,
  Mesh,
  MeshLambertMaterial,
  type Object3D,
  type Scene,
  Skeleton,
  SkinnedMesh,
} from 'three'
import { clamp } from '../core/math'
import { emptyPose } from '../sim/pose'
import { type Appearance, passengerAppearance } from '../taxi/passengers/appearance'
import { regById } from '../taxi/regulars/regulars'
import type { TaxiPassenger } from '../taxi/types'
import { emptyFrame } from '../world/frames'
import { childGeometry, companionGeometry, travelCompanionGeometry } from './actors/people/figures'
import { HIP, type PassengerFigure, passengerGeometry, SHOULDER } from './actors/people/passenger'
import { catGeometry, dogGeometry } from './actors/people/pets'
import { isBehindTurn } from './guides/markers'
import { feet } from './light/feet'
import { materials } from './look/materials'
import { figurePatch } from './look/shaders/figure-patch'
import type { PinPlace, SceneObject } from './scene-object'
import { WALK_H } from './street/ground'

const SHIRT = '#e74c3c'
/** m from the passenger: along the road, and away from it */
const CHILD = [-0.85, 0.46] as const
const COMPANION = [-1.05, 0.3] as const

/** m to the right of the car's middle, and behind it */
const DOOR = { right: 1.4, behind: 0.6 }
/** m/s: nobody dawdles or races to the car; m of a step, and how far a leg swings (rad) */
const WALK = { least: 1.2, most: 3.5, step: 0.8, swing: 0.5 }
/** rad/s with which the arm comes down */
const ARM_FALLS = 7

/** One of the regulars moves with a friend, a dog and a cat, from this part of her story on. */
const TRAVELLER = { id: 'xiaogezi', ep: 2 }
const TRAVEL_PARTY = [
  { name: '安心', at: [-1.05, 0.3], geometry: travelCompanionGeometry },
  { name: '金毛', at: [0.1, 1.1], geometry: dogGeometry },
  { name: '奶牛猫', at: [-1.1, 1.18], geometry: catGeometry },
] as const

export class WaitingPassenger {
  private readonly figure = new Group()
  private readonly shirt = figurePatch(new MeshLambertMaterial({ vertexColors: true }))
  private readonly shoulder = new Bone()
  private readonly arm = new Bone()
  private readonly legs = [new Bone(), new Bone()] as const
  private readonly body: SkinnedMesh
  private readonly torso: SkinnedMesh
  private readonly child: Mesh
  private readonly companion: Mesh
  private party: readonly Mesh[] = []

  private readonly looks = new Map<string, PassengerFigure>()
  private readonly others = new Map<string, BufferGeometry>()
  private shown: TaxiPassenger | null = null
  private appearance: Appearance | null = null
  private readonly car = emptyPose()
  /** s of the drive at the last picture, and m that were walked */
  private t = 0
  private way = 0
  private readonly frame = emptyFrame()

  constructor(private readonly scene: Scene) {
    const root = new Bone()
    root.add(this.shoulder, this.arm)
    for (const bone of [this.shoulder, this.arm]) bone.position.set(...SHOULDER)
    root.add(...this.legs)
    this.legs.forEach((leg, i) => {
      leg.position.set(i ? -HIP[0] : HIP[0], HIP[1], HIP[2])
    })
    root.updateMatrixWorld(true)
    const skeleton = new Skeleton([root, this.shoulder, this.arm, ...this.legs])
    const part = (material: MeshLambertMaterial) => {
      const mesh = new SkinnedMesh(new BufferGeometry(), material)
      mesh.bind(skeleton, new Matrix4())
      mesh.frustumCulled = false
      this.figure.add(mesh)
      return mesh
    }
    this.body = part(materials().skinned)
    this.torso = part(this.shirt)
    this.torso.add(root)
    this.figure.visible = false
    scene.add(this.figure)
    this.child = this.person()
    this.companion = this.person()
  }

  private person(geometry = new BufferGeometry()): Mesh {
    const mesh = new Mesh(geometry, materials().base)
    mesh.visible = false
    this.scene.add(mesh)
    return mesh
  }

  /** Draws one figure in each kind of clothes, so that the first passenger appears without a stutter. */
  make(): readonly Object3D[] {
    for (const ageGroup of ['young', 'elder', 'adult'] as const) this.dress({ sex: 'male', ageGroup, look: 0 })
    this.child.geometry = this.other('female', () => childGeometry('female'))
    return [this.figure, this.child]
  }

  /** @param target where the pin stands */
  update(G: SceneObject, target: PinPlace | null): void {
    const { marker, order } = G
    const dt = clamp(G.t - this.t, 0, 0.1)
    this.t = G.t
    if (order?.stage === 'board' && order.pax === this.shown && this.figure.visible) {
      this.getIn(G, order.timer, dt)
      return
    }
    this.figure.visible = false
    for (const other of [this.child, this.companion, ...this.party]) other.visible = false
    if (!target || !order || marker?.kind !== 'pax' || isBehindTurn(G)) return
    this.recognise(order.pax)
    const { figure } = this
    G.playerPose(this.car)
    figure.position.set(target.x, target.y + WALK_H, target.z)
    this.faceCar(figure)
    this.shirt.color.set(marker.col ?? SHIRT)
    this.wave(0.16 * Math.sin(3.4 * G.t) - 2.45)
    this.way = 0
    this.swingLegs()

    const beside = (mesh: Mesh, [along, across]: readonly [number, number]) => {
      const f = G.world.frame(target.zr + along, this.frame)
      const u = (marker.u ?? 0) + across
      mesh.position.set(f.x + f.rx * u, f.y + WALK_H, f.z + f.rz * u)
      this.faceCar(mesh)
    }
    const { reg } = order.pax
    if (reg?.id === TRAVELLER.id && reg.ep >= TRAVELLER.ep) {
      if (!this.party.length) this.party = TRAVEL_PARTY.map(({ geometry }) => this.person(geometry()))
      this.party.forEach((member, i) => {
        beside(member, TRAVEL_PARTY[i].at)
      })
    }
    const friend = reg && regById(reg.id)?.companion
    if (friend) {
      this.companion.geometry = this.other(reg.id, () => companionGeometry(friend))
      beside(this.companion, COMPANION)
    }
    if (this.appearance?.child) beside(this.child, CHILD)
  }

  /** @param left s until the door shuts */
  private getIn(G: SceneObject, left: number, dt: number): void {
    const { x, z, th } = G.playerPose(this.car)
    const [sin, cos] = [Math.sin(th), Math.cos(th)]
    const doorX = x + DOOR.right * cos - DOOR.behind * sin
    const doorZ = z + DOOR.right * sin + DOOR.behind * cos
    for (const who of [this.figure, this.child, this.companion, ...this.party]) {
      const dx = doorX - who.position.x
      const dz = doorZ - who.position.z
      const away = Math.hypot(dx, dz)
      const step = dt * clamp(away / Math.max(left, 0.1), WALK.least, WALK.most)
      if (away <= step) who.visible = false
      if (!who.visible) continue
      who.position.x += (dx / away) * step
      who.position.z += (dz / away) * step
      who.rotation.y = Math.atan2(dx, dz)
      if (who === this.figure) this.way += step
      feet.stand(who.position)
    }
    this.wave(Math.min(0, this.arm.rotation.z + ARM_FALLS * dt))
    this.swingLegs()
  }

  private swingLegs(): void {
    const angle = WALK.swing * Math.sin((Math.PI * this.way) / WALK.step)
    this.legs[0].rotation.x = angle
    this.legs[1].rotation.x = -angle
  }

  /** The same passenger looks the same all the time. */
  private recognise(pax: TaxiPassenger): void {
    if (pax === this.shown) return
    this.shown = pax
    this.appearance = passengerAppearance(pax)
    this.dress(this.appearance)
    const { child } = this.appearance
    if (child) this.child.geometry = this.other(child.sex, () => childGeometry(child.sex))
  }

  private dress({ sex, ageGroup, look }: Pick<Appearance, 'sex' | 'ageGroup' | 'look'>): void {
    const key = `${sex}/${ageGroup}/${look}`
    let made = this.looks.get(key)
    if (!made) {
      made = passengerGeometry({ sex, ageGroup, look })
      this.looks.set(key, made)
    }
    this.body.geometry = made.body
    this.torso.geometry = made.shirt
    this.figure.scale.set(made.w, made.h, made.w)
  }

  /** @param key a child's sex, or the id of a regular */
  private other(key: string, make: () => BufferGeometry): BufferGeometry {
    let geometry = this.others.get(key)
    if (!geometry) {
      geometry = make()
      this.others.set(key, geometry)
    }
    return geometry
  }

  /** The car, not the camera: a mirror or a shock turns nobody. */
  private faceCar(who: Object3D): void {
    const dx = this.car.x - who.position.x
    const dz = this.car.z - who.position.z
    if (Math.hypot(dx, dz) > 0.1) who.rotation.y = Math.atan2(dx, dz)
    who.visible = true
    feet.stand(who.position)
  }

  /** Half of the bend happens in the shoulder, which keeps its shape that way. */
  private wave(angle: number): void {
    this.shoulder.rotation.z = angle / 2
    this.shoulder.position.y = SHOULDER[1] + 0.015 * (1 - Math.cos(angle))
    this.arm.rotation.z = angle
  }
}
