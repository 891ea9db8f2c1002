// Where the driver's keepsakes stand on the edge of the dashboard.
import type { Box, CockpitLayout } from '../layout-record'
import { wheelPlaces } from './wheel'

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

type Screen = Pick<
  CockpitLayout,
  'W' | 'land' | 'wl' | 'dash' | 'wu' | 'setB' | 'speedometer' | 'spB' | 'gearB' | 'busDoorB'
>

/** px above the wheel's gap, at scale 1: the column's cover with the cuffs beside it, and the arms further out */
const [COVER, ARMS] = [46, 37]
/** How far the cuffs reach from the column's middle. */
const CUFFS = 70
/** A wheel that the player put far up the screen carries nothing. */
const HIGHEST_STEP = 70

/** The upper edge of what stands before the dashboard there: the stalks, the speedometer or a lever. */
function ledgeAt(x: number, { wu, spB, speedometer, gearB, busDoorB }: Screen): number {
  const { ws0, s, bkW, wW, bkGap } = wu
  const aside = (x - wu.x) / s - ws0 / 2
  if (aside > 15 - bkW && aside < wW) return wu.y - bkGap - (Math.abs(aside) < CUFFS ? COVER : ARMS) * s
  const plate: Box = [spB[0], speedometer.y, spB[2], spB[3]]
  const edges = [plate, gearB, busDoorB].map(box =>
    box && x > box[0] && x < box[2] ? box[1] : Number.POSITIVE_INFINITY,
  )
  return Math.min(...edges)
}

export function keepsakePlace(id: KeepsakeId, screen: Screen) {
  const { W, land, wl, wu, setB } = screen
  const place = KEEP_POS[id]
  const upright = 1 - ((wl && place.uprightWheelLeft) || place.upright)
  const x = W * (land ? (wl ? place.wheelLeft : place.wheelRight) : upright)
  const width = land ? place.landWidth : Math.min(place.widest, 0.16 * W)
  const height = width * place.ratio
  const [left, edge] = [x - width / 2, edgeAt(x, screen)]
  // What would be hidden stands on what hides it, or before the lamp button that hangs there.
  const ledge = ledgeAt(x, screen)
  let top = (ledge < edge && edge - ledge < HIGHEST_STEP ? ledge : edge) - height + SUNK
  const { lamp } = wheelPlaces(wu, setB)
  const underLamp = lamp.y + wu.lpH
  if (x > lamp.x && x < lamp.x + wu.lpW && top < underLamp && top + height > lamp.y) top = underLamp + 1
  const [roundLeft, roundTop, roundWidth, roundHeight] = [left, top, width, height].map(Math.round)
  return { left: roundLeft, top: roundTop, width: roundWidth, height: roundHeight, tilt: place.tilt }
}
