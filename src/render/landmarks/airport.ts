// The airport. It is laid out by radius and angle about the middle of the loop, so that its front follows the road.
import { DOWN, fp, type Rgb, UP, type Vec3 } from '../geometry'
import { facade } from '../look/atlases/facade-atlas'
import { venueCell } from '../look/materials'
import { SHOP_STOREY } from '../look/shaders/facade-patch'
import { ALL5, BOT, direction, ENDS, textQ, XN } from '../shapes'
import { around, both, CAP, FINE, type Finish, type Kit, patch, polar, SIDES, type Span } from './kit'
import { AIR_E, COL, SIGN_E } from './palette'
import { lamp } from './props'

/**
 * Picks the lettering for the sign on the roof, through `venueCell`.
 */
const NAME = '落霞机场'
/** m: the eaves, the apron's depth, and how far walls hang down, for the far ground falls away */
const H = 15
const APRON = 130
/**
 * Negative, for it is a height: outer walls run from 16 m below the kit's ground up to their top.
 */
const SKIRT = -16
/** half-angles of hall, forecourt, canopy and apron */
const TH = 0.5
const THP = 0.62
/**
 * `wall` compares its half-angle with this very constant to choose the number of pieces, so a
 * canopy wall has to be given THC itself.
 */
const THC = 0.42
const THA = 0.78

/**
 * Angle 0 lies along +x, and z grows with the angle. With r = -1 and y = 0 the result is a unit
 * vector towards the middle, which is how `ring` and `windows` get their directions.
 */
const point = (r: number, a: number, y: number): Vec3 => [r * Math.cos(a), y, r * Math.sin(a)]

/** A band of n pieces. It faces a direction, or the middle (-1), or away from it (1). */
function ring(
  kit: Kit,
  [r0, r1]: Span,
  half: number,
  [y0, y1]: Span,
  n: number,
  color: Rgb,
  facing: Vec3 | number,
  finish: Finish = {},
): void {
  // Pieces are flat, so bands that meet along an edge need the same n, or their chords part. The
  // hall's 24 pieces over 2 × 0.5 rad are 0.042 rad each, about 5.2 m at a radius of 126.
  const step = (2 * half) / n
  for (let j = 0; j < n; j++) {
    const [a, b] = [j * step - half, (j + 1) * step - half]
    // A number is turned into a level direction at the middle of the piece, so that the facing
    // follows the curve; a vector such as UP holds for the whole band.
    const out = typeof facing === 'number' ? point(facing, a + step / 2, 0) : facing
    kit.face([point(r0, a, y0), point(r0, b, y0), point(r1, b, y1), point(r1, a, y1)], out, color, finish)
  }
}

/** The walls at both ends of a band. */
function ends(kit: Kit, half: number, [r0, r1]: Span, top: number, color: Rgb): void {
  // In a kit turned by the angle, local x is the radius, so r0 and r1 serve as plain x
  // coordinates.
  for (const s of SIDES)
    kit.at(0, 0, s * half).face(
      [
        [r0, SKIRT, 0],
        [r1, SKIRT, 0],
        [r1, top, 0],
        [r0, top, 0],
      ],
      [0, 0, s],
      color,
    )
}

function mullions(kit: Kit, r: number, perHalf: number, size: number, y: Span, color: Rgb): void {
  // Both ends count: perHalf = 24 gives 49 posts, 0.0208 rad apart. That is half a piece of the
  // glass wall, so posts stand at the edges and the middle of its pieces, between the shop
  // windows.
  for (let i = -perHalf; i <= perHalf; i++)
    kit.at(0, 0, (i * TH) / perHalf).box(around(r, size / 2), y, both(size / 2), color, FINE)
}

