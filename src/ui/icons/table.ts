import { hsvg } from './shapes'

/** From the top left colour to the bottom right one; the third element makes the gradient radial. */
export type Gradient = [from: string, to: string, radial?: 1]

/** The gradients, and the shapes that name them by their place in the list: `fill="@0"`. */
export type IconRecord = [Gradient[], string]

/** Stands for every icon whose picture isn't drawn yet. */
const plain: IconRecord = [[['#ffffff', '#d3dbe8']], '<circle cx="24" cy="24" r="17" fill="@0"/>']

export const HICON = {
  trip: plain,
  'delivery-app': plain,
  'freight-app': plain,
  'bus-app': plain,
  'taxi-app': plain,
  playlist: plain,
  ledger: plain,
  home: plain,
  regs: plain,
  adbuff: plain,
  dgear: plain,
  garage: plain,
  turf: plain,
  titles: plain,
  level: plain,
  log: plain,
  settings: plain,
  daily: plain,
  sun: plain,
  moon: plain,
  go: hsvg('<path d="M9 5l7 7-7 7"/>', 2.2),
} satisfies Record<string, IconRecord | string>
