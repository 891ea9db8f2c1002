// Where each room and board stands in the storefronts' pictures: `tools/pictures/map/` draws by the same tables.
import { grid, type Rect, type Sheet } from '../look/sheet'

const ROOMS =
  'cafe bakery eatery restaurant market boutique gallery pharmacy books hardware agency florist studio hotel traditional'
const BOARDS = 'walnut hinoki lacquer enamel brass steel acrylic indigo redlacquer'

export const STORE_SHEET: Sheet = {
  width: 1024,
  height: 1024,
  places: {
    ...grid('in', ROOMS.split(' '), [0, 0, 341, 170], 3),
    ...grid('board', BOARDS.split(' '), [0, 850, 341, 56], 3),
  },
}

/** The rooms behind the windows of upper floors, in a picture of 512 × 384. */
export const WINDOW_CELLS = Array.from(
  { length: 12 },
  (_, i): Rect => [4 + 128 * (i % 4), 4 + 128 * Math.floor(i / 4), 120, 120],
)
