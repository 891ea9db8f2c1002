// Speedometer and status bar: they only show, so controls may cover them, and neither follows the wheel.
import { clamp } from '../../../core/math'
import { nearestFreeRect } from '../../kit/gestures/free-place'
import type { Box, CockpitLayout, KingRow, SpeedometerLayout } from '../layout-record'
import { boxAt, grown } from './boxes'
import { phoneBox } from './phone'
import { cornerAt, cornerRange, inRange, type Range, screenEdges } from './range'
import { placedParts } from './wheel'

/** Widest status bar after scaling, and its scale, the same in all careers. */
const KING_W = 116
export const KING_S = 0.85
/** Room above the digits for indicators and lamps, px. */
export const MARKS = 12
/** The sizes that the player may choose. */
export const SP_MIN = 0.7
const SP_MAX = 1.6

/** Sizes of speedometer and status bar in their widest states, as drawn; 0 where nothing can be measured. */
export interface ReadOutSizes {
  spW: number
  spH: number
  /** with the energy row */
  spHE: number
  kW: number
  kH: number
}

export interface ReadOutNeeds {
  bus: boolean
  /** the bus shift has a horn ability, whose bar needs a long text */
  busKing: boolean
  freight: boolean
  convertible: boolean
}

type Screen = Omit<CockpitLayout, 'speedometer' | 'spDefaultB' | 'spB' | 'kingB' | 'comboB' | 'kingRow' | 'spAsBelow'>

/** Widest status bar on this screen: on its side it stands between the mirror and the edge. */
export function kingWidth({ W, land, ins, mirrorX, mirrorW }: Screen, { busKing }: ReadOutNeeds): number {
  const beside = W - Math.round(10 + ins.r) - (mirrorX + mirrorW) - 8
  return land && !busKing ? Math.round(clamp(beside, 96, KING_W)) : KING_W
}

interface Place {
  x: number
  y: number
  s: number
}

/** On its side between wheel and pedals, smaller or above the pedals where that is narrow. */
function landscapePlace(screen: Screen, spW: number, tallest: number): Place {
  const { W, H, ins, wl, wu, pedals, ph } = screen
  const wheelLeft = wu.def[0][0]
  const from = wl ? wheelLeft + wu.ws0 + 8 : pedals.dx + pedals.w + 8
  const to = wl ? pedals.dx - 8 : wheelLeft - 8
  const y = H - 8 - tallest
  if (to - from >= spW) return { x: wl ? to - spW : from, y, s: 1 }
  if (to - from >= 0.85 * spW) return { x: from, y, s: (to - from) / spW }
  const end = Math.min(W - 8 - ins.r, ph.defX - 8)
  const x = clamp((from + end - spW) / 2, from, Math.max(from, end - spW))
  return { x, y: H - 12 - wu.gasH - tallest - 6, s: 1 }
}

/** px; a truck's bar, with its rings and the line about the load */
const FREIGHT_BAR = 80 * KING_S

export function readOuts(screen: Screen, sizes: ReadOutSizes, needs: ReadOutNeeds) {
  const { W, land, ins, wl, safeTop, roof, mirrorX, mirrorTop, mirrorW, mirrorH } = screen
  const spW = sizes.spW || 182
  const spH = sizes.spH || 46
  const tallest = Math.max(spH, sizes.spHE || spH)
  const widest = kingWidth(screen, needs)
  const kW = (sizes.kW || widest / KING_S) * KING_S
  const kH = Math.max(20, (sizes.kH || 30) * KING_S)

  const barH = needs.freight ? Math.max(kH, FREIGHT_BAR) : kH
  let place: Place = { x: W - 10 - ins.r - spW, y: Math.round(safeTop + 14 + barH + 14), s: 1 }
  if (land && needs.bus) place.y = Math.max(8, roof + 4)
  else if (land) place = landscapePlace(screen, spW, tallest)
  if (land && needs.convertible && W < 640) place.s = Math.min(place.s, 0.72)
  const { x, s } = place
  const y = Math.round(place.y)
  const spDefaultB = boxAt(x, y, spW * s, spH * s)

  let right = Math.round(10 + ins.r)
  let top = land ? 12 : Math.round(safeTop + 14)
  if (needs.busKing && land) {
    // The bus keeps its speedometer in the corner: the bar stands beside it, or below it where the phone is.
    if (wl) right = Math.round(W - spDefaultB[0] + 8)
    top = wl ? 14 : Math.round(spDefaultB[3] + 10)
    // On a narrow screen it would lie on the mirror.
    if (wl && W - right - kW < mirrorX + mirrorW + 4) top = Math.round(mirrorTop + mirrorH + 8)
  }
  const kl = W - right - kW
  const left = W - right - (needs.freight ? widest : kW)
  const low = Math.round(safeTop + 56)
  const kingRow: KingRow | null = land ? null : { top, low, left, right, kl, w: kW, h: kH, measured: false, spShift: 0 }
  const speedometer: SpeedometerLayout = { x, y, dx: x, dy: y, w: spW, h: spH, s, u: 1, saved: null }
  return {
    speedometer,
    spDefaultB,
    spB: speedometerBox(speedometer),
    spAsBelow: !land || (needs.busKing && wl),
    kingRow,
    ...kingBounds(kl, top, kW, kH),
    ...(kingRow && { hudLim: Math.round(left - 8) }),
  }
}

