// The car around the driver as the screen shows it: horizon, windscreen, mirror, and what the device's edges take away.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout, ControlInsets, Insets } from '../layout-record'

/** How the page turns the app: 1 clockwise for landscape on an upright screen, -1 back, 0 not at all. */
export type Rotation = -1 | 0 | 1

/** The key back that some host containers float over the top left of an upright screen, page pixels. */
export const BACK_KEY = { width: 64, height: 96 }

/** The device's insets, as the app's turned edges meet them. */
export function turnInsets({ t, r, b, l }: Insets, rotation: Rotation): Insets {
  if (rotation === 1) return { t: r, r: b, b: l, l: t }
  if (rotation === -1) return { t: l, r: t, b: r, l: b }
  return { t, r, b, l }
}

/** What controls keep free. Along the long sides of a turned phone nothing is cut off. */
export function controlInsets(device: Insets, rotation: Rotation): ControlInsets {
  const { l, r, b } = turnInsets(device, rotation)
  if (rotation !== 1) return { l, r, b: rotation ? 0 : b, backX: 0, backY: 0 }
  return { l, r, b: 0, backX: Math.max(device.t, BACK_KEY.height), backY: BACK_KEY.width }
}

type Windscreen = Pick<
  CockpitLayout,
  'hz' | 'dash' | 'roof' | 'f' | 'mirrorX' | 'mirrorTop' | 'mirrorW' | 'mirrorH' | 'mirrorY' | 'glass' | 'charmB'
>

/** @param safeTop the inset that the status line keeps from the top */
export function windscreen(W: number, H: number, safeTop: number): Windscreen {
  const land = W > H
  const roof = Math.round(0.035 * H)
  const mirrorW = Math.min(land ? 0.27 * W : 0.48 * W, land ? 250 : 230) - 8
  const share = land ? 0.11 : H >= 640 ? 0.07 : 0.062
  const mirrorH = Math.max(land ? 30 : 36, Math.round(share * H))
  const mirrorX = W / 2 - mirrorW / 2
  const mirrorTop = land ? roof + 6 : Math.max(roof + 6, Math.round(safeTop + 50))
  const mirrorY = mirrorTop + mirrorH
  const cord = Math.max(34, 0.05 * H) + 34
  return {
    hz: Math.round((land ? 0.42 : 0.4) * H),
    dash: Math.round((land ? 0.76 : 0.655) * H),
    roof,
    f: land ? Math.min(0.62 * W, 1.3 * H) : Math.min(0.8 * W, 0.56 * H),
    mirrorX,
    mirrorTop,
    mirrorW,
    mirrorH,
    mirrorY,
    glass: { x: mirrorX + 4, y: mirrorTop + 4, w: mirrorW - 8, h: mirrorH - 8 },
    charmB: [Math.round(W / 2 - 12), Math.round(mirrorY), Math.round(W / 2 + 12), Math.round(mirrorY + cord)],
  }
}

/** Buttons of the status line, with their gaps, px. */
const HUD_BUTTONS = 102
const LEAST_TEXT = 52

/** The status line ends at the mirror, or upright at the widest top-mode bar. */
export function statusLine(W: number, land: boolean, mirrorX: number, ins: ControlInsets) {
  const edge = 10 + ins.l
  if (!land) return { hudLeft: edge, hudLim: W - 10 - ins.r - 112 }
  const hudLim = Math.floor(mirrorX) - 4
  return { hudLeft: edge + clamp(hudLim - edge - HUD_BUTTONS - LEAST_TEXT, 0, 32), hudLim }
}

/** The settings button hangs below the landscape status line. */
export const settingsButton = (hudLeft: number, safeTop: number): Box => [
  hudLeft + 46,
  safeTop + 48,
  hudLeft + 82,
  safeTop + 84,
]
