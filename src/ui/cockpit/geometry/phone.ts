// The driver's phone: at the side of the cockpit, above the pedals or the stalks, and never over the wheel.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout, PhoneLayout } from '../layout-record'
import { boxAt, collide, grown } from './boxes'
import { clearPlace } from './clear-place'
import { thousandths } from './movable'
import { pedalObstacles } from './pedals'
import { CONTROL_EDGE, cornerAt, HANDLE_EDGE, type Range } from './range'
import { type Places, spansScreen } from './slots'
import { placedParts } from './wheel'

/** A swipe that starts nearer to the edge is taken by the system as "back". */
const PH_EDGE = 48
export const PH_SMIN = 0.55
const PH_SDEF = 0.85
export const PH_GAP = 8
/** Room beside the phone for the handles on its inner side. */
export const HANDLES = 38

/** What the phone shows decides how wide its content is laid out. */
export type PhoneCard = 'paid' | 'energy' | 'store' | 'other'

/** Which handles stand beside the phone; their column is that tall, px. */
const HANDLE_COLUMNS = { trip: 118, taxi: 86, other: 54 }
export type PhoneHandles = keyof typeof HANDLE_COLUMNS

/** What the frame is fitted between; the boxes are those of the default places. */
type Surroundings = Pick<CockpitLayout, 'W' | 'H' | 'land' | 'ins' | 'wl' | 'mirrorY' | 'pedals' | 'wu'>

/** The frame at scale 1, twice as tall as wide, above whatever stands below it. */
function frame({ W, H, land, ins, wl, mirrorY, pedals, wu }: Surroundings) {
  const [, signal] = wu.def
  if (wl) {
    const bottom = wu.gasH + 22 + ins.b
    const height = land ? H - bottom - 84 : uprightHeight(H)
    return { eR: 8 + ins.r, bottom, height: Math.min(height, H - bottom - (land ? 84 : mirrorY + 12)) }
  }
  if (!land) {
    const bottom = H - signal[1] - wu.bkGap + 8
    return { eR: 8 + ins.r, bottom, height: Math.min(uprightHeight(H), H - bottom - mirrorY - 58) }
  }
  // Left of the stalks, and above the pedals where it would reach them.
  const eR = W - signal[0] + 8
  const room = H - mirrorY - 8
  const overPedals = W - eR - 0.5 * (room - 70) <= pedals.dx + pedals.w + 8
  const bottom = overPedals ? H - pedals.dy + 10 : 12 + ins.b
  return { eR, bottom, height: Math.min(room - 70, room - bottom) }
}

const uprightHeight = (H: number): number => Math.round(2 * clamp(0.185 * H, 140, 172))

/** The content is laid out at a width at which it can be read, and scaled down to the frame. */
export function phoneContentScale(frameWidth: number, card: PhoneCard, land: boolean): number {
  const width = Math.max(1, frameWidth - 8)
  const narrow = card !== 'other' || width < 120 || land
  const least = card === 'paid' ? 160 : narrow ? 140 : 0
  return least ? Math.min(1, width / least) : 1
}

/** The phone at its default place. @param scale that the player chose */
export function defaultPhone(
  screen: Surroundings & Pick<CockpitLayout, 'setB' | 'safeInsets'>,
  card: PhoneCard,
  handles: PhoneHandles,
  scale = PH_SDEF,
): PhoneLayout {
  const { W, H, land, ins } = screen
  const { eR, bottom, height } = frame(screen)
  const w = Math.round(0.5 * height)
  const h = Math.round(height)
  const eL = Math.max(PH_EDGE, 8 + ins.l)
  const sMax = Math.max(PH_SMIN, Math.floor(Math.min((H - 12) / h, (W - eL - eR) / w) * 1000) / 1000)
  const phone = { w, h, uiS: phoneContentScale(w, card, land), eL, eR, bottom, sMax, defX: Math.max(eL, W - w - eR) }
  const size = phoneSize(phone, clamp(scale, PH_SMIN, sMax), W, H)
  const sized = { ...phone, ...size, handleColumn: HANDLE_COLUMNS[handles] } as PhoneLayout
  return Object.assign(sized, defaultCorner(screen, sized))
}

export const usualScale = ({ sMax }: PhoneLayout): number => clamp(PH_SDEF, PH_SMIN, sMax)

