// Where two roads cross outside the cities, the one that is not driven passes overhead.
import type { RoadsideKinds } from '../../world/roadside-objects'
import { lin, UP, type Vec3 } from '../geometry'
import { colors } from '../look/colors'
import { ALL5, BOT } from '../shapes'
import { around, both, type Kit, SIDES } from './kit'
import { COL } from './palette'

/** m: the deck's underside and top, piers beyond the shoulder, the deck beyond the piers, an approach */
const OV_Y = 6
const DECK_TOP = 7.3
const OV_PIER = 2
const OV_SPAN = 12
const OV_BANK = 70
const [DECK, CAP_BEAM, COLUMN, RAILING, RAMP] = ['#bdb9af', '#97938a', '#aaa69d', '#d4d0c7', '#55585d'].map(lin)
const CLOSED = { faces: ALL5 | BOT }

export function overpass(kit: Kit, { rot, w, own }: RoadsideKinds['ovp']): void {
  const [c, s, half] = [Math.cos(rot), Math.sin(rot) || 1e-6, w / 2]
  const L = (own / 2 + OV_PIER + 1.5 + half * Math.abs(c)) / Math.max(0.25, Math.abs(s)) + OV_SPAN
  const other = kit.at(0, 0, rot)
  other.box(both(half), [OV_Y, DECK_TOP], both(L), DECK, CLOSED)
  other.mark('low', both(half), both(L), 0)
  for (const side of SIDES) {
    other.box(around(side * (half - 0.225), 0.225), [DECK_TOP, DECK_TOP + 1], both(L), RAILING)
    const x = side * (own / 2 + OV_PIER + 0.7)
    const [z0, z1] = around((-x * c) / s, (half - 1) / Math.abs(s))
    kit.box(around(x, 0.7), [OV_Y - 1, OV_Y], [z0, z1], CAP_BEAM, CLOSED)
    const gaps = Math.max(1, Math.round((z1 - z0) / 7))
    for (let i = 0; i <= gaps; i++)
      kit.box(around(x, 0.5), [-0.5, OV_Y - 1], around(z0 + 0.8 + ((z1 - z0 - 1.6) * i) / gaps, 0.5), COLUMN)

    const top = (k: number): Vec3 => [k * half, DECK_TOP, side * L]
    const foot = (k: number): Vec3 => [k * half, 0, side * (L + OV_BANK)]
    other.face([top(-1), top(1), foot(1), foot(-1)], UP, RAMP)
    // The abutment: without it one looks through the bank.
    other.face([top(-1), top(1), [half, -0.3, side * L], [-half, -0.3, side * L]], [0, 0, -side], COLUMN)
    for (const k of SIDES) {
      const toe: Vec3 = [k * (half + 1.5 * DECK_TOP), -0.3, side * L]
      other.face([top(k), toe, foot(k)], [k, 1, 0], COL.lawn)
      // Not the lawn's own green: that takes the ground's grain from above, and upright it would be drawn out in streaks.
      other.face([top(k), [k * half, -0.3, side * L], toe], [0, 0, -side], colors.grass3)
    }
  }
}
