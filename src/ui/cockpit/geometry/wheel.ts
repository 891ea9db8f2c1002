// The steering wheel with what sticks out of its column: two stalks above it, and the high-beam button on the tip of the
// left one. It is placed and scaled as one, and nothing may cover it, for the finger circles the whole rim.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout, ControlInsets, PedalLayout, WheelLayout, WheelParts } from '../layout-record'
import { around, boxAt, collide, grown, moved } from './boxes'
import { clearPlace } from './clear-place'
import { groundLine, pedalObstacles, sideMargins } from './pedals'
import { type Corner, cornerAt, cornerRange, type Range, screenEdges } from './range'
import { BACK_KEY } from './screen'
import { covers } from './slide'
import { type Places, spansScreen } from './slots'

const STALK_HEIGHT = 60
/** How far each stalk reaches into the column. */
const ROOT = 15
/** The lamp button sits this far in from the stalk's tip. */
const LAMP_IN = 14
const LAMP_GAP = 6
/** Margin around what the wheel must not cover. */
export const MARGIN = 8
/** The default stalk stands 7 px from the settings button on the smallest screens. */
const SETTINGS_MARGIN = 6
/** Smallest scale, and the largest diameter as a share of the short side. */
const WS_MIN = 0.6
const WS_MAXF = 0.6
/** The save keeps no larger scale. */
const WS_MAX = 2

export interface WheelScreen {
  W: number
  H: number
  ins: ControlInsets
  safeTop: number
  wl: boolean
  /** the page does not turn the app */
  upright: boolean
  setB: Box | null
  pedals: PedalLayout
  /** a convertible has a button for its roof beside the wheel */
  roofButton: boolean
}

/** The assembly at its default place, before it has met its obstacles. */
export function defaultWheel(screen: WheelScreen): WheelLayout {
  const { W, H, ins, safeTop, wl, pedals, setB, roofButton } = screen
  const { k } = pedals
  const land = W > H
  const ground = groundLine(H, ins)
  const { left: edgeL } = sideMargins(ins)
  const pedalColumn = pedals.brW + 8 + pedals.gasW

  let ws0 = Math.round(land ? Math.min(0.46 * H, 190) : Math.max(150, Math.min(0.55 * W, 230, W - pedalColumn - 25)))
  if (roofButton && land && !wl && W < 640) ws0 = Math.round(0.78 * ws0)
  const dL = land ? edgeL + 40 : Math.max(5 + ins.l, ins.backY ? ins.backX + 8 : 0)
  const dR = W - (land ? 10 : 5) - ins.r

  // The stalks fill the room beside the column at the default place; from then on they keep their proportions.
  const pivot = (wl ? dL : dR - ws0) + ws0 / 2
  const columnLeft = W - sideMargins(ins).right - pedalColumn
  const rightEnd = Math.min(W - 6 - ins.r, wl ? columnLeft - 8 : Number.POSITIVE_INFINITY)
  const cruiseRow = pedals.assist ? 36 * k : 0

  const wheel: WheelLayout = {
    ws0,
    k,
    wl,
    bkH: STALK_HEIGHT,
    bkW: Math.round(clamp(pivot - 14 - (6 + ins.l), 56, 96)) + 30,
    wW: Math.round(clamp(rightEnd - pivot - 14, 50, 96)) + 15,
    bkGap: 10 * k,
    lpW: 42 * k,
    lpH: 34 * k,
    lpIn: LAMP_IN,
    lpShift: 0,
    gasH: pedals.gasH + cruiseRow,
    dL,
    dR,
    oL: 2 + ins.l,
    oR: W - 2 - ins.r - (roofButton && land && !wl ? 76 : 0),
    oT: Math.round(safeTop + 50),
    oB: ground - (roofButton && !land ? 70 : 0),
    back: backKey(screen),
    phone: null,
    manual: false,
    def: [] as unknown as WheelParts,
    sMin: WS_MIN * k,
    sMax: 1,
    x: 0,
    y: 0,
    s: k,
  }
  Object.assign(wheel, lampOffset(wheel, ground, setB))
  wheel.sMax = largestScale(wheel, Math.min(W, H))
  wheel.def = partsAt(wheel, ...defaultCorner(wheel, k), k)
  return wheel
}

function backKey({ W, H, ins, safeTop, upright }: WheelScreen): Box | null {
  if (ins.backY) return [0, H - ins.backY, ins.backX, H]
  return upright && H >= W ? [0, 0, BACK_KEY.width, Math.max(safeTop, BACK_KEY.height)] : null
}

/** The lamp button makes way for the settings button, so that the default assembly never has to move because of it. */
function lampOffset(wheel: WheelLayout, ground: number, setB: Box | null) {
  const { ws0, k, wl, dL, dR, bkW, bkH, bkGap, lpW, lpH } = wheel
  if (!setB) return {}
  const ws = Math.round(ws0 * k)
  const x = (wl ? dL : dR - ws) + ws / 2 - (bkW - ROOT) * k
  const y = ground - ws - bkH * k - bkGap - lpH - LAMP_GAP
  const blocked = (left: number) => collide(grown(boxAt(left, y, lpW, lpH), MARGIN), setB)
  const lpIn = blocked(x + LAMP_IN) ? clamp(setB[0] - MARGIN - lpW - x, 0, LAMP_IN) : LAMP_IN
  return { lpIn, lpShift: blocked(x + lpIn) ? Math.max(0, setB[2] + MARGIN - x - lpIn) : 0 }
}

