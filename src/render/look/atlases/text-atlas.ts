// Every text of the street's signs in one picture, white on nothing: the geometry colours it. All texts of a stretch of
// street are one mesh with one material.

import type { CanvasTexture } from 'three'
import { renamed } from '../../../atlas/former-names'
import { BUS_CONFIG } from '../../../bus/config'
import { SHOPS } from '../../../world/names'
import { type TextStyle, textKey } from '../../../world/street/shop-look'
import { type Cell, canvas, tex } from '../../geometry'
import { letGo } from '../let-go'
import { drawFitted } from './name-atlas'
import { boardTexts, SOLID, signTexts } from './sign-texts'
import { createStationPanels } from './station-panels'
import { BOARD_H, BOARD_W, CELL_H, CELL_W, layoutTexts, type Place, SHOP_H, SHOP_W } from './text-layout'

/** Texts in another style than the plain one: old shop signs, small English lettering. The map adds its own. */
export const TEXT_STYLE: Record<string, TextStyle> = {}

export interface TextAtlas {
  /** by "h:" and text, or "v:" and shop name for upright signs */
  cell: Record<string, Cell>
  /** texts that came later, in order */
  extra: string[]
  /** the style in which each text was drawn */
  drawn: Record<string, TextStyle | ''>
  tex: CanvasTexture | null
  /** its width to its height */
  shape: number
}

const atlas: TextAtlas = { cell: {}, extra: [], drawn: {}, tex: null, shape: 1 }

export const text = {
  atlas,
  /** the panels of bus stops, drawn into a column of the same picture at every layout */
  stations: createStationPanels(atlas),

  /** The cell of a text, upright for a shop's name. Nothing for an unknown one: the sign then stands without it. */
  cell(key: string, vertical?: boolean | number): Cell | undefined {
    const prefix = vertical ? 'v:' : 'h:'
    // Orders in transit keep the former names of roads, exits and toll stations.
    return atlas.cell[prefix + key] ?? (key in renamed ? atlas.cell[prefix + renamed[key]] : undefined)
  },

  /** The cell of a text in the lettering of shops, where it has one of its own. */
  shopCell(name: string): Cell | undefined {
    return text.cell(textKey(name, TEXT_STYLE))
  },

  /**
   * Adds texts. True means that the atlas was laid out anew: every cell has moved, and all built streets must be built
   * again.
   */
  ensure(list: readonly string[]): boolean {
    const missing = [...new Set(list)].filter(name => name && (isNew(name) || isRestyled(name)))
    if (!missing.length) return false
    atlas.extra.push(...missing.filter(name => !atlas.extra.includes(name)))
    if (!atlas.tex) return false
    atlas.cell = {}
    buildText()
    return true
  },
}

const isNew = (name: string): boolean => !atlas.cell[`h:${name}`] && !atlas.extra.includes(name)

const isRestyled = (name: string): boolean =>
  name in atlas.drawn && atlas.drawn[name] !== (TEXT_STYLE[name] ?? '') && `h:${name}` in atlas.cell

export function buildText(): CanvasTexture {
  const picture = paintTexts()
  if (atlas.tex) {
    atlas.tex.dispose()
    atlas.tex.image = picture
    atlas.tex.needsUpdate = true
  } else {
    atlas.tex = letGo(tex(picture), paintTexts, text.stations.isPrinted)
    // Shop signs are read along the street, nearly edge on.
    atlas.tex.anisotropy = 8
  }
  return atlas.tex
}

/** The same texts get the same cells again. */
function paintTexts(): HTMLCanvasElement {
  const stops = BUS_CONFIG.route.stops.length
  const ruler = canvas(1, 1).getContext('2d')!
  const layout = layoutTexts({
    texts: [...signTexts(), ...atlas.extra],
    boards: boardTexts(),
    shops: SHOPS,
    stops,
    widthOf: text => (text === SOLID ? CELL_W : setFont(ruler, text).width),
  })
  const picture = canvas(layout.width, layout.height)
  const g = picture.getContext('2d')!
  g.fillStyle = g.strokeStyle = '#fff'
  g.textAlign = 'center'
  g.textBaseline = 'middle'
  g.lineJoin = 'round'
  const put: Put = (key, x, y, w, h, share = 1) => {
    atlas.cell[key] = [x / layout.width, 1 - (y + h) / layout.height, w / layout.width, h / layout.height, share]
  }

  for (const { text, x, y } of layout.boards) {
    drawFitted(g, text, x + BOARD_W / 2, y + 68, 92, 480)
    put(`h:${text}`, x, y, BOARD_W, BOARD_H)
  }
  for (const place of layout.texts) drawText(g, place, put)
  for (const { text, x, y } of layout.shops) {
    drawShop(g, text, x + SHOP_W / 2, y + 10)
    put(`v:${text}`, x, y, SHOP_W, SHOP_H)
  }
  atlas.shape = layout.width / layout.height
  text.stations.init(picture, stops)
  return picture
}

