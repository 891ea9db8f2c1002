// Where each text stands in the text atlas. Pixels from the top left.
import { clamp } from '../../../core/math'
import { LABEL, PANEL } from './station-print'

export const CELL_W = 256
export const CELL_H = 64
export const BOARD_W = 512
export const BOARD_H = 128
/** of upright shop signs */
export const SHOP_W = 64
export const SHOP_H = 256

const WIDTH = 2560
/** From here on the upper rows belong to the bus stops: two panels, and a label for each stop beside them. */
export const PANELS_X = 2048
/** blank on each side of a text, so that far signs don't show their neighbours; and the narrowest cell */
const MARGIN = 12
const NARROWEST = 64

export interface Place {
  text: string
  x: number
  y: number
  w: number
}

export interface TextLayout {
  width: number
  height: number
  /** ordinary cells, each as wide as its text needs */
  texts: Place[]
  /** double-size cells for the boards of toll plazas */
  boards: Place[]
  /** upright cells */
  shops: Place[]
}

export interface TextDemand {
  /** duplicates are laid once */
  texts: readonly string[]
  boards: readonly string[]
  shops: readonly string[]
  /** stops of the bus route, each with a label of its own */
  stops: number
  /** px of an ordinary text as it is drawn */
  widthOf(text: string): number
}

/** The tallest cells first, then the widest, each into the first rows that have room for it. */
export function layoutTexts({ texts, boards, shops, stops, widthOf }: TextDemand): TextLayout {
  const panelRows = Math.max(2 * PANEL.h, stops * LABEL.h) / CELL_H
  /** how far each row is filled */
  const filled: number[] = Array(panelRows).fill(0)

  function place(text: string, w: number, h: number): Place {
    const rows = h / CELL_H
    for (let row = 0; ; row++) {
      const x = Math.max(0, ...filled.slice(row, row + rows))
      if (x + w > (row < panelRows ? PANELS_X : WIDTH)) continue
      for (let k = 0; k < rows; k++) filled[row + k] = x + w
      return { text, x, y: row * CELL_H, w }
    }
  }

  const large = new Set(boards)
  const places = {
    shops: shops.map(text => place(text, SHOP_W, SHOP_H)),
    boards: [...large].map(text => place(text, BOARD_W, BOARD_H)),
    texts: [...new Set(texts)]
      .filter(text => !large.has(text))
      .map(text => ({ text, w: clamp(8 * Math.ceil((widthOf(text) + 2 * MARGIN) / 8), NARROWEST, CELL_W) }))
      .sort((a, b) => b.w - a.w)
      .map(({ text, w }) => place(text, w, CELL_H)),
  }
  return { width: WIDTH, height: filled.length * CELL_H, ...places }
}
