// The colours of the landmarks, what of them shines at night, and their materials.
import { lin, type Rgb } from '../geometry'

// biome-ignore format: a table of colours
const HEX = {
  pave: '#b9b3a6', curb: '#8f8a80', deck: '#8a6a4a', deckDk: '#5f4a36', pile: '#4b4038', rail: '#d8d4cc',
  white: '#f1eee8', red: '#b8352d', redDk: '#8a2620', dark: '#3a3d42', glass: '#9fc4d6', steel: '#8e969c',
  roofBlue: '#3f6f9e', concrete: '#c6c2b8', rock: '#7d7a72', rock2: '#9a968c', grass: '#6f9a4e',
  pine: '#2f5a33', pine2: '#3c6b3a', trunk: '#5a4330', pillar: '#a3302a', tile: '#4a4f57', gold: '#d8a640',
  hull: '#e8e4dc', hull2: '#2f5f8f', cabin: '#f4f1ea', lawn: '#6d9a4f', path: '#cfc6b4', leaf: '#4f8a3c',
  leaf2: '#3f7432', pool: '#5f9fb4', wood: '#8a6440', wheelWhite: '#f2f0ea', wheelSteel: '#c9ced4', mill: '#efe5cf',
  millCap: '#7c3c2f', millWood: '#6b4a32', brick: '#b4613f', bed: '#4b7a36', flame: '#ffb347',
}

export const COL = Object.fromEntries(Object.entries(HEX).map(([name, hex]) => [name, lin(hex)])) as unknown as Record<
  keyof typeof HEX,
  Rgb
>

export const FLOWER_COLS = ['#e04a3f', '#f4c63a', '#f294b6', '#9466d0', '#f28c3c', '#f6f2e8'].map(lin)

export const LAMP_E: Rgb = [1, 0.9, 0.62]
export const BEAM_E: Rgb = [1, 0.92, 0.55]
export const DECK_E: Rgb = [0.55, 0.75, 0.9]
export const AIR_E: Rgb = [0.5, 0.44, 0.32]
/** the airport's eaves, and the board with its name */
export const SIGN_E: Rgb = [0.05, 0.17, 0.42]
export const MILL_E: Rgb = [1, 0.78, 0.45]
/** strips of light along eaves and rims, and what they shine on */
export const EAVES_E: Rgb = [1, 0.7, 0.32]
export const NEAR_EAVES_E: Rgb = [0.42, 0.27, 0.13]
/** the share of their colour that landmarks show by night */
export const FLOODLIGHT: Rgb = [0.36, 0.26, 0.15]

/** The cells of the detail picture, four to a row from the top left. */
// biome-ignore format: as they lie in the picture
export const TILES = [
  'plaster', 'stone', 'wood', 'roof',
  'steel', 'truss', 'sail', 'flowers',
  'brick', 'shingle', 'curtain', 'metal',
  'fabric', 'wicker',
] as const

export type Tile = (typeof TILES)[number]
