// The Ferris wheel and its plaza by the sea. x runs towards the water, and so does the axle.
import { BufferAttribute, BufferGeometry, LineSegments, type Mesh, Points, Sphere, Vector3 } from 'three'
import { clamp } from '../../core/math'
import { rng } from '../../core/random'
import { DOWN, lin, type Rgb, UP, type Vec3 } from '../geometry'
import { materials } from '../look/materials'
import { ENDS, TOP, XP } from '../shapes'
import { ALONG_X, ALONG_Z, beam, rod } from './bars'
import { around, both, CAP, Kit, SIDES, skin, TAU } from './kit'
import type { BuildMoving } from './moving'
import { COL } from './palette'
import { bench, hut, lamp, railX, railZ, tree } from './props'

/** m: outer and inner ring, half the gap of the rims, the cabins' pivots, the hub's height, the legs' feet and tops */
const WH = { R: 27, RI: 24.2, X: 1.7, PIN: 27.7, HY: 33.2, LEGX: 8.5, LEGZ: 13, TOPX: 3.4 }
/**
 * Twice CABINS, so cabin k hangs at joint 2k of the rings. Also a multiple of the four bulb tints,
 * so their pattern closes without a seam.
 */
const SEGMENTS = 40
const CABINS = 20
/** rad/s */
const WHEEL_SPIN = TAU / 160
/**
 * Six colours for 20 cabins: the last takes index 19 % 6 = 1 and so differs from its neighbour,
 * cabin 0. With 19 or 25 cabins the two would match.
 */
const CABIN_COLS = [COL.red, ...['#f2b632', '#4f9fd8', '#5cbf8a', '#9a7ad6', '#f0844a'].map(lin)]
const CABIN_E: Rgb = [0.95, 0.8, 0.55]
const BULB_E: Rgb[] = [
  [1, 0.82, 0.55],
  [1, 0.42, 0.66],
  [0.45, 0.82, 1],
  [1, 0.68, 0.28],
]

/**
 * Half of `dw`, held between 12 and 18; a missing or zero `dw` gives 15. Plaza and wheel both ask
 * here, which keeps lamps and rails in line with the hub.
 */
const wheelHub = (dw?: number): number => clamp((dw || 30) / 2, 12, 18)
/**
 * Angle 0 points along +z, a quarter turn straight up.
 */
const wheelP = (x: number, r: number, a: number): Vec3 => [x, r * Math.sin(a), r * Math.cos(a)]

export function wheelPlaza({ to, F }: Kit, { dw }: { dw?: number }): void {
  // A material of its own would be another draw call, for one hut.
  const kit = new Kit(to, false, F)
  // The last 0.6 m belong to the wall at the water: with a `dw` of 30 the paving ends at 29.4 and
  // the wall at 30. Below 20 the plaza shrinks no further.
  const edge = Math.max(20, dw || 30) - 0.6
  const hx = wheelHub(dw)
  kit.box([-1, edge], [-0.3, 0.2], both(34), COL.pave, { faces: TOP })
  kit.box([edge, edge + 0.6], [-2.6, 0.7], both(34), COL.concrete, { faces: TOP | XP | ENDS })
  railZ(kit, both(33.5), 0.7, edge + 0.3)
  hut(
    kit,
    [1.5, 6],
    [0.2, 3.1],
    [15, 20],
    { color: COL.roofBlue, h: 1.2, eaves: [0.5, 0.5] },
    { y: [1.1, 2.3], z: [15.8, 19.2] },
  )
  kit.box([1.2, 1.5], [1, 1.08], [15.6, 19.4], COL.wood)
  for (const z of [9.6, 7.2]) railX(kit, [2, hx - 6.6], 0.2, z)
  for (const s of SIDES) {
    for (const z of [18, 26]) bench(kit.at(edge - 2.2, s * z, TAU / 4), 0.2, 0.4)
    kit.cyl([4, 0.2, s * 29], [2.2, 2.2], 0.55, 10, COL.concrete, CAP)
    tree(kit, [4, s * 29], 0.85, rng(41 + s), 0.75)
    for (const x of around(hx, 9)) lamp(kit, x, 0.2, s * 21, 4.6)
    lamp(kit, edge - 1, 0.2, s * 32, 4.2)
  }
}

