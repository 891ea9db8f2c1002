// Small pictures that lie together in one file: where each of them is.

/** One cell of an atlas, ready to be drawn as a window onto the whole picture. */
export interface Sprite {
  src: string
  width: number
  height: number
  cellWidth: number
  cellHeight: number
  /** x, y, width, height of the cell */
  viewBox: string
}

type Cell = readonly [x: number, y: number, width: number, height: number]

interface Atlas {
  src: string
  width: number
  height: number
  cells: Record<string, Cell>
}

/** Cells of one size in rows, from left to right; 2 px around them all and 4 px between them. */
const grid = (columns: number, width: number, height: number, names: string): Record<string, Cell> =>
  Object.fromEntries(
    names.split(' ').map((name, i): [string, Cell] => {
      const [column, row] = [i % columns, Math.floor(i / columns)]
      return [name, [2 + column * (width + 4), 2 + row * (height + 4), width, height]]
    }),
  )

export const spriteAtlases = {
  charms: {
    src: './assets/charms.svg',
    width: 660,
    height: 588,
    cells: {
      aroma: [2, 2, 128, 175],
      bear: [134, 2, 128, 175],
      cat: [266, 2, 128, 175],
      chime: [398, 2, 128, 192],
      citymap: [530, 2, 128, 192],
      clover: [2, 198, 128, 192],
      duck: [134, 198, 128, 175],
      knot: [266, 198, 128, 175],
      ping: [398, 198, 128, 178],
      rainbell: [530, 198, 128, 192],
      snowball: [2, 394, 128, 192],
    },
  },
  'garage-cars': {
    src: './assets/garage-cars.svg',
    width: 400,
    height: 136,
    cells: grid(4, 96, 64, 'c1 c2 c3 c4 c5 c6 c7 c8'),
  },
  'freight-vehicles': {
    src: './assets/freight-vehicles.svg',
    width: 368,
    height: 248,
    cells: grid(2, 180, 120, 'freight_box freight_heavy freight_pickup freight_van'),
  },
  'bus-vehicles': {
    src: './assets/bus-vehicles.svg',
    width: 368,
    height: 124,
    cells: grid(2, 180, 120, 'bus_short bus_large'),
  },
  'sa-store': {
    src: './assets/sa-store.svg',
    width: 500,
    height: 100,
    cells: grid(5, 96, 96, 'bread coffee noodles snack water'),
  },
  'home-photos': {
    src: './assets/home-photos.svg',
    width: 1420,
    height: 856,
    cells: grid(
      5,
      280,
      210,
      'abroad anniv banquet cruise home-couple home-kid home-pup home-solo hometown honeymoon island lift meow prairie reno school train',
    ),
  },
} satisfies Record<string, Atlas>

export type AtlasName = keyof typeof spriteAtlases

export function atlasSprite(name: AtlasName | (string & {}), cell: string): Sprite | null {
  if (!Object.hasOwn(spriteAtlases, name)) return null
  const { src, width, height, cells }: Atlas = spriteAtlases[name as AtlasName]
  if (!Object.hasOwn(cells, cell)) return null
  const [, , cellWidth, cellHeight] = cells[cell]
  return { src, width, height, cellWidth, cellHeight, viewBox: cells[cell].join(' ') }
}

/** The picture of a taxi, truck or bus by its vehicle id. */
export const vehicleSprite = (id: string): Sprite | null =>
  atlasSprite('garage-cars', id) ?? atlasSprite('freight-vehicles', id) ?? atlasSprite('bus-vehicles', id)
