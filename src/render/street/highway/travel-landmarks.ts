// The landmarks where a journey goes on: an airport, and a station of the high-speed railway.

import { type Frame, fx, lin, UP } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { CLOSED, textQ, XN, XP } from '../../shapes'
import type { Chunk } from '../chunk'
import { around } from '../faces'
import { GH } from '../ground'
import { type Solids, solidsIn } from './landmark-solids'
import { QUAY } from './waterside-landmarks'

/**
 * Builds an airport and a railway station to the right of the road, beyond the barrier. Both entry
 * points wrap the chunk's builder and the frame with `solidsIn`, and then place shapes by ranges
 * of x, height and z in that frame. The airport hands the same solids to one helper for each
 * building or vehicle. The station is built in one go, and adds sloping faces and lettering of its
 * own.
 */
const { glass, glassN, black } = colors
const LIVERY = lin('#f2f3f4')
const AIRPORT = {
  apron: lin('#a4a8a8'),
  shaft: lin('#e6e6e0'),
  cone: lin('#c7ccd1'),
  hall: lin('#d9dde0'),
  roof: lin('#e2e5e8'),
  eaves: lin('#eef0f2'),
  stripe: lin('#1f5fbf'),
}
const RAILWAY = {
  hall: lin('#e4e2dc'),
  nearRoof: lin('#c9ced3'),
  farRoof: lin('#d5dade'),
  name: lin('#1d5fae'),
  stripe: lin('#2a6fd6'),
}

export function airport(chunk: Chunk, F: Frame): void {
  const solids = solidsIn(chunk.B, F)
  solids.block([38, 180], [GH, 0.08], [-106, -40], AIRPORT.apron)
  solids.block([38, 180], [0.08, 0.22], [-40.5, -40], colors.curb)
  tower(solids)
  terminal(solids)
  airliner(solids)
}

/**
 * The parts are stacked by hand: each starts at the height where the one below ends (30, 31.2,
 * 35.2, 36.6). A change to one height has to be carried up through the rest.
 */
function tower({ block, drum, closedCyl }: Solids): void {
  const round = { at: [50, -90], sides: 10 } as const
  block([45, 55], [0.08, 0.6], [-95, -85], QUAY)
  drum({ ...round, y: [0, 30], r: [2.6, 2] }, AIRPORT.shaft)
  closedCyl({ ...round, y: [30, 31.2], r: [3, 4.2] }, colors.white)
  closedCyl({ ...round, y: [31.2, 35.2], r: [4.2, 3.6] }, glass, [0.25, 0.35, 0.4])
  closedCyl({ ...round, y: [35.2, 36.6], r: [4.4, 0.6] }, AIRPORT.cone)
  block(around(50, 0.1), [36.6, 41], around(-90, 0.1), colors.pole2)
}

function terminal({ block, gable }: Solids): void {
  block([92, 170], [0, 13], [-98, -44], AIRPORT.hall)
  block([91.97, 92], [1.2, 12], [-96, -46], glass, XN, glassN)
  // Posts every 6 m, from -96 to -48. Their tops at 12.75 meet the underside of the eaves.
  for (let z = -96; z <= -46; z += 6) block([91.8, 92.1], [1.2, 12.75], [z, z + 0.3], colors.steel)
  gable([86, 176], 13, 4.5, [-99, -41], AIRPORT.roof)
  // The roof reaches 6 m beyond the hall towards the road, so this slab closes it from below.
  block([86, 176], [12.75, 13], [-99, -41], AIRPORT.eaves, CLOSED)
}

function airliner({ block, solidPlan }: Solids): void {
  // biome-ignore format: an outline
  solidPlan([[68, -80], [69.9, -74], [69.9, -53], [68.7, -48], [67.3, -48], [66.1, -53], [66.1, -74]], [1.2, 4.4], LIVERY)
  // biome-ignore format: an outline
  solidPlan([[53, -57], [53, -60], [66, -66], [70, -66], [83, -60], [83, -57]], [2.1, 2.4], LIVERY)
  // Two centimetres outside the hull, whose sides are at 66.1 and 69.9. It stays within the
  // straight part of the outline, z -74 to -53; further on the hull narrows and the stripe would
  // stand off it.
  block([66.08, 69.92], [2.6, 3.1], [-72, -54], AIRPORT.stripe, XP | XN)
  block([67.8, 68.2], [4.4, 10], [-52, -48], AIRPORT.stripe)
  block([63, 73], [4.2, 4.6], [-51, -48], LIVERY, CLOSED)
  for (const x of [66.8, 69.2]) block(around(x, 0.3), [0.08, 1.3], [-58, -57], black)
  block(around(68, 0.3), [0.08, 1.3], [-73, -72], black)
}

export function rail({ B, T }: Chunk, F: Frame): void {
  const solids = solidsIn(B, F)
  const { block, p } = solids
  block([74, 150], [0, 17], [-98, -46], RAILWAY.hall)
  block([73.97, 74], [1.2, 15.5], [-94, -50], glass, XN, glassN)
  // Two gable roofs side by side. Their eaves lie 14 m from the ridges, at -44 and -72, and at -72
  // and -100, so they meet in a valley at -72.
  for (const ridge of [-58, -86]) {
    for (const eave of [ridge + 14, ridge - 14]) {
      const corners = [p(70, 17, eave), p(154, 17, eave), p(154, 21, ridge), p(70, 21, ridge)] as const
      // From the road one looks under the roof as well.
      for (const up of [1, -1]) B.quad(...corners, [0, up, 0], eave > ridge ? RAILWAY.nearRoof : RAILWAY.farRoof)
    }
  }
  // Ten centimetres before the hall's front wall at z -46, and just below the eaves at 17.
  textQ(T, F, text.cell('高铁东站'), 92, 132, 6.8, 16.8, -45.9, RAILWAY.name)
  for (let z = -48; z >= -96; z -= 12) block([47, 49.4], [GH, 8], around(z, 1), QUAY)
  // The deck's top, 9.2, is also the train's underside; the piers below end at 8, where the deck
  // begins.
  block([45, 51.4], [8, 9.2], [-100, -44], QUAY, CLOSED)

  block([46.6, 49.8], [9.2, 12.6], [-96, -52], LIVERY)
  block([46.57, 49.83], [10.4, 10.9], [-96, -52], RAILWAY.stripe, XP | XN)
  block([46.57, 49.83], [11, 12], [-95, -53], glass, XP | XN, glassN)
  // The train's nose slopes from the roof at z -52 down to the deck at z -46. The triangles below
  // close its two sides, and `x < 48` turns each one's normal outwards.
  B.quad(p(46.6, 12.6, -52), p(49.8, 12.6, -52), p(49.8, 9.2, -46), p(46.6, 9.2, -46), UP, LIVERY)
  for (const x of [46.6, 49.8]) B.tri(p(x, 9.2, -52), p(x, 12.6, -52), p(x, 9.2, -46), fx(F, x < 48 ? -1 : 1), LIVERY)
}
