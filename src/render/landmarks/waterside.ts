// The pier and the lighthouse. Their origin lies beside the sidewalk, and x runs towards the water.
import { rng } from '../../core/random'
import { DOWN } from '../geometry'
import { ico, TOP, ZN, ZP } from '../shapes'
import { around, both, CAP, FINE, type Kit, PLASTER, polar, polygon, SIDES, skin, TAU } from './kit'
import { BEAM_E, COL, DECK_E } from './palette'
import { boat, hut, lamp, railX, railZ, WATER_Y } from './props'

const DECK = 0.35

export function pier(kit: Kit, { dw }: { dw?: number }): void {
  // A missing or zero `dw` counts as 40, which gives an end at 85 and a head from 77. The floor of
  // 18 keeps the pier beyond the paving.
  const end = Math.max(18, dw || 40) + 45
  const head = end - 8
  kit.box([0, 18], [-0.2, 0.16], both(13), COL.pave)
  for (const s of SIDES)
    kit.box([0, 18], [0.16, 0.2], around(s * 12.8, 0.2), COL.curb, { faces: TOP | (s < 0 ? ZN : ZP) })
  hut(
    kit,
    [4, 12],
    [0.16, 3.4],
    [-10, -3],
    { color: COL.roofBlue, h: 1.4, eaves: [0.6, 0.6] },
    { y: [0.6, 2.8], z: [-9.4, -3.6], glow: DECK_E },
  )
  // Turned a quarter, so that the planks lie across the way.
  const crosswise = kit.at(0, 0, -Math.PI / 2)
  // In this turned frame x lies across the pier and z runs out along it, so the spans swap places.
  crosswise.box(both(2.6), [DECK - 0.3, DECK], [16, head], COL.deck, skin('wood', 3.6))
  crosswise.box(both(11), [DECK - 0.3, DECK], [head, end], COL.deck, skin('wood', 3.6))
  // Dark strips stand in for the gaps between planks. With the skin the condition fails at once
  // and none are drawn, as the picture brings the grain.
  for (let x = 16.5; x < head && !kit.skinned; x += 1.2) {
    kit.box(around(x, 0.04), [DECK, DECK + 0.005], both(2.6), COL.deckDk, { faces: TOP, fine: true })
  }
  // From -4 up to 0.05, which is exactly the underside of the deck. A change to DECK or WATER_Y
  // needs a new length here.
  const pile = (x: number, z: number) => kit.cyl([x, WATER_Y - 1.8, z], [0.22, 0.22], 4.05, 6, COL.pile)
  for (const s of SIDES) {
    for (let x = 18; x < end; x += 5) pile(x, s * 2.3)
    for (const back of [7, 3.5, 0]) for (const z of [3, 9]) pile(end - back, s * z)
    railX(kit, [16, head], DECK, s * 2.5)
    railX(kit, [head, end], DECK, s * 10.9)
    for (const back of [7, 4, 1]) kit.cyl([end - back, DECK, s * 10.2], [0.2, 0.16], 0.5, 6, COL.dark, CAP)
  }
  railZ(kit, both(10.9), DECK, end - 0.1)
  // The last one stands 1 m before the head. For an end at 85 they are at 24, 51 and 76.
  for (const x of [24, Math.round((24 + head) / 2), end - 9]) lamp(kit, x, DECK, 2.2, 4.2)
  for (const x of [2, 16]) lamp(kit, x, 0.16, 11, 5)
  // Both float clear of the planks: this one's near side is at 14.2 - 1.8 = 12.4, past the head's
  // edge at 11. The height comes from WATER_Y inside `boat`.
  boat(kit.at(end - 4, 14.2), 11, 3.6, COL.hull2)
  boat(kit.at(end - 16, -5.4), 8, 3, COL.hull)
}

const LH_BASE = 0.6
const LH_H = 19
/**
 * 21.1 m, the middle of the glass, which reaches from 19.95 to 22.25.
 */
export const LANTERN_Y = LH_BASE + LH_H + 1.5
export const towerX = (dw?: number): number => Math.max(10, (dw || 40) - 16)

/**
 * `shore` keeps the origin beside the sidewalk, while `kit` is centred on the tower.
 */
export function lighthouse(shore: Kit, { dw }: { dw?: number }): void {
  const kit = shore.at(towerX(dw), 0)
  // A fixed seed gives the same rocks each time. Size and shape draw from one sequence, so an
  // added draw changes all that follow.
  const random = rng(97)
  for (let k = 0; k < 7; k++) {
    const [x, z] = polar(4.2, (k / 7) * TAU)
    ico(
      kit.to.B,
      kit.F,
      x,
      -0.6,
      z,
      3.2 + 1.4 * random(),
      1.6 + random(),
      3 + 1.2 * random(),
      COL.rock,
      COL.rock2,
      random,
    )
  }
  kit.box(both(4), [-0.4, LH_BASE], both(4), COL.concrete, skin('stone', 1.6))
  kit.cyl([0, LH_BASE, 0], [2.9, 2], LH_H, 16, COL.white, PLASTER)
  kit.mark('block', both(2.2), both(2.2), LANTERN_Y)
  // The tower's own taper plus 3 cm, so that the red lies just outside the white wall: at 5.5 m
  // 2.67 against 2.64.
  const band = (h: number) => 2.93 - (0.9 * h) / LH_H
  for (const h of [5.5, 12]) kit.cyl([0, LH_BASE + h, 0], [band(h), band(h + 2.5)], 2.5, 16, COL.red, PLASTER)
  const top = LH_BASE + LH_H
  kit.cyl([0, top, 0], [3.2, 3.2], 0.35, 16, COL.dark, CAP)
  // The gallery juts 1.2 m past the top of the tower, so its underside is seen from the ground.
  kit.fan(polygon(3.2, 16), top, COL.dark, {}, DOWN)
  for (const [x, z] of polygon(3, 16))
    kit.box(around(x, 0.04), [top + 0.35, top + 1.3], around(z, 0.04), COL.dark, FINE)
  kit.cyl([0, top + 0.35, 0], [1.55, 1.55], 2.3, 12, COL.glass, { glow: BEAM_E })
  kit.cyl([0, top + 2.65, 0], [1.8, 0.35], 1.3, 12, COL.red, CAP)
  kit.cyl([0, top + 3.95, 0], [0.1, 0.05], 1.1, 5, COL.dark)
  kit.light(0, LANTERN_Y, 0)
  hut(
    kit,
    [-11, -5],
    [0, 3],
    both(3.5),
    { color: COL.redDk, h: 1.5, eaves: [0.5, 0.5] },
    { y: [0.9, 2.2], z: both(1.2) },
  )
  // Placed from the shore, so it stays near the sidewalk however far out the tower is.
  lamp(shore, 2, 0, -6, 4.5)
}
