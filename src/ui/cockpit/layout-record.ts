// Where everything stands on the driving screen: one record for the page, changed in place by the layout pass, so that
// whoever draws (the street, the windscreen, the cabin) always reads what holds now. Pixels of the app's content box,
// x right, y down, after its rotation and before its tablet scale.

import type { SideMirror } from '../../cabin/mirrors'
import type { Slots } from './geometry/slots'

/** [left, top, right, bottom] */
export type Box = [x0: number, y0: number, x1: number, y1: number]

export interface Rect {
  x: number
  y: number
  w: number
  h: number
}

export interface Insets {
  t: number
  r: number
  b: number
  l: number
}

/** What controls keep free at the left, right and bottom; in a corner the host container floats a back key. */
export interface ControlInsets {
  l: number
  r: number
  b: number
  /** size of the back key's area at the bottom left, 0 where it floats elsewhere */
  backX: number
  backY: number
}

export interface PedalLayout {
  /** size of the group and its default corner, at scale 1 */
  w: number
  h: number
  dx: number
  dy: number
  gasW: number
  gasH: number
  brW: number
  brH: number
  gearW: number
  gearH: number
  /** on a scaled tablet the group keeps its phone size by this factor */
  k: number
  land: boolean
  /** the wheel is on the left, so the group on the right */
  left: boolean
  sMin: number
  sMax: number
  /** cruise control is fitted: a row of buttons above the pedals, as wide as its longest text */
  assist: boolean
  cruiseW: number
  /** a bus has a door switch */
  door: boolean
  /** where the group stands, and its scale */
  x: number
  y: number
  s: number
}

/** The parts of the wheel assembly: wheel, turn-signal stalk, wiper stalk, high-beam button. */
export type WheelParts = [wheel: Box, signal: Box, wiper: Box, lamp: Box]

/** The steering wheel with its stalks and lamp button, placed and scaled as one. */
export interface WheelLayout {
  /** diameter at scale 1 */
  ws0: number
  /** on a scaled tablet the assembly keeps its phone size by this factor */
  k: number
  wl: boolean
  /** stalks: height and widths at scale 1, gap to the wheel */
  bkH: number
  bkW: number
  wW: number
  bkGap: number
  /** lamp button: size, distance from the stalk's tip, and further shift off the settings button */
  lpW: number
  lpH: number
  lpIn: number
  lpShift: number
  /** height of the accelerator with the cruise row: phone and speedometer stand above it */
  gasH: number
  /** outer edge of the wheel: its left one when it is on the left, else its right one */
  dL: number
  dR: number
  /** edges of the range for places that the player did not choose */
  oL: number
  oR: number
  oT: number
  oB: number
  /** the back key of a host container */
  back: Box | null
  /** the default box of a phone that was never moved, unless the default wheel covers it */
  phone: Box | null
  /** the player dragged it: it may stand anywhere on the screen, also on the back key */
  manual: boolean
  /** the parts at their default place */
  def: WheelParts
  sMin: number
  sMax: number
  /** top-left corner of the wheel's square, and the scale */
  x: number
  y: number
  s: number
}

export interface PhoneLayout {
  /** size of the frame at scale 1, and the scale of what it shows */
  w: number
  h: number
  uiS: number
  /** distances that the default place keeps from the left and right edges and the bottom */
  eL: number
  eR: number
  bottom: number
  sMax: number
  /** default x at scale 1 */
  defX: number
  s: number
  /** visible size */
  vw: number
  vh: number
  /** range of the corner */
  minX: number
  maxX: number
  minY: number
  maxY: number
  x: number
  y: number
  /** px from the top of the handles' column to its end */
  handleColumn: number
  /** the side that faces the middle of the screen: there stand the handles */
  inner: 'l' | 'r'
  /** place of a road trip's phone button, and of the same button while the phone is put away */
  tripBtn: { x: number; y: number; edgeX: number; edgeY: number; right: boolean }
}

export interface SpeedometerLayout {
  x: number
  y: number
  dx: number
  dy: number
  w: number
  h: number
  /** automatic and chosen scale */
  s: number
  u: number
  /** where the player put it, as shares of the whole screen or of the room inside its insets, and how large */
  saved: { place: readonly number[]; manual: boolean } | null
}

/** The row of the upright status bar, which makes way for the clock. */
export interface KingRow {
  /** its places in the first and in the second row */
  top: number
  low: number
  /** least x it may take, distance from the right edge, and its left edge */
  left: number
  right: number
  kl: number
  w: number
  h: number
  /** the freight bar was measured */
  measured: boolean
  /** how far the speedometer went down with the bar */
  spShift: number
}

/** Corner and scale of a housing. */
export interface SideMirrorPlace {
  x: number
  y: number
  s: number
}

export interface SideMirrorLayout {
  on: boolean
  /** a bus or truck is driven */
  big: boolean
  /** size of a housing at scale 1 */
  h0: number
  w0: number
  /** where housings may stand */
  bounds: Box
  sMax: number
  l: SideMirrorPlace
  r: SideMirrorPlace
  /** housings and their glass: left, then right; empty while they are off */
  rects: SideMirror[]
  glass: SideMirror[]
}

export interface CockpitLayout {
  W: number
  H: number
  land: boolean
  ins: ControlInsets
  safeInsets: Insets
  safeTop: number
  /** horizon, top edge of the dashboard and lower edge of the roof lining */
  hz: number
  dash: number
  roof: number
  /** focal length of the camera at rest */
  f: number
  mirrorX: number
  mirrorTop: number
  mirrorW: number
  mirrorH: number
  mirrorY: number
  glass: Rect
  hudLeft: number
  hudLim: number
  charmB: Box
  setB: Box | null
  /** the wheel is on the left */
  wl: boolean
  /** where the save keeps the places of this layout */
  slots: Slots
  brakeB: Box
  gearB: Box
  gasB: Box
  busDoorB: Box | null
  pedalB: Box
  pedals: PedalLayout
  wu: WheelLayout
  ws: number
  wheelX: number
  wheelY: number
  /** hints shown at once */
  tstMax: number
  ph: PhoneLayout
  phD: Box
  phHandlesB: Box
  speedometer: SpeedometerLayout
  spDefaultB: Box
  spB: Box
  spAsBelow: boolean
  kingB: Box
  comboB: Box
  kingRow: KingRow | null
  sm: SideMirrorLayout
}

/** Empty until the first layout pass; never replaced. */
export const cockpitLayout = {} as CockpitLayout
