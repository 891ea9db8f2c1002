// The windows of all buildings in one picture by day and one by night, so that a wall is a single quad.
import type { CanvasTexture } from 'three'
import { rng } from '../../../core/random'
import { type Cell, canvas, tex } from '../../geometry'
import { letGo } from '../let-go'
import type { Rect } from '../sheet'
import { surfaces } from '../uniforms'
import { bricks, CELLS, type CellBrush, type FacadeStyle, FS } from './facade-styles'

const TILE = 256
const CELL = 64
/** tiles that every street needs; the later ones belong to districts of the map */
const EARLY = 8
/** of four tiles */
const ROWS = 4

/** Rooms that are seen through the panes. */
interface Interiors {
  picture: CanvasImageSource
  cells: readonly Rect[]
}

const atlas = {
  win: null as Interiors | null,
  day: null as CanvasTexture | null,
  em: null as CanvasTexture | null,
}

export const facade = {
  styles: FS,

  /** The rectangle of a style's tile. */
  rect(key: FacadeStyle): Cell {
    const tile = FS[key][0]
    return [(tile % 4) * 0.25, 1 - (Math.floor(tile / 4) + 1) / ROWS, 0.25, 1 / ROWS]
  },

  has: (key: string): key is FacadeStyle => key in FS,

  /** Lays pictures of rooms behind the panes, once. True means that all built streets must be built again. */
  windows(picture: CanvasImageSource | null | undefined, cells: readonly Rect[] | null | undefined): boolean {
    if (atlas.win || !picture || !cells?.length) return false
    atlas.win = { picture, cells }
    if (!atlas.day) return false
    buildFacade()
    return true
  },
}

/** Paints the atlas into the same textures. Returns the one by day. */
export function buildFacade(): CanvasTexture {
  const { day, night } = pictures()
  atlas.day = renewed(atlas.day, day, true, () => pictures().day)
  atlas.em = renewed(atlas.em, night, false, () => pictures().night)
  surfaces.litWindows.value = atlas.em
  return atlas.day
}

/** They always come out the same. */
function pictures(): Record<'day' | 'night', HTMLCanvasElement> {
  const height = ROWS * TILE
  const day = canvas(4 * TILE, height)
  const night = canvas(4 * TILE, height)
  const dayPen = day.getContext('2d')!
  const nightPen = night.getContext('2d')!
  nightPen.fillStyle = '#000'
  nightPen.fillRect(0, 0, 4 * TILE, height)
  paint(dayPen, nightPen)
  return { day, night }
}

function renewed(
  old: CanvasTexture | null,
  picture: HTMLCanvasElement,
  premultiplied: boolean,
  again: () => HTMLCanvasElement,
): CanvasTexture {
  const texture = old ?? tex(picture)
  texture.dispose()
  texture.image = picture
  texture.premultiplyAlpha = premultiplied
  texture.anisotropy = 4
  texture.needsUpdate = true
  return letGo(texture, again)
}

function paint(day: CanvasRenderingContext2D, night: CanvasRenderingContext2D): void {
  // The later tiles have streams of their own: adding them leaves the early ones as they are.
  const r = rng(99)
  const r2 = rng(1107)
  const detail = rng(801)
  const rooms = rng(1301)
  CELLS.forEach((cell, tile) => {
    for (let storey = 0; storey < 4; storey++) {
      for (let bay = 0; bay < 4; bay++) {
        const x = (tile % 4) * TILE + bay * CELL
        const y = Math.floor(tile / 4) * TILE + storey * CELL
        const brush = createBrush(day, night, x, y, { r, r2, rooms }, CURTAIN_WALLS.has(tile) ? 0.2 : 0.62)
        if (tile < EARLY && !PLAIN_WALLS.has(tile)) {
          brush.day('rgba(30,28,25,.10)', 0, 62, 64, 1)
          brush.day('rgba(243,239,222,.08)', 0, 63, 64, 1)
          if (tile === FS.old[0]) bricks(brush, 'rgba(50,40,32,.08)', 8, 16)
          specks(brush, 18, detail, 'rgba(34,31,26,.035)', 'rgba(235,231,218,.035)')
        }
        cell(brush, bay, storey)
        if (tile >= EARLY) specks(brush, 14, r2, 'rgba(34,31,26,.03)', 'rgba(235,231,218,.03)')
      }
    }
  })
}

