// The pictures of the home, and where each lies in its room. The pictures are drawn from this table, too.
import type { Space, VisualKey } from '../home/catalogue'

/** Shares of the room's picture. */
export type Box = readonly [x: number, y: number, width: number, height: number]

/**
 * Each box is measured from the top left corner. For `living-base`, 0.11 and 0.375 become left 11%
 * and width 37.5%. A bought piece is given both width and height, so its box must have the
 * proportions of its picture or it will look stretched. The `Record` type makes the compiler ask
 * for a box for each `VisualKey`.
 */
export const HOME_LAYER_BOXES: Readonly<Record<VisualKey, Box>> = {
  'living-base': [0.11, 0.015, 0.375, 0.445],
  'living-sofa': [0.17, 0.38, 0.55, 0.55],
  'living-light': [0.75, 0.36, 0.09375, 0.52222],
  'balcony-base': [0.1, 0.77, 0.55, 0.17778],
  'balcony-leisure-solo': [0.2, 0.45, 0.234375, 0.50556],
  'balcony-leisure-couple': [0.13, 0.47, 0.5, 0.45],
  'balcony-leisure-kid': [0.15, 0.49, 0.459375, 0.45],
  'balcony-leisure-folks': [0.14, 0.43, 0.4796875, 0.5],
  'balcony-leisure-pup': [0.18, 0.55, 0.3, 0.4],
  'balcony-green': [0.7, 0.43, 0.240625, 0.5],
  'study-base': [0.08, 0.79, 0.5625, 0.16667],
  'study-desk-solo': [0.14, 0.46, 0.4796875, 0.46111],
  'study-desk-couple': [0.1, 0.47, 0.559375, 0.45],
  'study-desk-kid': [0.14, 0.46, 0.4796875, 0.46111],
  'study-desk-folks': [0.11, 0.46, 0.5203125, 0.46111],
  'study-desk-pup': [0.14, 0.46, 0.4796875, 0.46111],
  'study-shelf': [0.72, 0.26, 0.1796875, 0.68889],
  'bedroom-base': [0.08, 0.4, 0.46, 0.55],
  'bedroom-nook': [0.56, 0.5, 0.12, 0.35],
  'bedroom-wardrobe': [0.73, 0.16, 0.2, 0.7],
}

/**
 * The animals keep their proportions, so only x, width and the lower edge count: `dog-sit` stands
 * at 0.51 + 0.36 = 0.87 of the height. `as const` keeps the exact keys, which `PictureKey` is
 * built from.
 */
export const ANIMAL_BOXES = {
  'pup-bed': [0.04, 0.68, 0.24, 0.25],
  'dog-sit': [0.78, 0.51, 0.14, 0.36],
  'dog-bed': [0.68, 0.7, 0.24, 0.25],
} as const satisfies Record<string, Box>

/** Where the bulb is, of the pieces that shine. */
export const BULBS: Readonly<Partial<Record<PictureKey, readonly [x: number, y: number]>>> = {
  'living-light': [0.797, 0.46],
  'bedroom-nook': [0.603, 0.61],
}

/**
 * Whatever follows `dog-photo-` goes unchecked by the compiler.
 */
export type PictureKey = Space | VisualKey | keyof typeof ANIMAL_BOXES | `dog-photo-${string}` | 'dad-photo'

/**
 * The key is also the file name, so renaming one means renaming the other.
 */
export const homePicture = (key: PictureKey): string => `./assets/home/${key}.webp`
