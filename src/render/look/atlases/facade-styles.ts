// What the windows of each building style look like: one cell is one bay of one storey, 64 × 64 pixels.
import type { Random } from '../../../core/random'

/** tile in the atlas, bay width and storey height in metres */
export const FS = {
  resi: [0, 3.0, 3.0],
  office: [1, 1.6, 3.8],
  shop: [2, 3.4, 3.2],
  old: [3, 2.6, 3.3],
  frame: [4, 4.5, 3.2],
  mall: [5, 6, 5],
  podium: [6, 2.2, 4.2],
  resiB: [7, 3.0, 3.0],
  walk: [8, 2.9, 2.9],
  brick: [9, 3.2, 3.3],
  band: [10, 3.0, 3.9],
  fins: [11, 1.5, 3.8],
  bay: [12, 3.3, 3.0],
  factory: [13, 4.5, 4.4],
  hotel: [14, 2.2, 3.1],
} as const satisfies Record<string, readonly [number, number, number]>

export type FacadeStyle = keyof typeof FS

/** Paints into one cell, by day and by night. Every choice is drawn whether or not it shows. */
export interface CellBrush {
  day(color: string, x: number, y: number, w: number, h: number): void
  night(color: string, x: number, y: number, w: number, h: number): void
  /** the opening in the wall, with its frame and shadows */
  recess(x: number, y: number, w: number, h: number, frame?: string): void
  /** lets the wall show again */
  clear(x: number, y: number, w: number, h: number): void
  /** a pane by day */
  glass(x: number, y: number, w: number, h: number, base?: string): void
  /** where the same pane shines by night; which ones do, and how, is each building's own affair */
  lit(x: number, y: number, w: number, h: number, color?: string): void
  /** the stream of the early styles */
  r: Random
  /** the stream of the later styles */
  r2: Random
}

type Cell = (b: CellBrush, bay: number, storey: number) => void

const steps = (from: number, to: number, by: number): number[] =>
  Array.from({ length: Math.floor((to - from) / by) + 1 }, (_, i) => from + i * by)

function resi(b: CellBrush): void {
  b.recess(12, 14, 40, 34)
  b.glass(14, 18, 36, 28)
  b.day('#b8bab6', 31, 18, 2, 28)
  b.day('#d6d2c7', 10, 48, 44, 2)
  if (b.r() < 0.35) {
    b.day('rgba(24,25,24,.22)', 49, 39, 12, 11)
    b.day('#bfc2bb', 50, 38, 10, 9)
    for (const y of [40, 42, 44]) b.day('#8b938e', 52, y, 6, 1)
  }
  b.lit(14, 18, 36, 28)
}

/** Its wall is the colour of its glass, and shows in the spandrels. */
function office(b: CellBrush): void {
  b.glass(0, 0, 64, 64, b.r() < 0.2 ? '#747c80' : '#565e62')
  b.clear(0, 50, 64, 14)
  b.day('rgba(20,28,34,.42)', 0, 50, 64, 14)
  b.day('rgba(232,238,240,.5)', 0, 51, 64, 1)
  b.day('rgba(16,24,30,.7)', 0, 49, 64, 2)
  b.day('rgba(16,24,30,.7)', 0, 0, 2, 64)
  b.lit(2, 2, 60, 47)
}

function shop(b: CellBrush): void {
  b.recess(6, 12, 52, 38, '#7c817e')
  b.glass(8, 16, 48, 32)
  b.day('#b4b7ad', 31, 16, 2, 32)
  b.day('#b4b7ad', 5, 50, 54, 2)
  b.lit(8, 16, 48, 32)
}

function old(b: CellBrush): void {
  b.recess(18, 16, 28, 32, '#765a40')
  b.glass(21, 20, 22, 25, '#3d4440')
  b.day('#82664a', 31, 20, 2, 25)
  b.day('#82664a', 21, 30, 22, 2)
  b.day('#b4a18a', 17, 48, 30, 2)
  b.lit(21, 20, 22, 25)
  b.night('#302519', 31, 20, 2, 25)
  b.night('#302519', 21, 30, 22, 2)
}