/** Level and upright bands. */
const bandsOf = (kit: Kit) => ({
  floor: (r: Span, half: number, y: number, n: number, color: Rgb, finish?: Finish, out = UP) =>
    ring(kit, r, half, [y, y], n, color, out, finish),
  // One radius twice makes the band upright, as one height twice makes `floor` level. The canopy's
  // 18 pieces and the 24 of the other bands match the counts that their floors are given.
  wall: (r: number, half: number, y: Span, color: Rgb, finish?: Finish, facing = -1) =>
    ring(kit, [r, r], half, y, half === THC ? 18 : 24, color, facing, finish),
})

function forecourt(kit: Kit, RE: number, R0: number): void {
  const { floor, wall } = bandsOf(kit)
  floor([RE - 0.3, R0], THP, 0.17, 24, COL.pave)
  // 1 cm above the paving, since two surfaces at the same height would flicker through each other.
  floor([RE + 3.2, RE + 3.6], THC, 0.18, 18, COL.white, FINE)
  wall(R0, THP, [SKIRT, 0.17], COL.concrete)
  ends(kit, THP, [RE, R0], 0.17, COL.concrete)
  floor([RE - 2.5, R0], THC, 7.6, 18, COL.white)
  // The canopy is two sheets 0.3 m apart. This lower one faces down and glows; the wall after it
  // closes the front edge.
  floor([RE - 2.5, R0], THC, 7.3, 18, COL.white, { glow: AIR_E }, DOWN)
  wall(RE - 2.5, THC, [7.3, 7.6], COL.roofBlue, { glow: SIGN_E })
  // The columns run from -0.38 to 0.376 rad, inside the canopy's 0.42, and end at 7.32, just
  // within its underside at 7.3.
  for (let i = 0; i < 10; i++) kit.cyl(point(RE + 1.5, -0.38 + 0.084 * i, 0.17), [0.32, 0.32], 7.15, 8, COL.white)
  for (const s of SIDES) lamp(kit, ...point(R0 - 3, s * (THP - 0.06), 0.17), 6)
}

/** A lit hall behind glass, towards the middle: two of the facade atlas' shop windows to each piece of the wall. */
function windows(kit: Kit, r: number, [y0, y1]: Span): void {
  const pieces = 24
  const step = (2 * TH) / pieces
  for (let j = 0; j < pieces; j++) {
    const [a, b] = [j * step - TH, (j + 1) * step - TH]
    const corners = [point(r, a, y0), point(r, b, y0), point(r, b, y1), point(r, a, y1)] as const
    // The quad goes straight to the builder F to name an atlas rectangle, so points and direction
    // have to be brought into the kit's frame here.
    const [p, q, s, t] = corners.map(corner => fp(kit.F, ...corner))
    // Two windows take half of u, so the atlas picture is four windows wide, and one storey is a
    // quarter of v. Over 24 pieces u runs on to 12 and thus counts on the picture repeating.
    const uv = patch(j / 2, (j + 1) / 2, SHOP_STOREY / 4, (SHOP_STOREY + 1) / 4)
    kit.to.F.quad(
      p,
      q,
      s,
      t,
      direction(kit.F, ...point(-1, a + step / 2, 0)),
      COL.glass,
      null,
      uv,
      facade.rect('podium'),
    )
  }
}

function hall(kit: Kit, R0: number, R1: number): void {
  const { wall } = bandsOf(kit)
  windows(kit, R0, [0.17, 7.2])
  mullions(kit, R0 - 0.12, 24, 0.24, [0.17, 7.2], COL.steel)
  wall(R0 - 0.14, TH, [3.3, 3.55], COL.steel, FINE)
  windows(kit, R0, [7.2, H])
  // Covers the joint of the two rows of windows at 7.2.
  wall(R0 - 0.2, TH, [7.1, 7.5], COL.wheelWhite)
  wall(R1, TH, [SKIRT, H], COL.concrete, {}, 1)
  ends(kit, TH, [R0, R1], H, COL.wheelWhite)
}

