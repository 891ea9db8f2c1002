// What stands still in the middle of a loop: a park, the viewing tower, the mountain pavilion. +z points to the loop's neck.
import { rng } from '../../core/random'
import type { Vec3 } from '../geometry'
import { ALL5, BOT, TOP, ZP } from '../shapes'
import { both, CAP, type Kit, PLASTER, polar, ROOF, SIDES, skin, TAU } from './kit'
import { COL, DECK_E, EAVES_E, NEAR_EAVES_E } from './palette'
import { bench, type Hill, lamp, lawn, mound, pine, slopeY, tree } from './props'

const R_EDGE = 85
/**
 * The first two numbers of a row are its outer and inner radius. Each row starts where the one
 * before it ended, so that the slopes join.
 */
const TOWER_HILL: Hill = [
  [48, 32, 3.2],
  [32, 18, 3],
]
const PEAK: Hill = [
  [74, 54, 9],
  [54, 31, 9],
  [31, 11, 7],
]
const STONE = skin('stone', 1.6)

export function park(kit: Kit, { rEdge }: { rEdge?: number }): void {
  // `||` and not `??`, so that a size of 0 also falls back to the default.
  const r = rEdge || R_EDGE
  lawn(kit, r)
  // The two paths cross at one height; the basin, 7 m in radius, covers the square where they
  // overlap.
  kit.box(both(r - 1), [0, 0.18], both(1.6), COL.path, { faces: TOP })
  kit.box(both(1.6), [0, 0.18], both(r - 1), COL.path, { faces: TOP })
  kit.cyl([0, 0, 0], [7, 7], 0.7, 20, COL.concrete)
  kit.cyl([0, 0.7, 0], [7.4, 7.4], 0.15, 20, COL.concrete, CAP)
  // The rim's lid closes the whole disc at 0.85. The water's top lies at 0.87, just above it, and
  // leaves a ring of 0.9 m of the lid in sight.
  kit.cyl([0, 0.55, 0], [6.5, 6.5], 0.32, 20, COL.pool, CAP)
  kit.cyl([0, 0.85, 0], [0.6, 0.45], 2.2, 8, COL.concrete)
  kit.cyl([0, 3.05, 0], [0.6, 2.4], 0.5, 12, COL.concrete)
  kit.cyl([0, 3.55, 0], [2.2, 2.2], 0.06, 12, COL.pool, CAP)
  for (let arm = 0; arm < 4; arm++) {
    for (const x of [14, 44]) lamp(kit.at(0, 0, (arm * TAU) / 4), x, 0, 2.6, 4)
    bench(kit.at(...polar(10, ((arm + 0.5) * TAU) / 4)), 0, 0)
  }
  // A fixed seed: the park has to come out the same in every build.
  const random = rng(31)
  for (let k = 0; k < 36; k++) {
    const a = (k / 36) * TAU + (k % 3) * 0.05
    // Odd trees stand at 67 m and even ones at 58 m, but every third goes to 30 m: k = 3, 4, 5
    // give 30, 58, 67. The test below drops those near the two paths, and more widely those along
    // z.
    const outer = k % 2 ? 67 : 58
    // From the neck one looks across the middle to the landmark on the far side.
    if (Math.abs(Math.sin(2 * a)) >= 0.12 && Math.abs(Math.cos(a)) > 0.25)
      tree(kit, polar(k % 3 ? outer : 30, a), 0.9 + 0.4 * random(), random)
  }
}