function largestScale(wheel: WheelLayout, shortSide: number): number {
  const { ws0, k, bkH, bkGap, lpH, oL, oR, oT, oB } = wheel
  const [x0, , x1] = around(wheelParts(wheel, k))
  const upwards = (oB - oT - lpH - LAMP_GAP - bkGap) / (ws0 + bkH)
  return Math.max(1, Math.min((WS_MAXF * shortSide) / ws0, upwards, (oR - oL) / (x1 - x0), WS_MAX * k))
}

type Surroundings = Pick<CockpitLayout, 'W' | 'H' | 'wu' | 'pedals' | 'setB'>

/** What the assembly keeps clear of at rest. */
export function wheelObstacles({ wu, pedals, setB }: Surroundings): Box[] {
  const back = wu.back && !wu.manual ? grown(wu.back, MARGIN) : null
  return [...pedalObstacles(pedals), back, setB && grown(setB, SETTINGS_MARGIN), wu.phone].filter(box => box !== null)
}

/** The parts at a scale, relative to the wheel's corner. The lamp button keeps its size. */
export function wheelParts(wheel: WheelLayout, s: number): WheelParts {
  const { ws0, bkH, bkW, wW, bkGap, lpW, lpH, lpIn, lpShift } = wheel
  const ws = Math.round(ws0 * s)
  const pivot = ws / 2
  const tip = pivot - (bkW - ROOT) * s
  const top = -bkH * s - bkGap
  return [
    [0, 0, ws, ws],
    [tip, top, pivot + ROOT * s, -bkGap],
    [pivot, top, pivot + wW * s, -bkGap],
    boxAt(tip + lpIn + lpShift, top - LAMP_GAP - lpH, lpW, lpH),
  ]
}

const partsAt = (wheel: WheelLayout, x: number, y: number, s: number): WheelParts =>
  wheelParts(wheel, s).map(part => moved(part, x, y)) as WheelParts

/** The parts where the assembly stands. */
export const placedParts = (wheel: WheelLayout): WheelParts => partsAt(wheel, wheel.x, wheel.y, wheel.s)

/** The range of default places: it keeps the device's insets and the status line. */
const defaultRange = (wheel: WheelLayout, s: number): Range => {
  const { oL, oT, oR, oB } = wheel
  return cornerRange(around(wheelParts(wheel, s)), [oL, oT, oR, oB])
}

/** Where the wheel's corner may stand at a scale. */
export const wheelRange = (screen: Surroundings, s: number): Range =>
  screen.wu.manual ? cornerRange(around(wheelParts(screen.wu, s)), screenEdges(screen)) : defaultRange(screen.wu, s)

function defaultCorner(wheel: WheelLayout, s: number): Corner {
  const { ws0, wl, dL, dR, oB } = wheel
  const ws = Math.round(ws0 * s)
  const { x0, x1, y0, y1 } = defaultRange(wheel, s)
  return [clamp(wl ? dL : dR - ws, x0, x1), clamp(oB - ws, y0, y1)]
}

/** Puts the assembly on the free place nearest to its saved one, else to its default one; at last on that all the same. */
export function restoreWheel(layout: Surroundings & Pick<CockpitLayout, 'slots'>, places: Places): void {
  const { wu, slots } = layout
  const saved = places.whPos?.[slots.wheel]
  const s = clamp((places.whScale?.[slots.wheel] || 1) * wu.k, wu.sMin, wu.sMax)
  wu.manual = !!saved && spansScreen(places, slots, 'wheel')
  if (wu.manual) wu.lpShift = 0
  const range = wheelRange(layout, s)
  const [parts, obstacles] = [wheelParts(wu, s), wheelObstacles(layout)]
  const near = ([x, y]: Corner) => clearPlace(x, y, parts, obstacles, range)
  const wanted = saved && cornerAt(saved, range)
  // Wedged between the pedals and the edge it comes back half a pixel off: no reason to look for another place.
  const fits =
    wanted &&
    !covers(
      ...wanted,
      parts,
      obstacles.map(box => grown(box, -1)),
    )
  const place = (fits ? wanted : wanted && near(wanted)) ?? near(defaultCorner(wu, s))
  const [x, y] = place ?? defaultCorner(wu, wu.k)
  Object.assign(wu, { x, y, s: place ? s : wu.k })
}

/** Where the elements of the assembly go, and how the lamp button dodges the settings button. */
export function wheelPlaces(wheel: WheelLayout, setB: Box | null) {
  const { ws0, bkH, bkW, bkGap, lpW, lpH, lpIn, x, y, s } = wheel
  const ws = Math.round(ws0 * s)
  const pivot = x + ws / 2
  const stalkTop = Math.round(y - bkH - bkGap)
  const lampX = Math.round(pivot - (bkW - ROOT) * s + lpIn)
  const lampY = Math.round(y - bkH * s - bkGap - lpH - LAMP_GAP)
  // Where the player put the assembly, all of it stays as he saw it.
  const met = setB && !wheel.manual && collide(grown(boxAt(lampX, lampY, lpW, lpH), MARGIN), setB)
  const lpShift = met ? Math.max(0, setB[2] + MARGIN - lampX) : 0
  return {
    ws,
    signal: { x: Math.round(pivot + ROOT - bkW), y: stalkTop },
    wiper: { x: Math.round(pivot), y: stalkTop },
    lamp: { x: lampX + lpShift, y: lampY },
    lpShift,
  }
}
