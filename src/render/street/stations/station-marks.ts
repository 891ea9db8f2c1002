// What is painted on the ground of an energy station with a forecourt, and the small signs that lead through it.

import { C } from '../../../world/constants'
import type { DriveInStation, RoadRect, StationBay, StationMouth } from '../../../world/stations/station'
import { covered, lin, type Rgb, UP } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { cellCorners } from '../../shapes'
import type { Chunk } from '../chunk'
import { ARROWS, laneArrow } from '../roadway/lane-arrows'
import { postSign } from '../signs/sign-kit'
import { stationIslandU, stationKinks, stationOuterU } from './station-apron'

const { black, line, white } = colors
const CHARGE_LINE = lin('#74d49a')
const CREAM = lin('#f4f1e7')
const INK = lin('#263c43')
const CHARGE_BAR = lin('#287554')
const FUEL_BAR = lin('#b34b3c')
const BLUE = lin('#1d5fa8')

/** m, above the forecourt */
const PAINT_H = 0.016
const WORD_H = 0.018
/** m: nearer to the road's middle nothing is painted, for that is the road itself */
const ROAD = 5.85

export function drawStationMarks(chunk: Chunk, st: DriveInStation): void {
  const { bounds, entrances, layout } = st
  for (const bay of st.bays) {
    bayLines(chunk, bay.zone, isCharging(bay) ? CHARGE_LINE : white)
    baySign(chunk, bay)
    bayArrows(chunk, st, bay.zone)
  }
  edgeLine(chunk, st, bounds.z0, bounds.z1, z => stationOuterU(st, z) - 0.45)
  edgeLine(chunk, st, layout.nose, layout.islandEnd, z => stationIslandU(st, z) + 0.3)
  const [entry, exit] = entrances
  groundWord(chunk, st, entry, '入口', 1)
  groundWord(chunk, st, exit, '出口', -1)
  mouthSigns(chunk, st)
}

/** A bay that serves both is a charging bay to look at. */
const isCharging = ({ kind, kinds }: StationBay): boolean => kind === 'charge' || !!kinds

function bayLines(chunk: Chunk, { z0, z1, u0, u1 }: RoadRect, color: Rgb): void {
  const w = 0.1
  chunk.strip(z0, z1, u0, u0 + w, PAINT_H, color)
  chunk.strip(z0, z1, u1 - w, u1, PAINT_H, color)
  chunk.strip(z0, z0 + w, u0, u1, PAINT_H, color)
  chunk.strip(z1 - w, z1, u0, u1, PAINT_H, color)
}

/** Stands beside the pump: the guide that floats over the bay stays in view. */
function baySign(chunk: Chunk, bay: StationBay): void {
  const face = postSign(chunk, chunk.frameAt(bay.zone.z1 + 0.6, bay.zone.u1 + 0.65), {
    x0: -0.9,
    x1: 0.9,
    y0: 2.45,
    y1: 3.15,
    face: CREAM,
    border: INK,
    inset: 0.04,
    stroke: 0.03,
  })
  face.rect([-0.8, 0.8], [2.98, 3.06], isCharging(bay) ? CHARGE_BAR : FUEL_BAR)
  const word = bay.kinds ? '加油充电' : bay.kind === 'charge' ? '充电车位' : '加油车位'
  face.text(word, [0, 2.74], 0.24, INK)
}

/** Straight on into the bay, and left out of it, where the slanted kerbs leave room. */
function bayArrows(chunk: Chunk, st: DriveInStation, { z0, z1, u0, u1 }: RoadRect): void {
  const lane = (u0 + u1) / 2
  const hasRoom = (z: number) => stationOuterU(st, z) >= lane + 1
  if (hasRoom(z0 - 8)) laneArrow(chunk, z0 - 12, lane, ARROWS.S)
  if (hasRoom(z1 + 6.4)) laneArrow(chunk, z1 + 2, lane, ARROWS.L)
}

/** A line that keeps its distance from a kerb. Short pieces let its slanted stretches follow the road. */
function edgeLine(chunk: Chunk, st: DriveInStation, from: number, to: number, u: (z: number) => number): void {
  const cuts = stationKinks(st, from, to)
  for (let k = 1; k < cuts.length; k++) {
    const [start, length] = [cuts[k - 1], cuts[k] - cuts[k - 1]]
    const n = Math.max(1, Math.ceil(length))
    for (let i = 0; i < n; i++) {
      const [a, b] = [start + (i * length) / n, start + ((i + 1) * length) / n]
      const [ua, ub] = [u(a), u(b)]
      if (Math.min(ua, ub) >= ROAD) chunk.bandStrip(a, b, ua, ua + 0.15, ub, ub + 0.15, PAINT_H, line)
    }
  }
}

/** A word on the ground of a mouth, to be read by who drives in (1) or out (-1). */
function groundWord(chunk: Chunk, { layout }: DriveInStation, mouth: StationMouth, word: string, way: 1 | -1): void {
  const cell = text.cell(word)
  if (!cell) return
  const { edge } = layout
  const [dz, du] = [way * (mouth.apron - mouth.road), way * (edge - C.LANE)]
  const length = Math.hypot(dz, du)
  const [ahead, aside] = [dz / length, du / length]
  const u = 7.5
  const z = mouth.apron + ((u - edge) * (mouth.apron - mouth.road)) / (edge - C.LANE)
  const at = (right: number, forward: number) =>
    chunk.P(z + forward * ahead - right * aside, u + forward * aside + right * ahead, WORD_H)
  const [from, to] = covered(cell, -2, 2)
  chunk.T.quad(at(from, -1.25), at(to, -1.25), at(to, 1.25), at(from, 1.25), UP, white, null, cellCorners(cell))
}

function mouthSigns(chunk: Chunk, { bounds, layout }: DriveInStation): void {
  const { islandZ0, islandZ1, steep } = layout
  const sign = { x0: -0.95, x1: 0.95, y0: 1.95, y1: 2.7, inset: 0.055, stroke: 0.04 }
  const entry = postSign(chunk, chunk.frameAt(bounds.z0 + 2.5, C.HALF + steep * 2.5 + 2.5), {
    ...sign,
    face: white,
    border: black,
  })
  entry.arrow([0.56, 2.325], 0.6, 0.1, 'R', black)
  entry.text('入口', [-0.2, 2.325], 0.4, black)

  const exit = postSign(chunk, chunk.frameAt(islandZ1 - 0.6, 7.5), { ...sign, face: BLUE, border: white })
  exit.text('出口', [0, 2.325], 0.4, white)

  const ahead = postSign(chunk, chunk.frameAt(islandZ0 - 1, 7.5), {
    x0: -0.4,
    x1: 0.4,
    y0: 1.75,
    y1: 2.55,
    face: BLUE,
    border: white,
    inset: 0.04,
    stroke: 0.03,
  })
  ahead.arrow([0, 2.15], 0.55, 0.13, 'U', white)
}
