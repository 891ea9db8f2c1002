// One person, from the soles to the crown. Every figure of the game comes from here.
import { type Buf, type Frame, fp, lin, type Rgb, type Vec3 } from '../../geometry'
import { box, cyl, ZP } from '../../shapes'
import { personClothPatch } from './cloth'
import { drawClothes, mirrored } from './clothes'
import { cap, drawHead } from './head'
import { personDeliveryHelmet } from './helmet'
import { type LoftRow, personLimb, personLoft } from './limbs'
import { CREAM, INK, type PersonLook, SHOE } from './look'
import { drawPersonSurface } from './surface'
import { personTorso, personWrist } from './torso'

const SIDES = [-1, 1] as const
const SCREEN = lin('#6f8990')

/** Where in its buffers a person lies: what bones are bound by. */
export interface DrawnPerson {
  /** the torso's first vertex; its faces follow in their order */
  torso: number
  /**
   * Vertices of `B`, with `end` excluded and the right hand (-x) first; a held phone is included.
   * Empty when `bodyOnly` is set.
   */
  personHands: { start: number; end: number; side: -1 | 1 }[]
}

/** @param S takes the shirt, where it has a colour of its own */
export function drawPerson(B: Buf, F: Frame, look: PersonLook, S: Buf = B): DrawnPerson {
  const limbs = look.bodyOnly ? [] : SIDES
  for (const side of limbs) drawLeg(B, F, side, look.pants)
  // `torso` has to be read before the clothes are drawn, and from `S`, which receives them. Where
  // `S` is `B`, the legs already lie in front of it.
  const drawn: DrawnPerson = { torso: S.nv, personHands: [] }
  drawClothes(B, S, F, look)
  drawHead(B, F, look)
  for (const side of limbs) {
    const first = B.nv
    drawHand(B, F, side, look)
    // Only for a caller who has set `personWeight`, as the passenger does. There 1 becomes the
    // weights [0, 0, 1, 0], the arm alone, and 0 the body alone, so the left hand stays still. It
    // must follow `drawHand`, since it fills from `first` to the end.
    B.personWeight?.fill(side < 0 ? 1 : 0, first)
    drawn.personHands.push({ start: first, end: B.nv, side })
  }
  if (look.cap) {
    drawPersonSurface(B, F, cap(), look.shirt)
    box(B, F, -0.07, 0.07, 1.706, 1.719, 0.079, 0.158, look.shirt)
  }
  if (look.deliveryHelmet) personDeliveryHelmet(B, F)
  if (look.skirt) cyl(B, F, 0, 0.51, 0, 0.201, 0.175, 0.4, 8, look.skirt, null, true)
  if (look.bag) BAGS[look.bag](B, F, look)
  return drawn
}

/** The right foot stands before the left one. */
function drawLeg(B: Buf, F: Frame, side: -1 | 1, color: Rgb): void {
  const z = side < 0 ? 0.065 : -0.035
  const foot = side < 0 ? -0.119 : 0.11
  // The feet stand unevenly, but the top row is the same on both sides and agrees with the
  // passenger's `HIP`. His skinning gives a leg what lies no higher than 0.6 and no further out
  // than 0.2: the knee reaches 0.103 + 0.065 = 0.168, the right shoe 0.119 + 0.063 = 0.182. Wider
  // ones would stay behind when he walks.
  const leg: LoftRow[] = [
    [foot, 0.075, z, 0.053, 0.061],
    [0.103 * side, 0.44, z - 0.012, 0.065, 0.07],
    [0.088 * side, 0.96, 0, 0.073, 0.079],
  ]
  const shoe: LoftRow[] = [
    [foot, 0.014, z + 0.031, 0.063, 0.132],
    [foot, 0.073, z + 0.018, 0.058, 0.118],
  ]
  personLoft(B, F, leg, color)
  personLoft(B, F, shoe, SHOE)
  box(B, F, foot - 0.043, foot + 0.043, 0.012, 0.023, z + 0.14, z + 0.165, CREAM, null, ZP)
}

