// The windmill among its rows of flowers, in the middle of a loop. +z points to the loop's neck.
import { rng } from '../../core/random'
import type { Rgb, Vec3 } from '../geometry'
import { ALL5, BOT, TOP, XN, XP, ZP } from '../shapes'
import { ALONG_Z, beam, rod } from './bars'
import { around, both, CAP, type Finish, type Kit, patch, polar, polygon, SIDES, type Span, skin, TAU } from './kit'
import type { BuildMoving } from './moving'
import { COL, FLOWER_COLS, MILL_E } from './palette'
import { bench, lamp, lawn, railX, railZ, tree } from './props'

/** m before scaling: plinth, tower, its radius below and above, a sail, the gallery's height and radius */
const MILL = { BASE: 3.2, TOP: 17.5, R0: 5.6, R1: 3.7, SAIL: 13.2, GY: 5, GR: 6.9, SCALE: 1.35 }
/**
 * In the mill's own metres. The spars reach 13.7 from here, down to 6.8, and so clear the
 * gallery's posts, which end at 6.35.
 */
const HUB: Vec3 = [0, 20.5, 5.6]
/** m: the field's largest radius, the clearing at the mill, half the boardwalk */
const FIELD = 92
const CLEAR = 15
const WALK = 1.9
/** rad/s */
const SAIL_SPIN = TAU / 14
/** from an octagon's axis to the middle of a wall, by its radius */
const FACE = Math.cos(TAU / 16)
const BOARDS = skin('wood', 3.2)

function flowerRows(kit: Kit, R: number): void {
  // Rows are 4.6 wide with paths of 1.5 between them. For R = 92 the row k = 14 would run from
  // 88.8 to 90, too narrow, so there are 14 on each side.
  for (let k = 0; ; k++) {
    const inner = WALK + 1.5 + 6.1 * k
    const outer = Math.min(inner + 4.6, R - 2)
    if (outer - inner < 1.5) return
    // The bed's outer corners lie on the circle R. `outer` stays 2 m short of R, which keeps the
    // root above zero.
    const half = Math.sqrt(R * R - outer * outer)
    const gaps: Span[] = []
    // Room for the platform at z = -58 and its steps. Only the first row, from x = 3.4, comes that
    // close.
    if (inner < 9) gaps.push([-67, -49])
    // The clearing's chord at the row's inner edge: ±14.6 for the first row, ±11.6 for the second.
    // Gaps must be added in order of rising z, since the loop below passes along them once.
    if (inner < CLEAR) gaps.push(both(Math.sqrt(CLEAR * CLEAR - inner * inner)))
    let z = -half
    // The empty gap at `half` closes the last bed. The first row of a large field becomes -91.7 to
    // -67, -49 to -14.6 and 14.6 to 91.7.
    for (const [from, to] of [...gaps, [half, half]]) {
      const bed: Span = [z, Math.min(from, half)]
      z = Math.max(z, to)
      // Also skips beds of negative length, which arise where a gap begins before the row does.
      if (bed[1] - bed[0] < 1) continue
      for (const s of SIDES) {
        const x: Span = s < 0 ? [-outer, -inner] : [inner, outer]
        kit.box(x, [0, 0.42], bed, FLOWER_COLS[(s < 0 ? k + 3 : k) % 6], skin('flowers', 3, { faces: TOP }))
        kit.box(x, [0, 0.42], bed, COL.bed, { faces: ALL5 & ~TOP })
      }
    }
  }
}

export function flowerField(kit: Kit, { rEdge }: { rEdge?: number }): void {
  const r = rEdge || 146
  // The 40 m outside the flowers hold the ring of trees, which reaches R + 19.
  const R = Math.min(FIELD, r - 40)
  lawn(kit, r)
  flowerRows(kit, R)
  kit.box(both(WALK), [0.05, 0.3], [-R - 4, r - 1], COL.deck, BOARDS)
  kit.fan(polygon(14.5, 20), 0.06, COL.pave, skin('stone', 2.4))
  const platform = kit.at(0, -58)
  platform.box(both(3.2), [2.1, 2.4], both(3.2), COL.deck, { ...BOARDS, faces: ALL5 | BOT })
  for (const s of SIDES) {
    for (const z of both(2.9)) platform.box(around(s * 2.9, 0.15), [0, 2.1], around(z, 0.15), COL.millWood)
    railZ(platform, both(3.1), 2.4, s * 3.1)
  }
  railX(platform, both(3.1), 2.4, -3.1)
  // Eight steps, with tops from 2.4 down to 0.3, on the one side that has no rail.
  for (let k = 0; k < 8; k++) platform.box(both(1.1), [0, 2.4 - 0.3 * k], [3.2 + 0.35 * k, 3.55 + 0.35 * k], COL.deck)
  for (let k = 0.5; k < 4; k++) bench(kit.at(...polar(12.8, (k * TAU) / 4), ((k + 1) * TAU) / 4), 0, 0.45)
  for (let z = 21; z < r - 5; z += 22) for (const s of SIDES) lamp(kit, s * 2.5, 0, s < 0 ? z : z + 11, 3.6)
  for (let z = 21; z < R + 2; z += 22) lamp(kit, 2.5, 0, -z, 3.6)
  const random = rng(53)
  for (let k = 0; k < 26; k++) {
    const a = (k / 26) * TAU + 0.06
    // Leaves out the trees near x = 0, where the boardwalk runs: two of the 26, k = 6 and k = 19.
    if (Math.abs(Math.cos(a)) >= 0.1) tree(kit, polar(R + 9 + 5 * (k % 3), a), 0.9 + 0.45 * random(), random)
  }
}

