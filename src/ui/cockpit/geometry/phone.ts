// The driver's phone: at the side of the cockpit, above the pedals or the stalks, and never over the wheel.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout, PhoneLayout } from '../layout-record'
import { boxAt, collide, grown } from './boxes'
import { clearPlace } from './clear-place'
import { pedalObstacles } from './pedals'
import { CONTROL_EDGE, placedParts } from './wheel'

/** A swipe that starts nearer to the edge is taken by the system as "back". */
const PH_EDGE = 48
const HANDLE_EDGE = 40
const PH_SMIN = 0.55
const PH_SDEF = 0.85
const PH_GAP = 8
/** Room beside the phone for the handles on its inner side. */
const HANDLES = 38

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

/** The phone at its default size and place. */
export function defaultPhone(
  screen: Surroundings & Pick<CockpitLayout, 'setB' | 'safeInsets'>,
  card: PhoneCard,
): PhoneLayout {
  const { W, H, land, ins } = screen
  const { eR, bottom, height } = frame(screen)
  const w = Math.round(0.5 * height)
  const h = Math.round(height)
  const eL = Math.max(PH_EDGE, 8 + ins.l)
  const sMax = Math.max(PH_SMIN, Math.floor(Math.min((H - 12) / h, (W - eL - eR) / w) * 1000) / 1000)
  const phone = { w, h, uiS: phoneContentScale(w, card, land), eL, eR, bottom, sMax, defX: Math.max(eL, W - w - eR) }
  const sized = { ...phone, ...phoneSize(phone, clamp(PH_SDEF, PH_SMIN, sMax), W, H) } as PhoneLayout
  return Object.assign(sized, defaultCorner(screen, sized))
}

/** Scale, visible size and the range of the corner. */
function phoneSize({ w, h }: Pick<PhoneLayout, 'w' | 'h'>, scale: number, W: number, H: number) {
  const s = Math.round(scale * 1000) / 1000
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

/** Puts the phone down, and its handles beside it. @returns the box of the handles */
export function placePhone(phone: PhoneLayout, x: number, y: number, W: number, H: number, kind: PhoneHandles): Box {
  phone.x = clamp(Math.round(x), Math.ceil(phone.minX), Math.floor(phone.maxX))
  phone.y = clamp(Math.round(y), Math.ceil(phone.minY), Math.floor(phone.maxY))
  const right = phone.x + phone.vw
  const inner = phone.x + phone.vw / 2 < W / 2 ? 'r' : 'l'
  const column = HANDLE_COLUMNS[kind]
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
  return [hx - 8, hy - 8, hx + 30, hy + column + 8]
}

/** The phone keeps off the wheel, and leaves its handles room beside the pedals. */
export const phoneObstacles = ({ wu, pedals }: Pick<CockpitLayout, 'wu' | 'pedals'>): Box[] => [
  ...placedParts(wu).map(part => grown(part, PH_GAP)),
  ...pedalObstacles(pedals, HANDLES),
]

/** Where the phone goes when it covers the wheel or the pedals; null when it may stay, or has nowhere to go. */
export function phoneOffWheel(phone: PhoneLayout, obstacles: readonly Box[]): [number, number] | null {
  const box = phoneBox(phone)
  if (!obstacles.some(block => collide(box, block))) return null
  const { minX: x0, maxX: x1, minY: y0, maxY: y1, vw, vh } = phone
  return clearPlace(phone.x, phone.y, [[0, 0, vw, vh]], obstacles, { x0, x1, y0, y1 }, true)
}
