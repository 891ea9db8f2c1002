// Colours that several drawings of the street share, picked by the index that an object carries.
import { PAX_COLORS } from '../../world/constants'
import { lin, mixc, mulc, type Rgb } from '../geometry'
import { colors } from '../look/colors'

const table = (...hex: string[]): readonly Rgb[] => hex.map(lin)

// biome-ignore format: one row for each group of uses
/** Walls by `col` */
export const BCOL = table(
  // shops and flats
  '#c9b8a3', '#9db0c2', '#dad2c4', '#8a98a6', '#b58d74', '#e1caa5', '#7d8a8b', '#a9b6b7',
  // old houses
  '#ebe6db', '#8e9297', '#d2c4aa',
  // curtain walls
  '#6f8fae', '#5d7f8c', '#7d8fa8', '#56708a',
  // venues, fences, rails, hedges (a green of tree crowns, which grows leaves), kiosks
  '#eef0ee', '#2f6fb3', '#2b2f33', '#478147', '#2f7d5b', '#8b9299', '#a3a19b',
  // districts of the map
  '#b7a089', '#c7c2b6', '#a5634b', '#8c5846', '#d8cdb5', '#9aa79a', '#c9b28f', '#7b8790',
  '#e4e1d8', '#b9a6a0', '#8c7f6e', '#6e7a73', '#a8b4bd', '#d6c7a3',
)

/** The glass of towers, by the `col` of their walls: two blues, sea green, bronze, warm grey, moss, silver, white frames */
const GLASS: Readonly<Record<number, Rgb>> = {
  11: lin('#8ca9be'),
  12: lin('#86aca6'),
  13: lin('#ab957d'),
  14: lin('#6c889e'),
  29: lin('#b5ab9b'),
  30: lin('#e4e1d8'),
  33: lin('#93ab92'),
  34: lin('#b4c3cd'),
}

/** Sun and rain have taken some of the colour out of what is painted on a front. */
export function weathered(color: Rgb): Rgb {
  const grey = 0.21 * color[0] + 0.72 * color[1] + 0.07 * color[2]
  return mulc(mixc(color, [grey, grey, grey], 0.35), 0.7)
}

/** Shop signs, awnings and shelters by `sc` */
export const SHOPC = table('#d64541', '#2e86de', '#f39c12', '#27ae60', '#8e44ad', '#e67e22').map(weathered)

/** Rows of shared bikes by `col` */
export const BIKEC = table('#f2c230', '#2e8fe0', '#27b39b')

/** Village houses by `col` */
export const HOUSEC = table('#efeae0', '#e6dcc8', '#f2f0ea', '#d9d2c3')

/** Pitched roofs by `rc` */
export const ROOFC: readonly Rgb[] = [colors.tile, colors.roofRed]

/** Crop fields */
export const FLD: readonly Rgb[] = [colors.field1, colors.field2, colors.field3, colors.field4, colors.field5]

/** Clothes of people on the sidewalk by `ci` */
export const PEDC = table(...PAX_COLORS)

/** By night, lines on highways shine a little. */
export const LINE_E: Rgb = [0.09, 0.09, 0.085]

/** The glow of the red lamps on masts and cranes */
export const BEACON: Rgb = [1, 0.1, 0.05]
/** Cushions, barriers and the noses of toll islands, and their glow */
export const WARNING = lin('#ffc21a')
export const WARNING_E: Rgb = [0.3, 0.22, 0.02]

/** Water of the map by its style, and its banks of grass and of stone */
export const WATER_MAP = { canal: lin('#2f6a6e'), river: lin('#2f6a78'), sea: lin('#1f5a78') } as const
export const BANKC = lin('#6f9a55')
export const BANKF = lin('#8c8a80')

export const wallColor = (col: number): Rgb => BCOL[col] ?? BCOL[0]
export const glassColor = (col: number): Rgb => GLASS[col] ?? wallColor(col)
export const shopColor = (sc: unknown): Rgb => SHOPC[sc as number] ?? SHOPC[0]
