// The district's traffic lights: four heads at a junction, each beyond it on the right of those whom it serves.
import { Color, Matrix4, MeshBasicMaterial, type Object3D } from 'three'
import type { DistrictJunction } from '../../../delivery/district/records'
import type { Axis } from '../../../delivery/drive/street/signals'
import type { DeliveryTraffic } from '../../../delivery/drive/street/traffic'
import { Attachments, spot } from '../../actors/attachments'
import { modelBatch, turn, Y } from '../../actors/ebike/shape-kit'
import type { Resources } from '../../resources'
import { flatRing } from '../flat-shapes'

/**
 * The lamp for `green` and for `none` alike. The case is 0.26 m deep, so its face is 0.13 m from
 * the middle, and at 0.14 the disc stands 1 cm in front of it.
 */
const GREEN = { at: spot(0, 2.6, 0.14), color: new Color('#7ee08d') }
const LAMPS = {
  red: { at: spot(0, 3.2, 0.14), color: new Color('#ff5a48') },
  amber: { at: spot(0, 2.9, 0.14), color: new Color('#ffc94d') },
  green: GREEN,
  none: GREEN,
}

/** The ways that traffic goes. */
// biome-ignore format: a table
const WAYS = [['ns', 0, 1], ['ns', 0, -1], ['ew', 1, 0], ['ew', -1, 0]] as const

interface SignalHead {
  j: DistrictJunction
  axis: Axis
  x: number
  z: number
  yaw: number
  place: Matrix4
}

/**
 * For traffic towards +z (fx 0, fz 1) the head stands at x = j.x - hx - 0.7, which is on the right
 * of that way, and at z = j.z + hz + 0.5, past the far edge. Its yaw turns the local +z towards
 * -z, so the lamps face those who come.
 */
const headsOf = (j: DistrictJunction): SignalHead[] =>
  WAYS.map(([axis, fx, fz]) => {
    const x = j.x + fx * (j.hx + 0.5) - fz * (j.hx + 0.7)
    const z = j.z + fz * (j.hz + 0.5) + fx * (j.hz + 0.7)
    const yaw = Math.atan2(-fx, -fz)
    return { j, axis, x, z, yaw, place: new Matrix4().makeRotationY(yaw).setPosition(x, 0, z) }
  })

export class SignalHeads {
  private readonly heads: SignalHead[]
  private readonly lamps: Attachments

  constructor(
    root: Object3D,
    private readonly traffic: DeliveryTraffic,
    resources: Resources,
  ) {
    // The heads are fixed here for the life of the view, and their number is also the capacity of
    // the lamps.
    this.heads = traffic.map.junctions.filter(({ lights }) => lights).flatMap(headsOf)
    modelBatch(resources, root, b => {
      for (const { x, z, yaw } of this.heads) {
        b.box([x, 1.6, z], [0.14, 3.2, 0.14], '#5b6763', turn(Y, yaw))
        b.box([x, 2.9, z], [0.42, 0.98, 0.26], '#25302d', turn(Y, yaw))
      }
    })
    // The quarter turn about x takes y to z, so the disc stands upright in the head's own frame.
    const disc = resources.keep(flatRing(0, 0.12, 12).rotateX(Math.PI / 2))
    // The offset draws the disc nearer in depth than the case 1 cm behind it, which from afar
    // would otherwise flicker through.
    const lit = resources.keep(new MeshBasicMaterial({ fog: false, polygonOffset: true, polygonOffsetUnits: -4 }))
    this.lamps = new Attachments(disc, lit, this.heads.length, { tinted: true })
    root.add(resources.keep(this.lamps.mesh))
  }

  /**
   * Refills the lamps from nothing in each frame. Each head hangs exactly one, so the capacity is
   * enough whatever the lights show.
   */
  update(): void {
    this.lamps.clear()
    for (const { j, axis, place } of this.heads) {
      const { at, color } = LAMPS[this.traffic.light(j, axis)]
      this.lamps.hang(place, at, color)
    }
    this.lamps.upload()
  }
}