/** The origin lies under the hub. */
function base(kit: Kit): void {
  const { HY, LEGX, LEGZ, TOPX } = WH
  for (const s of SIDES) {
    for (const z of both(LEGZ)) {
      beam(kit, [s * LEGX, -3, z], [s * TOPX, HY - 0.5, 0], [1.5, 1.1], COL.wheelWhite, {
        ...skin('truss', 7),
        mv: 3,
        ref: ALONG_Z,
      })
      kit.box(around(s * LEGX, 1.8), [-0.4, 0.8], around(z, 1.8), COL.concrete)
    }
    for (const k of [0.3, 0.62]) {
      // The point at share k of a leg, so that braces meet the legs. HY + 2.5 is the leg's rise
      // from -3 to HY - 0.5; for k = 0.3 this gives x 6.97, y 7.71, z ±9.1. It must follow when
      // the leg's ends change.
      const end = (z: number): Vec3 => [s * (LEGX + (TOPX - LEGX) * k), -3 + (HY + 2.5) * k, z * (1 - k)]
      beam(kit, end(-LEGZ), end(LEGZ), 0.7, COL.wheelWhite, { ...skin('truss', 3.5), mv: 1.4, ref: ALONG_X })
    }
    kit.box(around(s * TOPX, 0.7), [HY - 1.5, HY + 1.2], both(1.2), COL.dark)
    hut(
      kit,
      both(2),
      [0, 2.9],
      around(s * 8.5, 1.6),
      { color: COL.roofBlue, h: 1.1, eaves: [0.5, 0.4] },
      { y: [1, 2.2], z: around(s * 8.5, 1.1) },
    )
  }
  // The axle belongs to the base and stands still; the hub of `rim` turns around it.
  rod(kit, [-TOPX - 0.8, HY, 0], [TOPX + 0.8, HY, 0], [0.85, 0.85], 12, COL.wheelSteel, skin('steel', 2.5, CAP))
  kit.box(both(4.5), [-0.3, 0.9], both(6.5), COL.concrete, skin('stone', 2.4))
  for (let k = 0; k < 3; k++) kit.box(around(-4.8 - 0.6 * k, 0.3), [-0.3, 0.6 - 0.3 * k], both(2.5), COL.concrete)
  railZ(kit, both(6.4), 0.9, 4.4)
}

/** About the hub. Notes the places and tints of its bulbs. */
function rim(kit: Kit, bulbs: number[], tints: number[]): void {
  const { R, RI, X, PIN } = WH
  const flat = { ref: ALONG_X }
  for (let i = 0; i < SEGMENTS; i++) {
    const [a, middle, b] = [i, i + 0.5, i + 1].map(k => (k / SEGMENTS) * TAU)
    for (const s of SIDES) {
      const x = s * X
      beam(kit, wheelP(x, R, a), wheelP(x, R, b), [0.5, 0.6], COL.wheelWhite, flat)
      beam(kit, wheelP(x, RI, a), wheelP(x, RI, b), [0.4, 0.45], COL.wheelWhite, flat)
      // From both inner joints to the middle of the outer piece, which makes a zigzag of triangles
      // between the rings.
      for (const end of [a, b]) beam(kit, wheelP(x, RI, end), wheelP(x, R, middle), 0.2, COL.wheelSteel, flat)
      const bulb = wheelP(x + s * 0.36, R + 0.1, a)
      kit.box(around(bulb[0], 0.13), around(bulb[1], 0.13), around(bulb[2], 0.13), COL.white, { glow: BULB_E[i % 4] })
      // Three numbers go into each list for the same bulb, in step, because they become position
      // and colour of one point.
      bulbs.push(...bulb)
      tints.push(...BULB_E[i % 4])
    }
    beam(kit, wheelP(-X, R, a), wheelP(X, R, a), 0.28, COL.wheelSteel)
    // Odd joints only: they lie halfway between the cabins, where the spokes arrive too.
    if (i % 2) beam(kit, wheelP(-X, RI, a), wheelP(X, RI, a), 0.22, COL.wheelSteel)
  }
  for (const s of SIDES) {
    for (let i = 0; i < CABINS; i++) {
      const [a, b] = [i, i + 0.5].map(k => (k / CABINS) * TAU)
      beam(kit, wheelP(s * X, R, a), wheelP(s * 1.3, PIN, a), 0.24, COL.wheelSteel, { ref: UP })
      // The spokes lean by 0.08 rad, about 1.9 m at the inner ring, and in opposite directions on
      // the two sides.
      rod(kit, wheelP(s * 2.6, 2, b), wheelP(s * X, RI, b + s * 0.08), [0.07, 0.07], 4, COL.wheelSteel)
    }
    rod(kit, [s * 2.8, 0, 0], [s * 3, 0, 0], [2.6, 2.6], 16, COL.wheelSteel, CAP)
  }
  rod(kit, [-2.8, 0, 0], [2.8, 0, 0], [2.1, 2.1], 16, COL.wheelWhite, skin('steel', 2.2, CAP))
}

/** Rim and legs as hairs inside the steel, about the hub. Drawn as lines, they stay when it is thinner than a pixel. */
function outline(kit: Kit): void {
  const { R, HY, LEGZ } = WH
  const hair = (a: Vec3, b: Vec3) =>
    kit.face([a, b, [b[0] + 0.01, b[1], b[2]], [a[0] + 0.01, a[1], a[2]]], DOWN, COL.steel)
  // The hairs needn't turn with the rim: a ring of 40 pieces strays at most 0.083 m from its
  // circle, well within the steel.
  for (let i = 0; i < SEGMENTS; i++)
    hair(wheelP(WH.X, R, (i / SEGMENTS) * TAU), wheelP(WH.X, R, ((i + 1) / SEGMENTS) * TAU))
  for (const z of both(LEGZ)) hair([WH.LEGX, -3 - HY, z], [WH.TOPX, -0.5, 0])
}