function frame(b: CellBrush, bay: number, storey: number): void {
  if (storey === 1 && bay < 3) {
    b.day('#426350', 4, 0, 60, 54)
    for (const y of steps(0, 48, 6)) b.day('rgba(146,166,139,.14)', 4, y, 60, 1)
  } else {
    b.day('#464c4c', 4, 0, 60, 54)
  }
  b.day('rgba(12,17,18,.40)', 4, 0, 60, 5)
  b.day('rgba(29,33,31,.19)', 4, 54, 60, 3)
}

/** Light panels and ribbed dark ones by turns. Windows run round the even storeys; the others have slots in the dark bays. */
function mall(b: CellBrush, bay: number, storey: number): void {
  const isDark = bay % 2 === 1
  if (isDark) {
    b.day('rgba(30,34,38,.25)', 0, 0, 64, 64)
    for (const x of steps(3, 59, 4)) b.day('rgba(20,24,28,.14)', x, 0, 2, 64)
  } else {
    for (const at of [0, 32]) {
      b.day('rgba(243,239,222,.12)', at, at, 32, 32)
      b.day('rgba(28,27,25,.3)', 0, at, 64, 1)
    }
    b.day('rgba(28,27,25,.3)', 31, 0, 1, 64)
  }
  b.day('rgba(28,27,25,.4)', 0, 0, 1, 64)
  if (storey % 2) {
    if (!isDark) return
    for (const x of [14, 30, 46]) {
      b.glass(x, 6, 5, 52, '#3e535f')
      b.lit(x, 6, 5, 52)
    }
    return
  }
  b.day('rgba(30,32,31,.35)', 0, 15, 64, 29)
  b.glass(0, 18, 64, 22, '#3e535f')
  b.day('#c9cbc6', 0, 40, 64, 3)
  b.lit(1, 19, 62, 20)
  for (const x of [15, 31, 47]) {
    b.day('#748087', x, 18, 2, 22)
    b.night('#181611', x, 19, 2, 20)
  }
}

/** Shop windows are cut from the lowest storey of its tile. */
function podium(b: CellBrush, _bay: number, storey: number): void {
  b.glass(3, 5, 59, 55, '#4b626c')
  b.day('#384147', 0, 0, 64, 5)
  b.day('#384147', 0, 0, 3, 64)
  b.day('#8b9698', 3, 0, 1, 64)
  b.day('#8b9698', 0, 4, 64, 1)
  b.lit(4, 7, 57, 51, storey === 3 ? '#f2d29c' : undefined)
}

function resiB(b: CellBrush): void {
  b.recess(8, 10, 48, 33, '#8a8e89')
  b.glass(10, 13, 44, 27)
  b.day('#b5b8b0', 31, 13, 2, 27)
  b.day('#d7d5cc', 4, 40, 56, 14)
  b.day('#eeebe1', 4, 40, 56, 2)
  b.day('rgba(31,32,29,.20)', 5, 53, 54, 3)
  b.lit(10, 13, 44, 27)
}

function walk(b: CellBrush, bay: number): void {
  for (const y of steps(0, 56, 8)) b.day('rgba(30,28,25,.06)', 0, y, 64, 1)
  b.day('rgba(243,239,222,.10)', 0, 60, 64, 3)
  if (bay === 3) {
    // the stairwell, half a storey off
    b.recess(24, 30, 16, 18, '#8d918c')
    b.glass(26, 32, 12, 14, '#3d4643')
    b.lit(26, 32, 12, 14)
    return
  }
  b.recess(12, 16, 40, 32, '#8f938e')
  b.glass(14, 19, 36, 27, '#3c474c')
  b.lit(14, 19, 36, 27)
  b.day('#9ea4a3', 10, 14, 44, 2)
  b.day('#9ea4a3', 10, 47, 44, 3)
  b.day('#9ea4a3', 10, 14, 2, 36)
  b.day('#9ea4a3', 52, 14, 2, 36)
  for (const x of steps(15, 50, 5)) {
    b.day('rgba(150,156,154,.85)', x, 16, 1, 31)
    b.night('rgba(0,0,0,.55)', x, 16, 1, 31)
  }
  if (b.r2() < 0.3) {
    b.day('#c4c6c0', 40, 50, 14, 10)
    b.day('#8b938e', 42, 53, 10, 1)
    b.day('#8b938e', 42, 56, 10, 1)
  }
}