function roof(kit: Kit, R0: number, R1: number): void {
  const { floor, wall } = bandsOf(kit)
  const eaves = TH + 0.03
  // Half a sine wave: 15 m at k = 0 and k = 8, 19 m at k = 4.
  const arch = (k: number) => H + 4 * Math.sin((Math.PI * k) / 8)
  for (let k = 0; k < 8; k++) {
    // Eight strips of 6 m run from R0 - 4 to R0 + 44. That equals R1 + 2 only while the hall is 42
    // m deep; with another depth the arch no longer ends at the rear edge drawn below.
    const [a, b] = [R0 - 4 + 6 * k, R0 + 2 + 6 * k]
    ring(kit, [a, b], eaves, [arch(k), arch(k + 1)], 24, COL.wheelWhite, UP)
    // The arch is closed, or the sky would show through the roof from the road.
    for (const s of SIDES)
      kit.at(0, 0, s * eaves).face(
        [
          [a, H - 1, 0],
          [b, H - 1, 0],
          [b, arch(k + 1), 0],
          [a, arch(k), 0],
        ],
        [0, 0, s],
        COL.wheelWhite,
      )
  }
  wall(R0 - 4, eaves, [H - 1, H], COL.roofBlue, { glow: SIGN_E })
  floor([R0 - 4, R1 + 2], eaves, H - 1, 24, COL.wheelWhite, {}, DOWN)
  wall(R1 + 2, eaves, [H - 1, H], COL.roofBlue, {}, 1)
  // Without the builder V there is no lettering, and the board is left out with it.
  if (!kit.to.V) return
  kit.box([R0 - 4.1, R0 - 3.7], [H, H + 4.4], both(11.5), COL.roofBlue, { glow: SIGN_E })
  // Stands 0.15 m before the board, turned by a quarter so that it reads from the middle of the
  // loop.
  textQ(kit.to.V, kit.at(R0 - 4.25, 0, Math.PI / 2).F, venueCell(NAME), -11, 11, H + 0.6, H + 4, 0, COL.white)
}

/** Its tail points along +x. */
function airliner(kit: Kit, livery: Rgb): void {
  // The bottom face is added because the hull is off the ground and its belly can be seen.
  const closed = { faces: ALL5 | BOT }
  kit.box([-15, 16], [2.2, 5.8], both(2), COL.hull, closed)
  // Wider and lower than the box before it; the two together give the hull bevelled edges.
  kit.box([-15, 16], [2.6, 5.4], both(2.4), COL.hull, closed)
  kit.box([-18.5, -15], [2.7, 5.1], both(1.6), COL.hull, closed)
  kit.box([16, 20.5], [3.4, 5.6], both(1.2), COL.hull, closed)
  // Stands out 0.05 m from the hull's sides, and stops 0.1 m short of its ends.
  kit.box([-14.9, 15.9], [3.5, 3.9], both(2.45), livery)
  kit.box(both(13), [4.5, 4.85], both(2.45), COL.dark, { fine: true, faces: ENDS })
  kit.box([-18.3, -16.6], [4.4, 5], both(1.62), COL.dark, { fine: true, faces: ENDS | XN })
  for (const k of SIDES) {
    kit.sheet(
      [
        [-3, 3.2, 2.3 * k],
        [5, 3.2, 2.3 * k],
        [10, 3.6, 17 * k],
        [7, 3.6, 17 * k],
      ],
      UP,
      COL.hull,
    )
    // The wing's leading edge is at x = -0.35 here, so the engine sticks out before it.
    kit.box([-6, -0.5], [1.4, 3.2], around(6.2 * k, 1.2), COL.steel)
    kit.sheet(
      [
        [16.5, 5.2, k],
        [20, 5.2, k],
        [21.5, 5.4, 6.5 * k],
        [19.5, 5.4, 6.5 * k],
      ],
      UP,
      COL.hull,
    )
    kit.cyl([1, 0, 2.6 * k], [0.3, 0.3], 2.2, 6, COL.dark)
  }
  kit.cyl([-13, 0, 0], [0.25, 0.25], 2.6, 6, COL.dark)
  kit.sheet(
    [
      [14, 5.6, 0],
      [20, 5.6, 0],
      [22, 13, 0],
      [19, 13, 0],
    ],
    [0, 0, 1],
    livery,
  )
}

