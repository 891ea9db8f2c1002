// How far notches, rounded corners and bars reach into the page: what the host says, and what a phone's size tells.
import { clamp } from '../core/math'

/** Page pixels at the physical edges of the screen. */
export interface EdgeInsets {
  top: number
  right: number
  bottom: number
  left: number
}

export const EDGES = ['top', 'right', 'bottom', 'left'] as const
export const NO_INSETS: EdgeInsets = { top: 0, right: 0, bottom: 0, left: 0 }

interface Size {
  width: number
  height: number
}

/** What a host tells of its window. */
export interface WindowInfo {
  safeArea?: Partial<EdgeInsets & Size>
  /** distance of the page from the top of the screen */
  screenTop?: number
  windowWidth?: number
  windowHeight?: number
  screenWidth?: number
}

/** px by which two measures of the same length may differ */
const TOLERANCE = 2
const MOST = 120

const agree = (a: number, b: number): boolean => Math.abs(a - b) <= TOLERANCE

/** Null for an answer that can't be right, or not yet: after a turn a host may still tell of the window before. */
export function hostInsets(info: WindowInfo | null | undefined, page: Size): EdgeInsets | null {
  const { safeArea, screenTop = 0, screenWidth } = info ?? {}
  const { top = -1, right = -1, bottom = -1, left = -1, width = 0, height = 0 } = safeArea ?? {}
  const [windowWidth, windowHeight] = [info?.windowWidth ?? page.width, info?.windowHeight ?? page.height]
  const sound =
    width > 0 &&
    height > 0 &&
    [top, right, bottom, left].every(edge => Number.isFinite(edge) && edge >= 0) &&
    right > left &&
    bottom > top &&
    agree(right - left, width) &&
    agree(bottom - top, height) &&
    agree(windowWidth, page.width) &&
    agree(windowHeight, page.height) &&
    // Nobody knows on which side a narrower window is cut.
    !(screenWidth && windowWidth < screenWidth - TOLERANCE)
  if (!sound) return null
  const inset = (length: number): number => clamp(length, 0, MOST) || 0
  return {
    top: inset(top - screenTop),
    right: inset(windowWidth - right),
    bottom: inset(screenTop + windowHeight - bottom),
    left: inset(left),
  }
}

/** Of iPhones held upright; of several with one size, the largest. */
const IPHONE_TOP: Readonly<Record<string, number>> = {
  '375x812': 50,
  '414x896': 48,
  '390x844': 47,
  '428x926': 47,
  '393x852': 59,
  '430x932': 59,
  '402x874': 62,
  '440x956': 62,
}
const UNKNOWN_IPHONE = 62
/** the bar at the bottom that leads out of the game, upright and on its side */
const HOME_BAR = { upright: 34, wide: 21 }
/** height of a keyboard, which makes the page lower but moves no edge */
const KEYBOARD = 120
/** Older ones have a frame around the screen. */
const WITHOUT_FRAME = 2

export interface Device {
  screen: Size
  page: Size
  userAgent: string
}

/**
 * What can be known without being told. A page that a host has put below its bars needs nothing.
 * @param before the last answer
 */
export function deviceInsets({ screen, page, userAgent }: Device, before: EdgeInsets | null): EdgeInsets {
  const [short, long] = [Math.min(screen.width, screen.height), Math.max(screen.width, screen.height)]
  if (!/iPhone/.test(userAgent) || long / short < WITHOUT_FRAME) return NO_INSETS
  const upright = page.height > page.width
  const [across, along] = upright ? [page.width, page.height] : [page.height, page.width]
  if (!agree(across, short) || !agree(along, long)) {
    const typing = before && agree(page.width, upright ? short : long) && page.height < long - KEYBOARD
    return typing ? before : NO_INSETS
  }
  const notch = IPHONE_TOP[`${short}x${long}`] ?? UNKNOWN_IPHONE
  return upright
    ? { top: notch, right: 0, bottom: HOME_BAR.upright, left: 0 }
    : { top: 0, right: notch, bottom: HOME_BAR.wide, left: notch }
}
