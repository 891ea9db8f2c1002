// The insulated box on the e-bike's rack, with its straps, buckles and labels.
import { type BufferGeometry, Group, type Material, Mesh, MeshBasicMaterial, type Object3D } from 'three'
import { drawn, mixc, painted, tex, type Vec3, WHITE } from '../../geometry'
import type { Resources } from '../../resources'
import { hang } from '../people/rider-figure'
import { paintBoxLabel } from './box-label'
import {
  between,
  type ModelBatch,
  modelBatch,
  paddedBoxGeometry,
  panelGeometry,
  roundedOutline,
  towards,
  turn,
  Y,
} from './shape-kit'

const TRIM = '#1d232b'
const ALLOY = '#73807b'
/**
 * Factors for x or z that place a part on both sides of the middle.
 */
const SIDES = [-1, 1]

export interface DeliveryBox {
  /** a sticker lies on it */
  lid: Object3D
}

function paintGrain(g: CanvasRenderingContext2D): void {
  // The texture multiplies the material's colour, so it is almost white and one picture serves
  // both cloth and accent.
  g.fillStyle = '#eef0ef'
  g.fillRect(0, 0, 128, 128)
  // The dark marks start at x = 0 in the row y = 0 and at x = 2 in the row y = 2; the light ones
  // fill the places between. The pattern repeats every 4 pixels, which divides 128, so opposite
  // edges match.
  for (const [first, color] of [[0, 'rgba(29,35,43,.04)'] as const, [2, 'rgba(255,255,255,.035)'] as const]) {
    g.fillStyle = color
    for (let y = 0; y < 128; y += 2) for (let x = (y + first) % 4; x < 128; x += 4) g.fillRect(x, y, 1, 2)
  }
}

/** A band around the box, 1 cm thick. */
const band = (w: number, d: number, h: number): BufferGeometry =>
  drawn(B => {
    // The corner radius shrinks with the outline, from 0.026 to 0.016, which keeps the band
    // equally thick round the corners.
    const [outer, inner] = [0, 0.01].map(less => roundedOutline(w / 2 - less, d / 2 - less, 0.026 - less, 3))
    // Around its cross-section: up the outside, over the top, down the inside.
    const edges = [outer, outer, inner, inner].map((line, j) =>
      line.map(([x, z]): Vec3 => [x, j % 3 ? h / 2 : -h / 2, z]),
    )
    // The fourth edge joins the first again, which closes the underside.
    edges.forEach((edge, j) => {
      const next = edges[(j + 1) % 4]
      for (let i = 0; i < edge.length; i++) {
        const k = (i + 1) % edge.length
        // The corner order decides which way the faces look: walking the edges or the outline the
        // other way would turn the band inside out.
        B.quad(edge[i], next[i], next[k], edge[k], null, WHITE)
      }
    })
  }, '')

function rack(b: ModelBatch): void {
  b.box([0, -0.01, 0], [0.54, 0.028, 0.5], ALLOY)
  b.box([0, 0.015, 0], [0.53, 0.022, 0.47], TRIM)
  for (const s of SIDES) {
    // The strut is a box centred halfway between its ends and turned along them; they lie 0.44 m
    // apart.
    const low: Vec3 = [s * 0.15, -0.3, 0.26]
    const high: Vec3 = [s * 0.2, -0.025, -0.08]
    b.box(mixc(low, high, 0.5), [0.022, between(low, high), 0.022], ALLOY, towards(low, high, Y))
    b.box([s * 0.22, -0.02, 0], [0.022, 0.08, 0.5], TRIM)
  }
}

