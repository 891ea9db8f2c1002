// Behind the toll plaza where a highway ends, a landmark tells where one has arrived. Each is made to be seen from the
// barrier, ahead and to the right. Metres in the station's frame: what lies past the barrier has negative z.
import { CITY_IDS, cities, tollName } from '../../../atlas/cities'
import { renamed } from '../../../atlas/former-names'
import { HWAY } from '../../../world/highway/destinations'
import { type Frame, lin, mulc } from '../../geometry'
import { colors } from '../../look/colors'
import { ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { GH } from '../ground'
import { solidsIn } from './landmark-solids'
import { airport, rail } from './travel-landmarks'
import { hills, LACQUER, lake, port, ROOF_TILE, SIGNAL_RED } from './waterside-landmarks'

const TANK = lin('#c9ccd0')
const SHED = lin('#8f9aa3')
const SHED_ROOF = lin('#6f7a84')
const FILM = lin('#e9efe9')
const CITY_WALL = lin('#9a8f7f')
const GATE_TOWER = lin('#c2b49a')

function mountain(chunk: Chunk, F: Frame): void {
  hills(chunk, F, 5207, [
    [100, -70, 56, 75, 37, true],
    [172, -66, 67, 86, 40, false],
    [245, -70, 49, 54, 37, true],
  ])
}

function industrial({ B }: Chunk, F: Frame): void {
  const { block, drum, gable } = solidsIn(B, F)
  for (let k = 0; k < 8; k++) {
    const ring = { y: [5 * k, 5 * k + 5], r: [2.2 - 0.1 * k, 2.1 - 0.1 * k], sides: 8 } as const
    const color = k % 2 ? colors.white : SIGNAL_RED
    drum({ ...ring, at: [56, -70] }, color)
    drum({ ...ring, at: [70, -80] }, color)
  }
  for (const x of [95, 110, 125]) drum({ at: [x, -52], y: [GH, 11], r: [6, 6], sides: 12 }, TANK, true)
  block([90, 145], [GH, 8], [-98, -66], SHED)
  for (let x = 90; x < 145; x += 11) gable([x, x + 11], 8, 3, [-98, -66], SHED_ROOF)
}

function rural({ B }: Chunk, F: Frame): void {
  const { block, drum, gable } = solidsIn(B, F)
  for (let k = 0; k < 6; k++) {
    const x = [44 + 9 * k, 50.5 + 9 * k] as const
    block(x, [GH, 2.2], [-98, -46], FILM)
    gable(x, 2.2, 1.4, [-98, -46], FILM)
  }
  for (const x of [110, 119]) {
    drum({ at: [x, -60], y: [GH, 13], r: [3.6, 3.6], sides: 10 }, colors.steel)
    drum({ at: [x, -60], y: [13, 16], r: [3.6, 0.4], sides: 10 }, colors.steel, true)
  }
}

function old({ B }: Chunk, F: Frame): void {
  const { block, gable } = solidsIn(B, F)
  block([48, 118], [GH, 10], [-80, -70], CITY_WALL)
  block([77, 89], [GH, 6.5], [-70, -69.95], colors.dark, ZP)
  block([46, 120], [10, 11], [-80.5, -69.5], mulc(CITY_WALL, 0.8))
  block([70, 96], [11, 16], [-78.5, -71.5], GATE_TOWER)
  for (let k = 0; k < 6; k++) block([71 + 4.8 * k, 71.6 + 4.8 * k], [11, 16], [-71.6, -71.2], LACQUER)
  gable([66, 100], 16, 4, [-81, -69], ROOF_TILE)
  // It reaches down into the roof below.
  block([74, 92], [17.5, 24], [-77.5, -72.5], GATE_TOWER)
  gable([71, 95], 24, 3.2, [-79, -71], ROOF_TILE)
}

const KITS = { port, lake, mountain, airport, rail, industrial, rural, old }

export type Theme = keyof typeof KITS

/** `bar` is the barrier's road position. */
export const LANDMARK: Record<Theme, (chunk: Chunk, F: Frame, bar: number) => void> = KITS

/** The landmark of a station by its name, which an order in transit may know in a former form; empty for one without. */
export function themeOf(name: string): Theme | '' {
  const id = CITY_IDS.find(city => tollName(city) === name || tollName(city) === renamed[name])
  if (id) return cities[id].landmark ?? cities[id].style
  return Object.values(HWAY).find(way => way.tname === name)?.theme ?? ''
}
