// People who stand on the sidewalk and look at the street. One of them has more triangles than a hundred metres of road, so they
// are not written into it: all who look alike share one shape, and a simple one from afar.
import { type BufferGeometry, type Frustum, type Material, Mesh } from 'three'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { distant } from '../../actors/people/distant'
import type { Pose } from '../../actors/people/look'
import { drawPerson } from '../../actors/people/person'
import { looks } from '../../actors/people/waiting-looks'
import { Buf, type Frame, ID } from '../../geometry'
import { markRound } from '../../light/marks'
import type { Chunk } from '../chunk'
import { WALK_H } from '../ground'
import { PEDC } from '../palettes'

const POSES: readonly Pose[] = ['stand', 'phone', 'wave']
/** m before the camera from which he is the simple one */
const NEAR = 70
/** shapes for near by that are kept: more than anybody has before him and in his mirrors at once, or each picture draws them anew */
const MOST_FINE = 16

export interface Standing {
  F: Frame
  shapes: Shapes
}

interface Shapes {
  draw(): Buf
  simple: BufferGeometry
  fine: BufferGeometry | null
}

/** By look: there are less than a hundred. */
const known = new Map<string, Shapes>()
/** those with a fine shape, the oldest first */
const withFine: Shapes[] = []

function finished(B: Buf): BufferGeometry {
  const geometry = B.geom()!
  B.free()
  return geometry
}

function shapesOf({ ci, pants = 0, hair, pose }: RoadsideKinds['ped']): Shapes {
  const key = [ci, pants, hair, pose].join()
  let shapes = known.get(key)
  if (!shapes) {
    const look = looks[(ci + 2 * pants) % looks.length]
    const own = { shirt: PEDC[ci], longHair: look.longHair || hair === 1, pose: POSES[Number(pose)] ?? 'stand' }
    const draw = () => {
      const B = new Buf('b')
      drawPerson(B, ID, { ...look, ...own, far: true })
      return B
    }
    const whole = draw()
    shapes = { draw, simple: finished(distant(whole)), fine: null }
    whole.free()
    known.set(key, shapes)
  }
  return shapes
}

function fineOf(shapes: Shapes): BufferGeometry {
  if (shapes.fine) return shapes.fine
  if (withFine.push(shapes) > MOST_FINE) {
    const oldest = withFine.shift()!
    oldest.fine!.dispose()
    oldest.fine = null
  }
  shapes.fine = finished(shapes.draw())
  return shapes.fine
}

export function drawStanding(chunk: Chunk, person: RoadsideKinds['ped']): void {
  const { ox, oy, oz, rx, rz } = chunk.frameAt(person.z, person.u)
  const side = Math.sign(person.u)
  const F = { ox, oy: oy + WALK_H, oz, rx: -side * rz, rz: side * rx }
  markRound(chunk, 'post', F, 0.15, 1.7)
  chunk.people.push({ F, shapes: shapesOf(person) })
}

/** Its geometry may be freed with the street's: the library sends it again when another one needs it. */
export class StandingMesh extends Mesh<BufferGeometry, Material> {
  private readonly shapes: Shapes

  constructor({ F, shapes }: Standing, material: Material) {
    super(shapes.simple, material)
    this.shapes = shapes
    this.position.set(F.ox, F.oy, F.oz)
    this.rotation.y = -Math.atan2(F.rz, F.rx)
  }

  override intersectsFrustum(frustum: Frustum): boolean {
    this.geometry = this.shapes.simple
    if (!super.intersectsFrustum(frustum)) return false
    const { normal, constant } = frustum.planes[5]
    const m = this.matrixWorld.elements
    if (normal.x * m[12] + normal.y * m[13] + normal.z * m[14] + constant < NEAR) this.geometry = fineOf(this.shapes)
    return true
  }
}