/** Scale, visible size and the range of the corner. */
export function phoneSize({ w, h }: Pick<PhoneLayout, 'w' | 'h'>, scale: number, W: number, H: number) {
  const s = thousandths(scale)
  const [vw, vh] = [w * s, h * s]
  return {
    s,
    vw,
    vh,
    minX: CONTROL_EDGE,
    maxX: Math.max(CONTROL_EDGE, W - vw - CONTROL_EDGE),
    minY: CONTROL_EDGE,
    maxY: Math.max(CONTROL_EDGE, H - vh - CONTROL_EDGE),
  }
}

function defaultCorner(
  { W, H, land, ins, wl, safeInsets, setB, pedals }: Surroundings & Pick<CockpitLayout, 'setB' | 'safeInsets'>,
  { vw, vh, eL, eR, bottom }: PhoneLayout,
): { x: number; y: number } {
  const minX = Math.max(eL, CONTROL_EDGE + ins.l)
  const minY = Math.max(6, CONTROL_EDGE + safeInsets.t)
  const maxX = Math.max(minX, W - vw - Math.max(eR, CONTROL_EDGE + ins.r))
  const maxY = Math.max(minY, H - vh - CONTROL_EDGE - ins.b)
  if (!land || wl) return { x: maxX, y: clamp(H - bottom - vh, minY, maxY) }
  const y = clamp(pedals.dy - 10 - vh, minY, maxY)
  const besideSettings = setB && y < setB[3] ? setB[2] + 12 : minX
  return { x: Math.min(Math.max(minX, besideSettings), maxX), y }
}

export const phoneBox = ({ x, y, vw, vh }: PhoneLayout): Box => boxAt(x, y, vw, vh)

export const phoneRange = ({
  minX,
  maxX,
  minY,
  maxY,
}: Pick<PhoneLayout, 'minX' | 'maxX' | 'minY' | 'maxY'>): Range => ({ x0: minX, x1: maxX, y0: minY, y1: maxY })

/** Puts the phone where the player left it. */
export function restorePhone(layout: CockpitLayout, places: Places): void {
  const { W, H, ph, slots } = layout
  const saved = places.phPos?.[slots.phone]
  const inset = { x0: ph.eL, x1: Math.max(ph.eL, W - ph.vw - ph.eR), y0: 6, y1: Math.max(6, H - ph.vh - 6) }
  const [x, y] = saved ? cornerAt(saved, spansScreen(places, slots, 'phone') ? phoneRange(ph) : inset) : [ph.x, ph.y]
  placePhone(layout, x, y)
}

/** Puts the phone down, and its handles beside it. */
export function placePhone(layout: CockpitLayout, x: number, y: number): void {
  const { W, H, ph: phone } = layout
  phone.x = clamp(Math.round(x), Math.ceil(phone.minX), Math.floor(phone.maxX))
  phone.y = clamp(Math.round(y), Math.ceil(phone.minY), Math.floor(phone.maxY))
  const right = phone.x + phone.vw
  const inner = phone.x + phone.vw / 2 < W / 2 ? 'r' : 'l'
  const column = phone.handleColumn
  const hx = Math.round(clamp(inner === 'r' ? right + 6 : phone.x - 28, HANDLE_EDGE, W - HANDLE_EDGE - 22))
  const hy = Math.round(clamp(phone.y + 6, HANDLE_EDGE, H - HANDLE_EDGE - column))
  phone.inner = inner
  phone.tripBtn = {
    x: hx,
    y: hy + 64,
    edgeX: inner === 'l' ? clamp(right, 88, W - HANDLE_EDGE) : clamp(phone.x, HANDLE_EDGE, W - 88),
    edgeY: clamp(phone.y + 10, HANDLE_EDGE, H - 88),
    right: inner === 'l',
  }
  layout.phHandlesB = [hx - 8, hy - 8, hx + 30, hy + column + 8]
}

/** The phone keeps off the wheel, and leaves its handles room beside the pedals. */
export const phoneObstacles = ({ wu, pedals }: Pick<CockpitLayout, 'wu' | 'pedals'>): Box[] => [
  ...placedParts(wu).map(part => grown(part, PH_GAP)),
  ...pedalObstacles(pedals, HANDLES),
]

/** A phone that covers the wheel or the pedals makes way, if it has anywhere to go. */
export function phoneOffWheel(layout: CockpitLayout): void {
  const { ph } = layout
  const obstacles = phoneObstacles(layout)
  if (!obstacles.some(block => collide(phoneBox(ph), block))) return
  const { x0, x1, y0, y1 } = phoneRange(ph)
  const whole = { x0, x1: Math.floor(x1), y0, y1: Math.floor(y1) }
  const free = clearPlace(ph.x, ph.y, [[0, 0, ph.vw, ph.vh]], obstacles, whole, true)
  if (free) placePhone(layout, ...free)
}