/** Their glass mirrors the sky: with rooms as plain as elsewhere, a tower would look muddy. */
const CURTAIN_WALLS = new Set<number>([FS.office[0], FS.fins[0]])

/** All glass or open floors: no joints, no specks. */
const PLAIN_WALLS = new Set<number>([FS.office[0], FS.frame[0], FS.podium[0]])

function specks(brush: CellBrush, count: number, random: () => number, dark: string, light: string): void {
  for (let i = 0; i < count; i++) {
    const color = random() < 0.5 ? dark : light
    const x = Math.floor(random() * 63)
    brush.day(color, x, Math.floor(random() * 62), 1, 1)
  }
}

function createBrush(
  dayPen: CanvasRenderingContext2D,
  nightPen: CanvasRenderingContext2D,
  left: number,
  top: number,
  random: { r: () => number; r2: () => number; rooms: () => number },
  roomOpacity: number,
): CellBrush {
  const fill =
    (pen: CanvasRenderingContext2D) => (color: string | CanvasGradient, x: number, y: number, w: number, h: number) => {
      pen.fillStyle = color
      pen.fillRect(left + x, top + y, w, h)
    }
  const day = fill(dayPen)
  const night = fill(nightPen)
  return {
    day,
    night,
    r: random.r,
    r2: random.r2,
    recess(x, y, w, h, frame = '#d0cec7') {
      day('rgba(26,28,29,.19)', x - 2, y - 3, w + 5, h + 7)
      day(frame, x, y, w, h)
      day('#393e40', x + 1, y + 1, w - 2, 3)
      day('rgba(27,28,28,.28)', x - 1, y + h + 1, w + 3, 2)
    },
    clear: (x, y, w, h) => dayPen.clearRect(left + x, top + y, w, h),
    glass(x, y, w, h, base = '#40515d') {
      const shine = dayPen.createLinearGradient(left + x, top + y, left + x + 0.18 * w, top + y + h)
      shine.addColorStop(0, '#71838b')
      shine.addColorStop(0.38, base)
      shine.addColorStop(1, '#2e3b43')
      day(shine, x, y, w, h)
      if (atlas.win && w >= 6 && h >= 6) {
        dayPen.globalAlpha = roomOpacity
        room(dayPen, atlas.win, random.rooms, left + x, top + y, w, h)
        dayPen.globalAlpha = 1
        day('rgba(46,60,70,.28)', x, y, w, h)
      }
      day('rgba(199,218,220,.17)', x + 0.68 * w, y, Math.max(1, 0.06 * w), h)
      day('rgba(13,22,29,.24)', x, y + h - 2, w, 2)
    },
    lit(x, y, w, h, color = '#fff') {
      const lamp = nightPen.createLinearGradient(0, top + y, 0, top + y + h)
      lamp.addColorStop(0, color)
      lamp.addColorStop(1, '#c8b094')
      night(lamp, x, y, w, h)
      night('#181611', x, y, w, 2)
      if (w > 30) night('#24231f', x + Math.floor(w / 2), y, 2, h)
    },
  }
}

/** A part of a room, in the pane's proportions. */
function room(
  pen: CanvasRenderingContext2D,
  { picture, cells }: Interiors,
  random: () => number,
  x: number,
  y: number,
  w: number,
  h: number,
): void {
  const [cx, cy, cw, ch] = cells[Math.floor(random() * cells.length)]
  const k = Math.min(cw / w, ch / h)
  const sx = cx + (cw - k * w) * random()
  const sy = cy + (ch - k * h) * random()
  pen.drawImage(picture, sx, sy, k * w, k * h, x, y, w, h)
}