function brick(b: CellBrush): void {
  bricks(b, 'rgba(238,228,214,.13)', 4, 8)
  b.day('rgba(214,210,200,.85)', 11, 11, 42, 4)
  b.day('rgba(214,210,200,.85)', 10, 50, 44, 3)
  b.day('#e6e2d7', 13, 15, 38, 35)
  b.glass(15, 17, 34, 31, '#3b4648')
  b.day('#e6e2d7', 31, 17, 2, 31)
  b.day('#e6e2d7', 15, 28, 34, 2)
  b.lit(15, 17, 34, 31)
  b.night('#2a261e', 31, 17, 2, 31)
  b.night('#2a261e', 15, 28, 34, 2)
}

function band(b: CellBrush): void {
  b.day('rgba(30,32,31,.22)', 0, 12, 64, 36)
  b.glass(0, 14, 64, 32, '#4c6570')
  b.day('#9aa5a8', 0, 14, 2, 32)
  b.day('#9aa5a8', 32, 14, 1, 32)
  b.day('#9aa5a8', 0, 45, 64, 1)
  b.day('rgba(243,239,222,.10)', 0, 50, 64, 1)
  b.lit(2, 15, 60, 30)
}

function fins(b: CellBrush): void {
  const at = [5, 21, 37, 53]
  b.glass(0, 0, 64, 64, b.r2() < 0.25 ? '#6c7478' : '#50585c')
  b.day('#25313a', 0, 58, 64, 3)
  for (const x of at) {
    b.day('#c3c9ca', x, 0, 5, 64)
    b.day('#e1e5e4', x, 0, 1, 64)
  }
  for (const x of [11, 27, 43]) b.lit(x, 4, 9, 52)
  for (const x of at) b.night('#000', x, 0, 5, 64)
}

function bay(b: CellBrush, column: number): void {
  b.recess(8, 8, 48, 34, '#7f8583')
  b.glass(10, 11, 44, 29, '#3e5259')
  b.day('#b8bcb6', 31, 11, 2, 29)
  if (column % 2) {
    const trim = 'rgba(232,230,222,.9)'
    b.day(trim, 6, 6, 52, 3)
    b.day(trim, 6, 40, 52, 3)
    b.day(trim, 6, 6, 3, 37)
    b.day(trim, 55, 6, 3, 37)
  } else {
    b.day('rgba(176,200,206,.55)', 2, 44, 60, 13)
    b.day('#d8dad5', 2, 43, 60, 2)
    b.day('rgba(31,32,29,.18)', 2, 57, 60, 3)
  }
  b.lit(10, 11, 44, 29)
}

function factory(b: CellBrush): void {
  const bars = [0, 1, 2, 3, 4, 5, 6].map(k => Math.floor(6 + 8.6 * k)).filter(x => x < 58)
  b.day('rgba(28,27,25,.18)', 3, 5, 58, 55)
  b.day('#5d6466', 4, 6, 56, 52)
  b.glass(6, 8, 52, 48, b.r2() < 0.3 ? '#62737a' : '#4f5f66')
  for (const x of bars) b.day('#6c7477', x, 8, 1, 48)
  for (const y of steps(8, 48, 8)) b.day('#6c7477', 6, y, 52, 1)
  b.lit(6, 8, 52, 48)
  for (const x of bars) b.night('rgba(0,0,0,.6)', x, 8, 1, 48)
}

function hotel(b: CellBrush): void {
  b.day('rgba(243,239,222,.12)', 0, 56, 64, 2)
  for (const x of [7, 37]) {
    b.recess(x, 12, 20, 40, '#d2cec4')
    b.glass(x + 2, 14, 16, 36, '#3d474c')
    b.lit(x + 2, 14, 16, 36)
  }
}

/** Courses of brick over the whole cell, every second one set off by half a brick. */
export function bricks(b: CellBrush, color: string, course: number, length: number): void {
  for (let y = 0; y < 64; y += course) {
    b.day(color, 0, y, 64, 1)
    const offset = (y / course) % 2 ? length / 2 : 0
    for (let x = offset; x < 64; x += length) b.day(color, x, y, 1, course)
  }
}

/** by tile */
export const CELLS: readonly Cell[] = [
  resi,
  office,
  shop,
  old,
  frame,
  mall,
  podium,
  resiB,
  walk,
  brick,
  band,
  fins,
  bay,
  factory,
  hotel,
]