/** Hangs from the origin. */
function cabin(kit: Kit, color: Rgb): void {
  beam(kit, [-1.3, 0, 0], [1.3, 0, 0], 0.2, COL.dark)
  for (const s of SIDES) beam(kit, [s * 1.2, 0, 0], [s, -1.55, 0], 0.13, COL.dark, { ref: ALONG_Z })
  kit.cyl([0, -2.05, 0], [1.5, 0.45], 0.5, 8, color, CAP)
  kit.cyl([0, -2.15, 0], [1.62, 1.62], 0.12, 8, COL.wheelWhite, CAP)
  kit.under(-2.15, 1.62, 8, COL.wheelWhite)
  kit.cyl([0, -3.25, 0], [1.42, 1.5], 1.1, 8, COL.glass, { glow: CABIN_E })
  // The floor hangs 4.4 below the pivot. At the lowest point that is 33.2 - 27.7 - 4.4 = 1.1 m up,
  // just 0.2 above the platform of `base`. Check this sum before changing WH or the cabin's
  // height.
  kit.cyl([0, -4.4, 0], [1.2, 1.42], 1.15, 8, color)
  kit.under(-4.4, 1.2, 8, color)
}

export const wheel: BuildMoving = (node, add, { dw }) => {
  const center: Vec3 = [wheelHub(dw), WH.HY, 0]
  add(node, kit => base(kit.at(center[0], 0)))
  const places: number[] = []
  const tints: number[] = []
  // `rim` fills both lists while it builds, so this has to come before they are copied into the
  // bulbs' attributes.
  const turning = add(node, kit => rim(kit, places, tints))
  const lamps = materials().pts
  // A clone, since the lamps' material is shared and has no use for these tints. `tick` carries
  // its opacity and size over.
  const glow = Object.assign(lamps.clone(), { vertexColors: true, fog: false })
  glow.color.set('#fff')
  const bulbs = new BufferGeometry()
  bulbs.setAttribute('position', new BufferAttribute(new Float32Array(places), 3))
  bulbs.setAttribute('color', new BufferAttribute(new Float32Array(tints), 3))
  turning.add(new Points(bulbs, glow))

  // All cabins are one mesh, whose vertices move.
  const cabins = add(node, kit => {
    for (let k = 0; k < CABINS; k++) cabin(kit, CABIN_COLS[k % CABIN_COLS.length])
  })
  const { geometry } = cabins.children[0] as Mesh
  // Set by hand because the vertices are still bunched at the hub here, and culling by that small
  // sphere would drop cabins in view. The farthest point is about 32.1 m out; this allows 33.7.
  geometry.boundingSphere = new Sphere(new Vector3(), WH.PIN + 6)
  const { position } = geometry.attributes
  const rest = position.array.slice()
  // Numbers, not vertices, for one cabin. It holds only while each cabin has the same shape and
  // they are built one after another.
  const each = rest.length / CABINS
  const hairs = add(node, outline)
  const [{ geometry: lines, material }] = hairs.children as Mesh[]
  hairs.clear().add(new LineSegments(lines, material))
  // These three are built about the hub; the base already stands at its place on the ground.
  for (const part of [turning, cabins, hairs]) part.position.set(...center)
  let last = -1
  return {
    center,
    tick({ t, d, k, gone }) {
      turning.rotation.x = t * WHEEL_SPIN
      glow.opacity = lamps.opacity * (1 - gone)
      // Points know only their distance, not the scale of what they hang on.
      glow.size = lamps.size * k
      // Far away the cabins may lag by a quarter of a second, some 0.27 m at their speed. The rim
      // has been turned already, and a clock that jumps back still passes.
      if (t === last || (d > 1000 && Math.abs(t - last) < 0.25)) return
      last = t
      for (let c = 0; c < CABINS; c++) {
        // Minus, because a positive rotation about x lowers the angle of `wheelP`. At t = 40, a
        // quarter turn, cabin 5 has gone from the top to the +z side, along with its arm.
        const a = (c / CABINS) * TAU - t * WHEEL_SPIN
        const y = WH.PIN * Math.sin(a)
        const z = WH.PIN * Math.cos(a)
        for (let i = c * each; i < (c + 1) * each; i += 3) {
          // Shifted from the resting shape, not from the last picture, so no error adds up.
          // Nothing is rotated, so cabins stay upright and their normals stay right.
          position.array[i + 1] = rest[i + 1] + y
          position.array[i + 2] = rest[i + 2] + z
        }
      }
      position.needsUpdate = true
    },
  }
}