function body(kit: Kit): void {
  const { BASE, R0, R1, GY, GR } = MILL
  // Turned by half a wall, so that flat walls and not corners face the axes. Door and windows,
  // placed in the unturned kit, depend on it.
  const turned = kit.at(0, 0, TAU / 16)
  const octagon = ([y0, y1]: Span, r: Span, color: Rgb, finish: Finish) =>
    turned.cyl([0, y0, 0], r, y1 - y0, 8, color, finish)
  octagon([-10, BASE], [7.2, 7], COL.brick, skin('brick', 2.6))
  octagon([BASE, BASE + 0.25], [7, R0 + 0.1], COL.concrete, CAP)
  octagon([BASE + 0.25, MILL.TOP], [R0, R1], COL.mill, skin('shingle', 1.8))
  octagon([GY, GY + 0.3], [GR, GR], COL.wood, skin('wood', 2.4))
  turned.fan(polygon(GR, 8), GY + 0.3, COL.wood, skin('wood', 2.4))
  turned.under(GY, GR, 8, COL.millWood)
  for (let k = 0; k < 8; k++) {
    const wall = kit.at(0, 0, (k * TAU) / 8)
    // A corner of the handrail. Running from -z to z on each of eight walls, the rails meet there.
    const [x, z] = polar(GR - 0.25, TAU / 16)
    for (const post of both(z / 2)) wall.box(around(x, 0.07), [GY + 0.3, GY + 1.35], around(post, 0.07), COL.millWood)
    beam(wall, [x, GY + 1.3, -z], [x, GY + 1.3, z], 0.12, COL.millWood)
    beam(wall, [(R0 - 0.15) * FACE, GY - 2.2, 0], [(GR - 0.5) * FACE, GY, 0], 0.22, COL.millWood)
  }
  const door = 7 * FACE
  kit.box(both(1.15), [0, 2.7], [door - 0.05, door + 0.12], COL.millWood, { faces: ZP | TOP | XP | XN })
  kit.box(both(0.9), [0.1, 2.45], [door + 0.1, door + 0.16], COL.dark, { faces: ZP })
  for (const [y, quarter] of [
    [11.5, 0],
    [11.5, 2],
    [14.6, 1],
    [8.6, -1],
    [14.6, -1],
  ]) {
    // The tower narrows with height, so each window needs its own distance: at y = 11.5 the radius
    // is 4.5, the wall's middle 4.15 and the frame's 4.23.
    const r = (R0 + ((R1 - R0) * (y - BASE)) / (MILL.TOP - BASE)) * FACE + 0.08
    const wall = kit.at(0, 0, (-quarter * TAU) / 4)
    wall.box(both(0.55), around(y, 0.75), around(r, 0.1), COL.millWood, { faces: ZP | TOP })
    wall.box(both(0.4), around(y, 0.6), [r + 0.08, r + 0.14], COL.glass, { glow: MILL_E, faces: ZP })
  }
  octagon([MILL.TOP, MILL.TOP + 1.4], [R1 + 0.6, R1 - 0.2], COL.millCap, skin('shingle', 1.4))
  octagon([MILL.TOP + 1.4, MILL.TOP + 3.4], [R1 - 0.2, 0.5], COL.millCap, skin('shingle', 1.4, CAP))
  turned.under(MILL.TOP, R1 + 0.6, 8, COL.millWood)
  kit.cyl([0, MILL.TOP + 3.4, 0], [0.45, 0.04], 1.2, 6, COL.gold)
  // Ends at z = 5, exactly where the sails' shaft begins, 0.6 behind HUB.
  kit.box(both(1.1), around(HUB[1], 1.1), [1, HUB[2] - 0.6], COL.millCap, { faces: ALL5 | BOT })
}

/** About their hub. */
function sails(kit: Kit): void {
  const { SAIL } = MILL
  for (let k = 0.5; k < 4; k++) {
    const [c, s] = polar(1, (k * TAU) / 4)
    // r runs along the sail, w across it, z forward. The cloth lies 0.32 before the spar.
    const Q = (r: number, w: number, z = 0.32): Vec3 => [c * r - s * w, s * r + c * w, z]
    const bar = (a: Vec3, b: Vec3, size: number) => beam(kit, a, b, size, COL.millWood, { ref: ALONG_Z })
    bar(Q(-0.6, 0, 0), Q(SAIL + 0.5, 0, 0), 0.45)
    // The tile repeats every 4.4 m along the sail, so 10.9 m take about 2.5 of them.
    kit.sheet(
      [Q(2.3, 0.3), Q(SAIL, 0.3), Q(SAIL, 2.6), Q(2.3, 2.6)],
      ALONG_Z,
      COL.white,
      { tile: 'sail' },
      patch(0, (SAIL - 2.3) / 4.4, 0, 1),
    )
    bar(Q(2.3, 2.6), Q(SAIL, 2.6), 0.14)
    for (const [r, size] of [
      [SAIL, 0.14],
      [2.3, 0.14],
      [(2.3 + SAIL) / 2, 0.1],
    ])
      bar(Q(r, -0.1), Q(r, 2.6), size)
  }
  rod(kit, [0, 0, -0.6], [0, 0, 0.9], [0.85, 0.6], 10, COL.millWood, CAP)
}

export const windmill: BuildMoving = (node, add) => {
  const mill = add(node, body)
  mill.scale.setScalar(MILL.SCALE)
  // A child of the scaled mill, so HUB and the sails are scaled with it and keep to the tower.
  const turning = add(mill, sails)
  turning.position.set(...HUB)
  return {
    center: [0, 12 * MILL.SCALE, 0],
    tick({ t }) {
      // Minus turns them clockwise for someone who looks at the door.
      turning.rotation.z = -t * SAIL_SPIN
    },
  }
}
