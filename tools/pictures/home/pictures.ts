// The pictures of the family's home. A furnishing is drawn where it stands in its room, and cut out along its box.
import type { VisualKey } from '../../../src/family/home/catalogue'
import { ANIMAL_BOXES, type Box, HOME_LAYER_BOXES } from '../../../src/family/screens/pictures'
import { at } from '../brush'
import { deck, LEISURE, plantStand } from './balcony'
import { bed, nightstand, wardrobe } from './bedroom'
import { curtains, dogAsleep, dogSitting, floorLamp, pupInBed, sofa } from './living-room'
import * as rooms from './rooms'
import { ROOM } from './space'
import { cabinet, DESKS, rug } from './study'

type Draw = () => string

/**
 * Object.fromEntries loses the exact names, so the compiler doesn't check the joined keys:
 * balcony-leisure and solo give balcony-leisure-solo.
 */
const forHouseholds = (item: string, drawings: Record<string, Draw>) =>
  Object.fromEntries(Object.entries(drawings).map(([household, draw]) => [`${item}-${household}`, draw]))

/**
 * Each name that has a box needs an entry here; the type is Partial, so the compiler doesn't
 * report a missing one.
 */
const PIECES: Partial<Record<VisualKey | keyof typeof ANIMAL_BOXES, Draw>> = {
  'living-base': curtains,
  'living-sofa': sofa,
  'living-light': floorLamp,
  'balcony-base': deck,
  ...forHouseholds('balcony-leisure', LEISURE),
  'balcony-green': plantStand,
  'study-base': rug,
  ...forHouseholds('study-desk', DESKS),
  'study-shelf': cabinet,
  'bedroom-base': bed,
  'bedroom-wardrobe': wardrobe,
  'bedroom-nook': nightstand,
  'dog-sit': dogSitting,
  'dog-bed': dogAsleep,
  'pup-bed': pupInBed,
}

const cutOut = (key: string, [x, y, width, height]: Box, draw: Draw) => ({
  file: `public/assets/home/${key}.webp`,
  width: Math.round(width * ROOM.width),
  height: Math.round(height * ROOM.height),
  // Moves the box's corner to 0, 0, so a furnishing can be drawn in the room's own coordinates.
  // Boxes are fractions of the room: an x of 0.25 shifts by a quarter of its width.
  draw: () => at(-x * ROOM.width, -y * ROOM.height, draw()),
  quality: 0.88,
})

/**
 * Each export of rooms.ts becomes a picture of the whole room, named after it, so only drawing
 * functions may be exported there.
 */
export const HOME_PICTURES = [
  ...Object.entries(rooms).map(([key, draw]) => cutOut(key, [0, 0, 1, 1], draw)),
  ...Object.entries({ ...HOME_LAYER_BOXES, ...ANIMAL_BOXES }).map(([key, box]) =>
    cutOut(key, box, PIECES[key as VisualKey]!),
  ),
]
