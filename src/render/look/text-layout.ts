// Where each text stands in the text atlas. Pixels from the top left.

export const CELL_W = 256
export const CELL_H = 64
export const BOARD_W = 512
export const BOARD_H = 128
/** Upright shop signs stand in a strip below the ordinary cells. */
export const SHOP_W = 64
export const SHOP_H = 256

const COLUMNS = 8
/** the ordinary cells beside the shop strip: three columns of four rows */
const BESIDE = 3
const BESIDE_ROWS = SHOP_H / CELL_H

export interface Place {
  text: string
  x: number
  y: number
}

export interface TextLayout {
  width: number
  height: number
  /** ordinary cells */
  texts: Place[]
  /** double-size cells for the boards of toll plazas */
  boards: Place[]
  /** upright cells */
  shops: Place[]
}

export interface TextDemand {
  /** in order; duplicates are laid once */
  texts: readonly string[]
  boards: readonly string[]
  shops: readonly string[]
  /** stops of the bus route, each with a label of its own */
  stops: number
  freight: boolean
}

export function layoutTexts({ texts, boards, shops, stops, freight }: TextDemand): TextLayout {
  const large = [...new Set(boards)]
  const small = [...new Set(texts)].filter(text => !large.includes(text))
  const beside = BESIDE * BESIDE_ROWS
  const needed = SHOP_H + CELL_H * Math.ceil(Math.max(0, small.length - beside) / COLUMNS)
  const upper = Math.max(freight ? 1280 : 1024, stops * 128, needed)
  const rows = (upper - SHOP_H) / CELL_H
  const shopsAcross = (COLUMNS * CELL_W) / SHOP_W
  return {
    width: stops > 0 ? 2560 : 2304,
    height: upper + BOARD_H * Math.ceil(large.length / 4),
    texts: small.map((text, n) => {
      const extra = n - rows * COLUMNS
      return extra < 0
        ? { text, x: (n % COLUMNS) * CELL_W, y: Math.floor(n / COLUMNS) * CELL_H }
        : { text, x: (5 + (extra % BESIDE)) * CELL_W, y: (rows + Math.floor(extra / BESIDE)) * CELL_H }
    }),
    boards: large.map((text, i) => ({ text, x: (i % 4) * BOARD_W, y: upper + Math.floor(i / 4) * BOARD_H })),
    shops: shops.map((text, i) => ({
      text,
      x: (i % shopsAcross) * SHOP_W,
      y: upper - SHOP_H + Math.floor(i / shopsAcross) * SHOP_H,
    })),
  }
}