function walls(b: ModelBatch, cloth: Material, accent: Material): void {
  b.round([0, 0.047, 0], [0.54, 0.025, 0.48], 0.01, cloth)
  for (const s of SIDES) {
    // The outer faces lie at 0.2575 + 0.0125 = 0.27 m in x and 0.24 m in z. The bands, straps and
    // markings are measured from there.
    b.round([s * 0.2575, 0.255, 0], [0.025, 0.43, 0.48], 0.01, cloth)
    b.round([0, 0.255, s * 0.2275], [0.49, 0.43, 0.025], 0.01, cloth)
    // With a radius of 0.01 these reach x = 0.27 and z = 0.24, flush with the walls whose corners
    // they cover.
    for (const z of [-0.23, 0.23]) b.cylinder([s * 0.26, 0.25, z], 0.01, 0.412, 20, TRIM, towards([0, 0, 0], [0, 1, 0]))
  }
  // Half of 0.546 is 0.273, so the band stands 3 mm proud of the wall; in the same plane the two
  // would flicker. The zip's band stands out only 2 mm, so this one covers it where their heights
  // overlap.
  b.append(band(0.546, 0.486, 0.055), [0, 0.422, 0], accent)
  b.append(band(0.548, 0.488, 0.024), [0, 0.057, 0], TRIM)
  // The zip and its lock
  b.append(band(0.544, 0.484, 0.018), [0, 0.454, 0], TRIM)
  b.box([0.238, 0.425, -0.249], [0.013, 0.033, 0.007], ALLOY)
  b.box([0.238, 0.407, -0.253], [0.009, 0.022, 0.007], TRIM)
}

function straps(b: ModelBatch): void {
  for (const s of SIDES) {
    for (const x of [-0.167, 0.167]) {
      // Strap, buckle, handle and grip each reach further out than the one before: 0.247, 0.2665,
      // 0.272 and 0.2765 m.
      b.box([x, 0.263, s * 0.243], [0.028, 0.25, 0.008], TRIM)
      b.box([x, 0.367, s * 0.254], [0.028, 0.025, 0.025], TRIM)
    }
    // Handles at both ends
    b.box([0, 0.371, s * 0.264], [0.354, 0.022, 0.016], TRIM)
    b.box([0, 0.371, s * 0.267], [0.19, 0.027, 0.019], TRIM)
    // What holds it to the rack
    b.box([s * 0.274, 0.15, 0], [0.009, 0.22, 0.035], TRIM)
    b.box([s * 0.286, -0.028, 0], [0.03, 0.018, 0.035], TRIM)
    b.box([s * 0.284, 0.094, 0], [0.017, 0.037, 0.053], ALLOY)
    b.box([s * 0.295, 0.094, 0], [0.01, 0.02, 0.028], TRIM)
  }
}

function markings(b: ModelBatch, reflective: Material, print: Material): void {
  b.box([0, 0.121, -0.244], [0.462, 0.04, 0.007], TRIM)
  b.box([0, 0.121, -0.249], [0.439, 0.025, 0.004], reflective)
  // The bike faces +z, so -z is the back. The word is 0.23 m wide and ends at x = 0.115, clear of
  // the straps, which begin at 0.153.
  b.append(panelGeometry(0.23, 0.105), [0, 0.28, -0.247], print, turn(Y, Math.PI))
  for (const s of SIDES) {
    // Its face at 0.2765 m stays behind that of the strap at 0.2785 m, so the strap crosses over
    // it.
    b.box([s * 0.274, 0.124, 0], [0.005, 0.024, 0.35], reflective)
    // Just before the strap, which would cut into the word.
    b.append(panelGeometry(0.19, 0.087), [s * 0.279, 0.28, 0], print, turn(Y, (s * Math.PI) / 2))
  }
}

export function buildBox(resources: Resources, bike: Object3D): DeliveryBox {
  const picture = (w: number, h: number, paint: typeof paintGrain) => resources.keep(tex(painted(w, h, paint)))
  const grain = picture(128, 128, paintGrain)
  const label = picture(256, 128, g => paintBoxLabel(g, 256, 128, 0))
  const [cloth, accent] = ['#272c34', '#ea7737'].map(color => resources.keep(resources.lit({ color, map: grain })))
  // Without depth writing, the empty parts of the panel do not hide what is drawn after it.
  const print = resources.keep(resources.lit({ map: label, transparent: true, depthWrite: false }))
  // The measures in the helpers above count from this point on the rack, not from the ground.
  const box = hang(bike, new Group(), 0, 0.82, -0.7)
  modelBatch(resources, box, b => {
    rack(b)
    walls(b, cloth, accent)
    straps(b)
    markings(b, resources.keep(new MeshBasicMaterial({ color: '#c4d1d4' })), print)
  })
  // A mesh of its own, so that it can be handed out. It is 0.557 m wide against 0.548 m for the
  // widest band, and so overhangs it by 4.5 mm on either side.
  const lid = hang(box, new Mesh(resources.keep(paddedBoxGeometry(0.557, 0.05, 0.494, 0.018, 0.002)), accent), 0, 0.482)
  return { lid }
}