/** Two stand at jet bridges, the third beyond the hall's end. */
function airliners(kit: Kit, R1: number): void {
  for (const a of [-0.2, 0.17, 0.66]) {
    // Turned by its angle, the stand has its -x, and so the nose, towards the hall; x = -31 is the
    // hall's rear wall.
    const stand = kit.at(...polar(R1 + 31, a), a)
    airliner(stand, a < TH ? COL.hull2 : COL.red)
    // 0.66 lies beyond the hall's 0.5, where no wall could hold a bridge.
    if (a > TH) continue
    // From the wall to the front door region of the hull, whose side at z = -2.4 it overlaps by
    // 0.1 m.
    stand.box([-31, -15], [4.4, 6.9], [-4.9, -2.3], COL.steel)
    stand.cyl([-20, 0, -3.6], [0.35, 0.35], 4.4, 6, COL.dark)
    stand.box([-21, -19], [0, 0.8], [-4.4, -2.8], COL.dark, FINE)
  }
}

function airfield(kit: Kit, R1: number): void {
  const far = R1 + APRON
  // `ring` is called directly because `wall` would cut 24 pieces, while the apron's surface and
  // its edges share 32.
  ring(kit, [R1, far], THA, [0.06, 0.06], 32, COL.concrete, UP)
  ring(kit, [far, far], THA, [SKIRT, 0.06], 32, COL.concrete, 1)
  ring(kit, [R1, R1], THA, [SKIRT, 0.06], 32, COL.concrete, -1)
  ends(kit, THA, [R1, far], 0.06, COL.concrete)
  ring(kit, [R1 + 52, R1 + 52.6], THA - 0.05, [0.07, 0.07], 32, COL.gold, UP, FINE)
  const control = (y: number) => point(R1 + 70, 0.48, y)
  // The tower is stacked by hand: where a part starts is the last start plus the last height, as
  // in 3 + 31 = 34 and 34 + 1.4 = 35.4. A new height moves all parts above it.
  kit.cyl(control(0.06), [4.5, 4.5], 3, 12, COL.concrete, CAP)
  kit.cyl(control(3), [2.6, 2.1], 31, 12, COL.wheelWhite)
  kit.at(...polar(R1 + 70, 0.48)).under(34, 4.2, 12, COL.wheelWhite)
  kit.cyl(control(34), [4.2, 5.6], 1.4, 12, COL.wheelWhite)
  kit.cyl(control(35.4), [5.6, 5], 4.4, 12, COL.glass, { glow: AIR_E })
  kit.cyl(control(39.8), [5.8, 1.2], 1.6, 12, COL.dark, CAP)
  kit.cyl(control(41.4), [0.15, 0.08], 5, 5, COL.dark)
  for (const s of SIDES) for (const r of [R1 + 10, far - 10]) lamp(kit, ...point(r, s * (THA - 0.06), 0.06), 14)
}

/** @param rc m from the origin back to the loop's middle */
export function airport(roadside: Kit, { rc }: { rc?: number }): void {
  // A missing radius and 0 both become 113, which puts the front at 126 and the rear wall at 168.
  const r = rc || 113
  // From here on the kit's origin is the middle of the loop, as the radii and angles of all parts
  // require.
  const kit = roadside.at(-r, 0)
  const [front, back] = [r + 13, r + 55]
  forecourt(kit, r - 1, front)
  // The larger parts are handed over as separate jobs. They take nothing from one another but the
  // radii.
  kit.to.later(() => hall(kit, front, back))
  kit.to.later(() => roof(kit, front, back))
  kit.to.later(() => airfield(kit, back))
  kit.to.later(() => airliners(kit, back))
}