/** The status bar's box, and that of the slanted combo tag on its corner. */
function kingBounds(left: number, top: number, width: number, height: number): { kingB: Box; comboB: Box } {
  const right = left + width
  return {
    kingB: [left, top, right, top + height],
    comboB: [right - 48 * KING_S, top - 12, right + 8, top + 6],
  }
}

/** The speedometer with the marks above it. */
export function speedometerBox({ x, y, w, h, s, u }: SpeedometerLayout): Box {
  const k = s * u
  return [x, y - MARKS * k, x + w * k, y + h * k]
}

/** The largest size that the player may choose: it fits the screen. */
export function largestSpeedometer({ W, H, speedometer: { w, h, s } }: CockpitLayout): number {
  return Math.max(SP_MIN, Math.min(SP_MAX, (W - 10) / w / s, (H - 10) / (h + MARKS) / s))
}

/** @param manual the whole screen, else the room inside the device's insets */
export function speedometerRange(layout: CockpitLayout, manual: boolean): Range {
  const { W, H, safeInsets: safe, speedometer } = layout
  const edges: Box = manual ? screenEdges(layout) : grown([safe.l, safe.t, W - safe.r, H - safe.b], -8)
  return cornerRange(speedometerBox({ ...speedometer, x: 0, y: 0 }), edges)
}

/** Puts the speedometer where the player left it, or on its default place. */
export function restoreSpeedometer(layout: CockpitLayout): void {
  const { speedometer } = layout
  const { saved, dx, dy } = speedometer
  speedometer.u = saved?.place[2] ? Math.min(saved.place[2], largestSpeedometer(layout)) : 1
  const range = speedometerRange(layout, !!saved?.manual)
  ;[speedometer.x, speedometer.y] = saved ? cornerAt(saved.place, range) : inRange(dx, dy, range)
  layout.spB = speedometerBox(speedometer)
}

/** The assist notices stand beside the speedometer, or below it where that side or the bottom has no room for them. */
export function noticesBelow({ W, H, spAsBelow, speedometer, spB }: CockpitLayout, plateLeft: boolean): boolean {
  const k = speedometer.s * speedometer.u
  const beside = plateLeft ? W - spB[2] : spB[0]
  const below = spAsBelow || beside < 38 * k
  return below && spB[3] + MARKS * k <= H
}

/** A convertible's roof button takes room: on a low screen the speedometer looks for what is left, a little smaller. */
export function fitConvertible(layout: CockpitLayout): void {
  const { W, H, ins, safeTop, glass, speedometer, wu, pedalB, kingB, comboB, setB, ph } = layout
  const mirror = boxAt(glass.x, glass.y, glass.w, glass.h)
  const taken = [...placedParts(wu), pedalB, kingB, comboB, setB, phoneBox(ph), mirror]
  const obstacles = taken.filter(box => box !== null).map(box => grown(box, 8))
  const bounds: Box = [10 + ins.l, safeTop + 90, W - 10 - ins.r, H - 12 - ins.b]
  const { dx, dy, w, h } = speedometer
  const least = W < 640 ? Math.min(speedometer.s, 0.64) : speedometer.s

  for (let s = speedometer.s; ; s = Math.max(least, Math.round((s - 0.02) * 100) / 100)) {
    const place = nearestFreeRect(dx, dy - MARKS * s, w * s, (h + MARKS) * s, bounds, obstacles)
    if (place) {
      Object.assign(speedometer, { s, x: place[0], y: place[1] + MARKS * s })
      layout.spB = speedometerBox(speedometer)
    }
    if (place || s <= least) return
  }
}

/**
 * Upright, the status bar goes down a row when the clock has grown into it, and the speedometer with it.
 * @param hudRight where the status line ends
 * @returns whether anything moved
 */
export function fitKingRow(layout: CockpitLayout, hudRight: number): boolean {
  const { kingRow: row, speedometer, spDefaultB } = layout
  if (!row) return false
  const top = hudRight + 8 > row.left ? row.low : row.top
  if (layout.kingB[1] === top) return false
  Object.assign(layout, kingBounds(row.kl, top, row.w, row.h))
  const down = top - row.top - row.spShift
  row.spShift += down
  speedometer.dy += down
  spDefaultB[1] += down
  spDefaultB[3] += down
  restoreSpeedometer(layout)
  return true
}