function drawHand(B: Buf, F: Frame, side: -1 | 1, { skin, pose }: PersonLook): void {
  const holdsPhone = side < 0 && pose === 'phone'
  const wrist = personWrist(side, pose)
  // The hand goes on from the wrist, upwards when it holds the phone and downwards when it hangs.
  const [x, y, z] = [wrist[0], wrist[1] + (holdsPhone ? 0.071 : -0.088), wrist[2] + (holdsPhone ? 0.018 : 0.014)]
  personLimb(B, F, wrist, [x, y, z], 0.034, 0.03, skin, 'b')
  const thumb: Vec3[] = [
    [x - 0.021 * side, y - 0.014, z + 0.022],
    [x - 0.021 * side, y + 0.034, z + 0.022],
    [x - 0.02 * side, y + 0.01, z - 0.008],
    [x - 0.045 * side, y + 0.016, z + 0.022],
  ]
  drawTetrahedron(B, F, thumb, skin)
  if (!holdsPhone) return
  box(B, F, x - 0.038, x + 0.038, y - 0.028, y + 0.105, z - 0.005, z + 0.018, INK)
  box(B, F, x - 0.029, x + 0.029, y - 0.015, y + 0.09, z + 0.018, z + 0.02, SCREEN, null, ZP)
}

function drawTetrahedron(B: Buf, F: Frame, local: readonly Vec3[], color: Rgb): void {
  const points = local.map(([x, y, z]) => fp(F, x, y, z))
  points.forEach((opposite, i) => {
    const [a, b, c] = points.filter((_, k) => k !== i)
    // From the corner left out to a corner of the face: in a solid with volume this points
    // outwards, whatever the order of the points. It is taken after `fp`, so it already lies in
    // the frame's space.
    const out: Vec3 = [a[0] - opposite[0], a[1] - opposite[1], a[2] - opposite[2]]
    B.tri(a, b, c, out, color)
  })
}

/** height, and m from the middle, of the straps of a backpack */
const STRAP = [
  [1.02, 0.124],
  [1.2, 0.139],
  [1.315, 0.147],
  [1.4, 0.133],
  [1.445, 0.114],
]

type DrawBag = (B: Buf, F: Frame, look: PersonLook) => void

const BAGS: Readonly<Record<NonNullable<PersonLook['bag']>, DrawBag>> = {
  pack(B, F, look) {
    const { bagColor = SHOE } = look
    const rows: LoftRow[] = [
      [0, 0.965, -0.2, 0.135, 0.07],
      [0, 1.29, -0.2, 0.151, 0.087],
      [0, 1.355, -0.19, 0.109, 0.06],
    ]
    personLoft(B, F, rows, bagColor)
    const { cloth } = personTorso(look)
    // `slice(1)` shifts the index by one, so `STRAP[i]` is the row below. The first piece runs
    // from 1.02 to 1.2 high and from x = 0.114..0.134 to 0.129..0.149; neighbours share an edge.
    STRAP.slice(1).forEach(([y1, x1], i) => {
      const [y0, x0] = STRAP[i]
      const strap = [x0 - 0.01, y0, x0 + 0.01, y0, x1 + 0.01, y1, x1 - 0.01, y1]
      for (const side of SIDES) personClothPatch(B, F, cloth, mirrored(side, strap), bagColor, 0.009)
    })
  },

  tote(B, F, { bagColor = SHOE }) {
    const rows: LoftRow[] = [
      [0.29, 0.69, 0.005, 0.075, 0.088],
      [0.29, 0.98, 0.008, 0.08, 0.08],
    ]
    personLoft(B, F, rows, bagColor)
    // It starts below the bag's top edge at 0.98 and just before its front, so no gap shows
    // between them.
    personLimb(B, F, [0.29, 0.955, 0.096], [0.221, 1.382, 0.073], 0.009, 0.009, bagColor)
  },

  /** In the hand that is free. */
  case(B, F, { bagColor = SHOE, pose }) {
    // The phone is held on the -x side, so the case changes to the other.
    const x = pose === 'phone' ? 0.285 : -0.285
    const rows: LoftRow[] = [
      [x, 0.5, 0.046, 0.11, 0.06],
      [x, 0.711, 0.046, 0.11, 0.06],
    ]
    personLoft(B, F, rows, bagColor)
    // The handle begins 1 mm below the top of the case, so that the two join.
    box(B, F, x - 0.041, x + 0.041, 0.71, 0.748, 0.03, 0.06, bagColor)
  },
}