const FONTS = {
  '': ['bold', 'sans-serif'],
  serif: ['600', '"Songti SC", STSong, "Noto Serif CJK SC", "Noto Serif SC", "Source Han Serif SC", SimSun, serif'],
  en: ['500', '"Helvetica Neue", "Avenir Next", "Segoe UI", Arial, sans-serif'],
} as const

type Put = (key: string, x: number, y: number, w: number, h: number, share?: number) => void

/** px that a text may take */
const WIDEST = 240

interface Lettering {
  font: string
  /** px */
  size: number
  width: number
}

/** By style and text. The atlas is laid out anew when the map's texts come, and measuring takes longer than drawing. */
const letterings = new Map<string, Lettering>()

function measure(g: CanvasRenderingContext2D, text: string, style: TextStyle | ''): Lettering {
  const [weight, family] = FONTS[style]
  const full = style === 'en' ? 30 : 46
  const font = `${weight} ${full}px ${family}`
  g.font = font
  const { width } = g.measureText(text)
  if (width <= WIDEST) return { font, size: full, width }
  const size = Math.floor((full * WIDEST) / width)
  return { font: `${weight} ${size}px ${family}`, size, width: WIDEST }
}

/** Gives the pen the text's style, in the size at which it fits. */
function setFont(g: CanvasRenderingContext2D, text: string): Lettering {
  const style = TEXT_STYLE[text] ?? ''
  const key = `${style}:${text}`
  if ('letterSpacing' in g) g.letterSpacing = style === 'en' ? '4px' : '0px'
  const lettering = letterings.get(key) ?? measure(g, text, style)
  letterings.set(key, lettering)
  g.font = lettering.font
  return lettering
}

function drawText(g: CanvasRenderingContext2D, { text, x, y, w }: Place, put: Put): void {
  if (text === SOLID) {
    g.fillRect(x, y, CELL_W, CELL_H)
    put(`h:${text}`, x + 64, y + 24, 128, 16)
    return
  }
  const style = TEXT_STYLE[text] ?? ''
  const { size } = setFont(g, text)
  const cx = x + w / 2
  const cy = y + 34
  g.fillText(text, cx, cy)
  if (style === 'serif') {
    // Thickens the thin strokes of Song faces, which would blur on a far sign.
    g.lineWidth = 0.045 * size
    g.strokeText(text, cx, cy)
  }
  atlas.drawn[text] = style
  put(`h:${text}`, x, y, w, CELL_H, w / CELL_W)
  if (/^\d{2,3}$/.test(text)) {
    // Plates of speed limits show the digits in their own proportions.
    const m = g.measureText(text)
    const known = m.actualBoundingBoxAscent + m.actualBoundingBoxDescent > 0
    const up = known ? m.actualBoundingBoxAscent : 28
    const down = known ? m.actualBoundingBoxDescent : 24
    put(`h:@limit:${text}`, cx - m.width / 2 - 2, cy - up - 2, m.width + 4, up + down + 4)
  }
  if ('letterSpacing' in g) g.letterSpacing = '0px'
}

/** The name of a shop, one character below the other. */
function drawShop(g: CanvasRenderingContext2D, name: string, x: number, top: number): void {
  const letters = [...name]
  const size = Math.min(52, Math.floor(236 / letters.length))
  g.font = `bold ${size}px sans-serif`
  letters.forEach((letter, i) => {
    g.fillText(letter, x, top + size * (i + 0.5) + (236 - size * letters.length) / 2)
  })
}
