// What stands around the landmarks: lamps, railings, benches, kiosks, trees, hills and boats.
import { type Random, rng } from '../../core/random'
import { type Rgb, UP, type Vec3 } from '../geometry'
import { colors } from '../look/colors'
import { BOT, ENDS, ico, XN, XP } from '../shapes'
import { treeCard } from '../street/greenery/trees'
import { around, both, FINE, type Kit, PLASTER, type Plan, polygon, SIDES, type Span } from './kit'
import { COL, LAMP_E } from './palette'

export const WATER_Y = -2.2
/** m under the eaves that a low house's shade begins: from higher up it would fall on its own roof */
export const BELOW_ROOF = 1.5

/** The level ground in the middle of a loop. */
export const lawn = (kit: Kit, rEdge: number): void => kit.fan(polygon(rEdge + 0.5, 48), 0, COL.lawn)

export function lamp(kit: Kit, x: number, y: number, z: number, h: number): void {
  kit.cyl([x, y, z], [0.09, 0.07], h, 6, COL.dark)
  kit.box(around(x, 0.22), [y + h, y + h + 0.28], around(z, 0.22), COL.dark)
  kit.box(around(x, 0.18), [y + h - 0.02, y + h], around(z, 0.18), COL.white, { glow: LAMP_E, faces: BOT })
  kit.light(x, y + h - 0.1, z)
  kit.mark('lamp', [x, x], [z, z], y + h)
}

export function railX(kit: Kit, [x0, x1]: Span, y: number, z: number): void {
  for (let x = x0; x <= x1 + 0.01; x += 2.5) kit.box(around(x, 0.05), [y, y + 1], around(z, 0.05), COL.rail, FINE)
  kit.box([x0, x1], around(y + 1, 0.05), around(z, 0.06), COL.rail, FINE)
}

export const railZ = (kit: Kit, z: Span, y: number, x: number): void => railX(kit.at(x, 0, Math.PI / 2), z, y, 0)

/** Along x on the origin, with its back to +z. */
export function bench(kit: Kit, y: number, back: number): void {
  kit.box(both(0.9), [y + 0.42, y + 0.5], both(0.3), COL.wood, FINE)
  if (back) kit.box(both(0.9), [y + 0.5, y + 0.5 + back], [0.22, 0.3], COL.wood, FINE)
  for (const s of SIDES) kit.box(around(s * 0.75, 0.05), [y, y + 0.42], both(0.25), COL.dark, FINE)
}

/** A white hut with a lit window towards -x. */
export function hut(
  kit: Kit,
  x: Span,
  y: Span,
  z: Span,
  roof: { color: Rgb; h: number; eaves: Span },
  pane: { y: Span; z: Span; glow?: Rgb },
): void {
  const [ex, ez] = roof.eaves
  kit.box(x, y, z, COL.white, PLASTER)
  kit.mark('block', x, z, y[1] - BELOW_ROOF)
  kit.gable([x[0] - ex, x[1] + ex], y[1], roof.h, [z[0] - ez, z[1] + ez], roof.color)
  kit.box([x[0] - 0.05, x[0]], pane.y, pane.z, COL.glass, { glow: pane.glow ?? LAMP_E, faces: XN })
}

/** Nobody comes so near that one would see more than a picture. Without the pictures trees are solids. */
export function pine(kit: Kit, [x, y, z]: Vec3, s: number, variant: number): void {
  const F = { ...kit.at(x, z).F, oy: kit.F.oy + y }
  if (treeCard(kit.to, F, 5.6 * s, { conifer: true, dark: !variant }, rng(Math.trunc(13 * x + 7 * z)))) return
  kit.cyl([x, y, z], [0.18 * s, 0.12 * s], 1.4 * s, 5, COL.trunk)
  kit.cyl([x, y + s, z], [1.7 * s, 0.05], 3.2 * s, 7, variant ? COL.pine2 : COL.pine)
  kit.cyl([x, y + 2.8 * s, z], [1.2 * s, 0.05], 2.6 * s, 7, variant ? COL.pine : COL.pine2)
}

/** Takes 20 draws. */
export function tree(kit: Kit, [x, z]: Span, s: number, random: Random, y = 0): void {
  const F = { ...kit.at(x, z).F, oy: kit.F.oy + y }
  const draws = Array.from({ length: 20 }, random)
  kit.mark('post', around(x, 0.1), around(z, 0.1), y + 2.6 * s)
  kit.mark('crown', around(x, 2.1 * s), around(z, 2.1 * s), y + 3.6 * s)
  let next = 0
  const again = () => draws[next++]
  if (treeCard(kit.to, F, 5.8 * s, { conifer: false, dark: draws[2] > 0.5 }, again)) return
  kit.cyl([x, y, z], [0.2 * s, 0.13 * s], 2.6 * s, 5, COL.trunk)
  ico(kit.to.B, kit.F, x, y + 3.6 * s, z, 2.1 * s, 1.8 * s, 2.1 * s, COL.leaf, COL.leaf2, again)
}

export type Hill = readonly (readonly [foot: number, top: number, height: number])[]

/** Returns the height of the summit. */
export function mound(kit: Kit, tiers: Hill): number {
  let y = 0
  tiers.forEach(([foot, top, h], i) => {
    kit.cyl([0, y, 0], [foot, top], h, 16, i % 2 ? colors.grass3 : COL.grass, { cap: i === tiers.length - 1 })
    y += h
  })
  return y
}

export function slopeY(tiers: Hill, r: number): number {
  let y = 0
  for (const [foot, top, h] of tiers) {
    if (top <= r) return y + (h * Math.max(0, foot - r)) / (foot - top)
    y += h
  }
  return y
}

/** On the origin, with its bow towards +x. */
export function boat(kit: Kit, length: number, width: number, color: Rgb): void {
  const [h, w, keel, deck] = [length / 2, width / 2, WATER_Y - 0.35, WATER_Y + 0.75]
  const hull: Plan = [
    [-h, -w],
    [0.55 * h, -w],
    [h, 0],
    [0.55 * h, w],
    [-h, w],
  ]
  kit.fan(hull, deck, COL.deck, {}, UP)
  hull.forEach(([x0, z0], i) => {
    const [x1, z1] = hull[(i + 1) % hull.length]
    kit.face(
      [
        [x0, keel, z0],
        [x1, keel, z1],
        [x1, deck, z1],
        [x0, deck, z0],
      ],
      [z1 - z0, 0, x0 - x1],
      color,
    )
  })
  kit.box([-0.55 * h, 0.05 * h], [deck, deck + 1.5], both(0.7 * w), COL.cabin)
  kit.box([-0.6 * h, 0.1 * h], [deck + 1.5, deck + 1.62], both(0.78 * w), color)
  kit.box([-0.5 * h, 0], [deck + 0.75, deck + 1.25], both(0.71 * w), COL.glass, { faces: ENDS | XN | XP })
}