export function tower(kit: Kit, { rEdge }: { rEdge?: number }): void {
  lawn(kit, rEdge || R_EDGE)
  const y = mound(kit, TOWER_HILL)
  // The base of 4 m and the shaft of 30 m add up to 34, so the shaft ends exactly at the deck's
  // floor.
  const deck = y + 34
  kit.cyl([0, y, 0], [5.5, 5.5], 4, 16, COL.concrete, { ...STONE, cap: true })
  kit.box(both(1.2), [y, y + 2.6], [5.45, 5.55], COL.glass, { glow: DECK_E, faces: ZP })
  kit.cyl([0, y + 4, 0], [1.9, 1.4], 30, 12, COL.concrete, PLASTER)
  kit.under(deck - 1.2, 2.2, 16, COL.concrete)
  kit.cyl([0, deck - 1.2, 0], [2.2, 6.6], 1.2, 16, COL.concrete, { glow: NEAR_EAVES_E })
  kit.cyl([0, deck, 0], [6.6, 6.6], 3, 16, COL.glass, { glow: DECK_E })
  kit.under(deck + 3, 7.1, 16, COL.concrete)
  kit.cyl([0, deck + 3, 0], [7.1, 7.1], 0.4, 16, COL.concrete, { glow: EAVES_E })
  kit.cyl([0, deck + 3.4, 0], [7.1, 4.2], 1.4, 16, COL.steel, CAP)
  kit.cyl([0, deck + 4.8, 0], [0.32, 0.12], 9, 6, COL.steel)
  kit.box(both(0.2), [deck + 13.8, deck + 14.2], both(0.2), COL.red, { glow: [1, 0.25, 0.2] })
  // The mast ends at deck + 4.8 + 9 = deck + 13.8, where the red box begins; the light sits at the
  // middle of that box.
  kit.light(0, deck + 14, 0)
  for (let k = 0; k < 10; k++) {
    const r = k % 2 ? 26 : 38
    const [x, z] = polar(r, (k / 10) * TAU + 0.3)
    // Sunk by 0.3 so that the foot does not hang free on the downhill side.
    pine(kit, [x, slopeY(TOWER_HILL, r) - 0.3, z], 1.1 + (k % 3) * 0.2, k % 2)
  }
}

export function pavilion(kit: Kit, { rEdge }: { rEdge?: number }): void {
  lawn(kit, rEdge || R_EDGE)
  const y = mound(kit, PEAK)
  kit.box(both(6.5), [y - 0.3, y + 0.6], both(6.5), COL.rock2, STONE)
  for (const x of both(4.3))
    for (const s of SIDES) kit.cyl([x, y + 0.6, s * 4.3], [0.3, 0.27], 3.4, 8, COL.pillar, { glow: NEAR_EAVES_E })
  // The columns end at y + 4, so they reach 0.1 into this slab. It needs its underside too, as one
  // looks up at it from between them.
  kit.box(both(4.8), [y + 3.9, y + 4.3], both(4.8), COL.pillar, { glow: EAVES_E, faces: ALL5 | BOT })
  kit.hip(6.4, y + 4.3, 1.1, COL.tile, ROOF)
  // Starts 0.2 below the tip of the lower roof, at y + 5.4, so that no gap shows between the two.
  // The finial is sunk into this roof's tip in the same way.
  kit.hip(4.2, y + 5.2, 2.6, COL.tile, ROOF)
  kit.cyl([0, y + 7.6, 0], [0.3, 0.05], 1.2, 6, COL.gold, CAP)
  // A point of the stair on the +z side, held slightly off the slope so that the two surfaces do
  // not fight for the same depth. Each row of the hill gets one flight.
  const stair = (x: number, r: number): Vec3 => [x, slopeY(PEAK, r) + 0.05, r + 0.1]
  for (const [foot, top] of PEAK)
    kit.face([stair(-1.4, foot), stair(1.4, foot), stair(1.4, top), stair(-1.4, top)], [0, 1, 1], COL.pave, STONE)
  for (let k = 0; k < 14; k++) {
    const r = 62 - 20 * (k % 3)
    // x and z are swapped, so the angle counts from +z, where the stair is. The nearest pines at
    // the front are then still more than 10 m to the side of its middle.
    const [z, x] = polar(r, (k / 14) * TAU + 0.2)
    pine(kit, [x, slopeY(PEAK, r) - 0.3, z], 1.2 + (k % 4) * 0.15, k % 2)
  }
}
