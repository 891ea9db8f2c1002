// An e-bike of the traffic with its rider, posed once and joined into a few stiff meshes. Like every vehicle it faces -z.
import { type BufferGeometry, Color, Matrix3, Mesh, type MeshLambertMaterial, SkinnedMesh, Vector3 } from 'three'
import { once } from '../../../core/memo'
import { Buf, lin, type Rgb, type Vec3, WHITE } from '../../geometry'
import { Resources } from '../../resources'
import { ORANGE } from '../people/look'
import { trafficRider } from '../people/traffic-rider'
import { buildBike } from './bike'
import { LAMP } from './finishes'

export interface EbikeGeometry {
  /** what has colours of its own */
  fixed: BufferGeometry
  /** white, to take the fleet's colour: paint, the box's panels, helmet and jacket */
  body: BufferGeometry
  /**
   * Kept apart from the other three, so that whoever draws the bike can choose its material, or
   * leave it out.
   */
  visor: BufferGeometry
  /** for `riderLabelTexture(true)` */
  label: BufferGeometry
  /**
   * Set by hand and not measured from the vertices, so a change to the bike's shape must be
   * carried over here.
   */
  def: { L: number; W: number }
}

/**
 * The lamp has no material to be known by: whatever lands in `fixed` with this colour gets the
 * glow.
 */
const HEADLAMP = { color: lin(LAMP), glow: [0.75, 0.67, 0.48] } as const
const TAIL_GLOW: Rgb = [0.16, 0.01, 0.005]

/**
 * The three differences are summed: 0.000002 in each channel still counts as the same, 0.000004
 * does not. Colours read back from vertices may be rounded, which an exact comparison would miss.
 */
const isSame = (a: Rgb, b: Rgb): boolean => Math.abs(a[0] - b[0]) + Math.abs(a[1] - b[1]) + Math.abs(a[2] - b[2]) < 1e-5

type Visit = (place: Vec3, normal: Vec3, color: Rgb, u: number, v: number) => void

/** Every vertex as it stands in the world. */
function eachVertex(mesh: Mesh, visit: Visit): void {
  const { position, normal, color, uv } = mesh.geometry.attributes
  const material = mesh.material as MeshLambertMaterial
  const turn = new Matrix3().getNormalMatrix(mesh.matrixWorld)
  const isMirrored = mesh.matrixWorld.determinant() < 0
  const [p, n, c] = [new Vector3(), new Vector3(), new Color().copy(material.color)]
  for (let k = 0; k < position.count; k++) {
    // A mirroring matrix turns the winding round, so the corners of each triangle are read
    // backwards: 0, 1, 2 become 2, 1, 0. This needs geometry without an index.
    const i = isMirrored ? k + 2 - 2 * (k % 3) : k
    p.fromBufferAttribute(position, i)
    n.fromBufferAttribute(normal, i)
    if (mesh instanceof SkinnedMesh) {
      // Bones move points, not directions. So the tip of the normal is posed as a point, and the
      // posed vertex is taken off again. The tip goes first, because the next line overwrites `p`.
      mesh.applyBoneTransform(i, n.add(p))
      n.sub(mesh.applyBoneTransform(i, p))
    }
    // A vertex colour replaces the material's colour here; it is not multiplied by it.
    if (material.vertexColors) c.fromBufferAttribute(color, i)
    p.applyMatrix4(mesh.matrixWorld)
    visit(p.toArray(), n.applyNormalMatrix(turn).toArray(), [c.r, c.g, c.b], uv?.getX(i) ?? 0, uv?.getY(i) ?? 0)
  }
}

/** Made once for the page, and never freed. */
export const ebikeGeom = once((): EbikeGeometry => {
  const resources = new Resources()
  const { bike, box, bikePaint, brakeMaterial } = buildBike(resources, { trafficModel: true })
  const rider = trafficRider(resources)
  bike.add(rider.root)
  bike.rotation.y = Math.PI
  // Nothing renders this bike, so its world matrices must be brought up to date by hand after the
  // half turn and before they are read.
  bike.updateMatrixWorld(true)

  const [fixed, body, visor, label] = [new Buf('b'), new Buf('b'), new Buf('b'), new Buf('t')]
  bike.traverse(mesh => {
    if (!(mesh instanceof Mesh)) return
    const { material } = mesh
    // The first match wins, so the rider's visor and label are picked out before materials and
    // colours are compared. Both labels share one texture: the rider's v of 0 to 1 becomes 0.5 to
    // 1, the box's becomes 0 to 0.5.
    eachVertex(mesh, (place, normal, color, u, v) => {
      if (mesh === rider.visor) visor.v(place, normal, WHITE)
      else if (mesh === rider.label) label.v(place, normal, WHITE, null, u, (v + 1) / 2)
      else if (material === box.print) label.v(place, normal, WHITE, null, u, v / 2)
      else if (material === bikePaint || material === box.accent || isSame(color, ORANGE)) body.v(place, normal, WHITE)
      else if (material === brakeMaterial) fixed.v(place, normal, color, TAIL_GLOW)
      else fixed.v(place, normal, color, isSame(color, HEADLAMP.color) ? HEADLAMP.glow : null)
    })
  })
  // The buffers hold copied numbers by now, so the models they came from can go.
  resources.dispose()
  return {
    fixed: fixed.geom()!,
    body: body.geom()!,
    visor: visor.geom()!,
    label: label.geom()!,
    def: { L: 1.9, W: 0.72 },
  }
})
