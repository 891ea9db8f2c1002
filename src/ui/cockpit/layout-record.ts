// Where everything stands on the driving screen: one record for the page, changed in place by the layout pass, so that
// whoever draws (the street, the windscreen, the cabin) always reads what holds now. Pixels of the app's content box,
// x right, y down, after its rotation and before its tablet scale.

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

export interface PedalLayout {
  /** size of the group and its default corner */
  w: number
  h: number
  dx: number
  dy: number
  s: number
  gasW: number
  gasH: number
  brW: number
  brH: number
  gearW: number
  gearH: number
  /** how far the pedals shrink on a small screen */
  k: number
  land: boolean
  left: boolean
  sMin: number
  sMax: number
  /** cruise control is fitted */
  assist: boolean
  cruiseW?: number
  /** a bus has a door switch */
  door: boolean
  x?: number
  y?: number
}

export interface PhoneLayout {
  x: number
  y: number
  /** visible size */
  vw: number
  vh: number
  [detail: string]: unknown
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
}

export interface SideMirrorLayout {
  /** housings and their glass: left, right */
  frames: Rect[]
  glass: Rect[]
  [detail: string]: unknown
}

export interface CockpitLayout {
  W: number
  H: number
  land: boolean
  ins: { l: number; r: number; b: number; backX: number; backY: number }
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
  brakeB: Box
  gearB: Box
  gasB: Box
  busDoorB: Box | null
  pedalB: Box
  pedals: PedalLayout
  /** the wheel with its stalks and lamp button */
  wu: Record<string, unknown>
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
  kingRow: Record<string, unknown> | null
  sm: SideMirrorLayout
}

/** Empty until the first layout pass; never replaced. */
export const cockpitLayout = {} as CockpitLayout
