// Where the driver's keepsakes stand on the edge of the dashboard.
import type { CockpitLayout } from '../layout-record'

export type KeepsakeId = 'draw' | 'photo' | 'shell' | 'dog' | 'medal'

/**
 * Centres are shares of the width, upright counted from the right edge, for the phone stands there; widths are px. With
 * the wheel on the left some stand elsewhere upright.
 */
interface Place {
  upright: number
  uprightWheelLeft?: number
  wheelLeft: number
  wheelRight: number
  widest: number
  landWidth: number
  /** height of one pixel of width */
  ratio: number
  /** degrees */
  tilt: number
}

export const KEEP_POS: Record<KeepsakeId, Place> = {
  draw: { upright: 0.6, wheelLeft: 0.57, wheelRight: 0.46, widest: 54, landWidth: 52, ratio: 0.75, tilt: -4 },
  photo: { upright: 0.78, wheelLeft: 0.44, wheelRight: 0.34, widest: 38, landWidth: 36, ratio: 0.79, tilt: 5 },
  shell: { upright: 0.88, wheelLeft: 0.67, wheelRight: 0.55, widest: 22, landWidth: 22, ratio: 0.79, tilt: 0 },
  dog: {
    upright: 0.47,
    uprightWheelLeft: 0.48,
    wheelLeft: 0.634,
    wheelRight: 0.61,
    widest: 26,
    landWidth: 18,
    ratio: 0.79,
    tilt: -3,
  },
  medal: {
    upright: 0.7,
    uprightWheelLeft: 0.39,
    wheelLeft: 0.505,
    wheelRight: 0.395,
    widest: 24,
    landWidth: 26,
    ratio: 78 / 64,
    tilt: 0,
  },
}

/** They sink a little into the edge. */
const SUNK = 5

/** The dashboard's upper edge is a flat arch. */
function edgeAt(x: number, { W, dash }: Pick<CockpitLayout, 'W' | 'dash'>): number {
  const t = (x + 2) / (W + 4)
  return dash + 26 - 116 * t * (1 - t)
}

type Screen = Pick<CockpitLayout, 'W' | 'land' | 'wl' | 'dash'>

export function keepsakePlace(id: KeepsakeId, screen: Screen) {
  const { W, land, wl } = screen
  const place = KEEP_POS[id]
  const upright = 1 - ((wl && place.uprightWheelLeft) || place.upright)
  const x = W * (land ? (wl ? place.wheelLeft : place.wheelRight) : upright)
  const width = land ? place.landWidth : Math.min(place.widest, 0.16 * W)
  const height = width * place.ratio
  const [left, top] = [x - width / 2, edgeAt(x, screen) - height + SUNK]
  const [roundLeft, roundTop, roundWidth, roundHeight] = [left, top, width, height].map(Math.round)
  return { left: roundLeft, top: roundTop, width: roundWidth, height: roundHeight, tilt: place.tilt }
}
