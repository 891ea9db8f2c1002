// The district's cars and e-bikes: one draw for each part of each type.
import {
  type BufferGeometry,
  Color,
  Group,
  type Material,
  Matrix4,
  MeshLambertMaterial,
  type Object3D,
  Vector3,
} from 'three'
import { clamp } from '../../../core/math'
import { memo } from '../../../core/memo'
import { distance, type Point } from '../../../delivery/district/geometry'
import type { DeliveryTraffic } from '../../../delivery/drive/street/traffic'
import type { TrafficAgent, VehicleType } from '../../../delivery/drive/street/vehicles'
import { Attachments } from '../../actors/attachments'
import { labelMaterial, riderLabelTexture } from '../../actors/people/uniform'
import { vehicleGeometry } from '../../actors/vehicle-geometry'
import { knownType } from '../../actors/vehicles/table'
import { shadowOrder } from '../../actors/vehicles/vehicle'
import { feet } from '../../light/feet'
import { materials } from '../../look/materials'
import { figurePatch } from '../../look/shaders/figure-patch'
import { addPatch } from '../../look/shaders/patches'
import { vehiclePatch, vehicleSnowPatch } from '../../look/shaders/vehicle-patch'
import { Resources } from '../../resources'
import { SignalHeads } from './signal-heads'

/** How many are drawn. */
const CAP: Readonly<Record<VehicleType, number>> = { car: 26, hatch: 26, suv: 26, taxi: 26, truck: 12, ebike: 12 }
/** m up to which e-bikes are drawn, and over which they grow to their size: none shall stand there all at once */
const EBIKE_DRAW = 80
const EBIKE_GROWS = 12
const LAMPS_AT_NIGHT = 1.4

/**
 * One `Color` for each hex string, shared by all vehicles of that colour: whoever gets it must not
 * change it.
 */
const colorOf = memo((hex: string) => new Color(hex))
/**
 * Scratch objects, overwritten for each vehicle, so nothing may rely on their values beyond the
 * current one.
 */
const place = new Matrix4()
const size = new Vector3()

export class DeliveryTrafficView {
  readonly root = new Group()
  /** the painted body first */
  readonly parts = new Map<string, Attachments[]>()
  private readonly all: Attachments[]
  private readonly resources = new Resources(figurePatch)
  /**
   * The shader patch is given this very object, and `setNight` changes the number in it; replacing
   * the object would cut that link.
   */
  private readonly glow = { value: 0 }
  private readonly signals: SignalHeads

  constructor(
    scene: Object3D,
    private readonly traffic: DeliveryTraffic,
  ) {
    const { resources, root, glow } = this
    // The paint comes from the common materials and is not kept in `resources`, so `destroy`
    // leaves it alone.
    const paint = materials().carBody
    const plain = resources.keep(new MeshLambertMaterial({ vertexColors: true }))
    const fixed = addPatch(vehiclePatch(vehicleSnowPatch(plain)), { uniforms: { glow } })
    const label = resources.keep(labelMaterial(resources.keep(riderLabelTexture(true))))
    for (const [type, cap] of Object.entries(CAP)) {
      const model = vehicleGeometry(type)
      // Materials are compared by identity: only the paint takes a tint for each vehicle, and only
      // the fixed part gets the shadow's place in the drawing order.
      const part = (geometry: BufferGeometry, material: Material) =>
        new Attachments(geometry, material, cap, {
          tinted: material === paint,
          renderOrder: material === fixed ? shadowOrder(knownType(type)) : 0,
        })
      // `place` tints the first part of the list, so the body has to stay in front. A label is
      // added only for models that have one.
      this.parts.set(type, [
        part(model.body, paint),
        part(model.fixed, fixed),
        ...('label' in model ? [part(model.label, label)] : []),
      ])
    }
    this.all = [...this.parts.values()].flat()
    for (const { mesh } of this.all) root.add(resources.keep(mesh))
    this.signals = new SignalHeads(root, traffic, resources)
    scene.add(root)
  }

  /**
   * Clears all parts, hangs each vehicle anew and uploads at the end, so a vehicle that has left
   * the traffic needs no removal. Without an eye, e-bikes are drawn at full size at any distance.
   */
  update(eye?: Point): void {
    for (const part of this.all) part.clear()
    for (const agent of this.traffic.agents) {
      const isEbike = agent.type === 'ebike'
      // At 74 m an e-bike has (80 - 74) / 12 = half its size; up to 68 m it is whole, and from 80
      // m on it is 0 and skipped, so that it takes up no room.
      const scale = isEbike && eye ? clamp((EBIKE_DRAW - distance(agent, eye)) / EBIKE_GROWS, 0, 1) : 1
      if (!scale) continue
      this.place(agent, scale)
      if (isEbike) feet.ride(size.set(agent.x, 0, agent.z), agent.yaw)
    }
    // A type with nothing to show is hidden, which spares its draw.
    for (const part of this.all) {
      part.mesh.visible = part.mesh.count > 0
      part.upload()
    }
    this.signals.update()
  }

  private place({ type, x, z, yaw, color }: TrafficAgent, scale: number): void {
    const parts = this.parts.get(type)
    // All parts of a type have the same cap and are filled together, so the first one speaks for
    // the rest. Vehicles beyond the cap are left out in the order of `agents`, not by distance.
    if (!parts?.[0].room) return
    // Position comes last because `setPosition` overwrites the translation; the scale thus shrinks
    // the model about its own origin and doesn't move it.
    place
      .makeRotationY(yaw + vehicleGeometry(type).yawOffset)
      .scale(size.setScalar(scale))
      .setPosition(x, 0, z)
    for (const part of parts) part.hang(place, undefined, part === parts[0] ? colorOf(color) : undefined)
  }

  /** @param darkness 0 to 1 */
  setNight(darkness: number): void {
    // Half darkness gives a glow of 0.7.
    this.glow.value = LAMPS_AT_NIGHT * darkness
  }

  /** The models stay for the next visit. */
  destroy(): void {
    this.root.removeFromParent()
    this.resources.dispose()
  }
}
