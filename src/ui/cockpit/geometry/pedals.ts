// The pedals with the gear lever, in a bus its door switch, and the buttons of the cruise control: one block under the
// hand that doesn't steer.
import type { Box, CockpitLayout, ControlInsets, PedalLayout } from '../layout-record'
import { boxAt, grown, moved } from './boxes'

/** The members, named like their elements. */
export type PedalId = 'gas' | 'brake' | 'gearbox' | 'busdoor' | 'cruise-controls'

export interface PedalShape {
  w: number
  h: number
  /** relative to the group's corner */
  parts: Partial<Record<PedalId, Box>> & Record<'gas' | 'brake' | 'gearbox', Box>
}

const GAP = 8
/** Cruise buttons, and how far they push the pedals down. */
const CRUISE = { height: 32, row: 36 }
/** Other controls keep this distance. */
export const PEDAL_MARGIN = 8

interface Screen {
  W: number
  H: number
  ins: ControlInsets
  wl: boolean
}

export interface PedalNeeds {
  /** widest form of the cruise buttons, px; null where the vehicle has none */
  cruiseWidth: number | null
  door: boolean
}

/** How far the outermost control stays off the sides. */
export const sideMargins = (ins: ControlInsets) => ({
  left: Math.max(10 + ins.l, ins.backY ? ins.backX + 8 : 0),
  right: 10 + ins.r,
})

/** The line on which pedals and wheel stand. */
export const groundLine = (H: number, ins: ControlInsets): number => H - 12 - ins.b

/** The group at its default place. @param k the factor that keeps it at phone size on a scaled tablet */
export function defaultPedals({ W, H, ins, wl }: Screen, k: number, needs: PedalNeeds): PedalLayout {
  const land = W > H
  const short = land ? H : W
  const size = (share: number, most: number) => Math.round(Math.min(share * short, most) * k)
  const gasH = land ? size(0.22, 88) : size(0.36, 156)
  const gearH = land ? gasH : Math.round(36 * k)
  const brW = size(0.22, land ? 84 : 96)
  // Upright, the gear lever lies across the brake's top.
  const brH = land ? size(0.18, 72) : Math.min(size(0.27, 118), gasH - gearH - Math.round(12 * k))
  const gasW = size(0.19, land ? 74 : 84)

  const pedals: PedalLayout = {
    w: 0,
    h: 0,
    dx: 0,
    dy: 0,
    gasW,
    gasH,
    brW,
    brH,
    gearW: land ? Math.round(44 * k) : brW,
    gearH,
    k,
    land,
    left: wl,
    // No pedal gets smaller than a thumb.
    sMin: Math.max(0.6, (48 * k) / gasW, (64 * k) / gasH, (48 * k) / brW, (48 * k) / brH),
    sMax: 1.6,
    assist: needs.cruiseWidth !== null,
    cruiseW: (needs.cruiseWidth ?? 0) * k,
    door: needs.door,
    x: 0,
    y: 0,
    s: 1,
  }
  const { w, h } = pedalShape(pedals, 1)
  const edges = sideMargins(ins)
  const dx = wl ? W - edges.right - w : edges.left
  const dy = groundLine(H, ins) - h
  return Object.assign(pedals, { w, h, dx, dy, x: dx, y: dy })
}

/** Size and members of the group at any scale. Lever and buttons stay large enough to press. */
export function pedalShape(pedals: PedalLayout, scale: number): PedalShape {
  const { k, land, left, door, assist } = pedals
  const gap = GAP * scale
  const seam = 6 * scale
  const [gasW, gasH, brW, brH] = [pedals.gasW, pedals.gasH, pedals.brW, pedals.brH].map(side => side * scale)
  const leverW = land ? Math.max(44 * k, pedals.gearW * scale) : Math.max(Math.min(72 * k, pedals.brW), brW)
  const leverH = land ? Math.max(64 * k, gasH) : Math.max(36 * k, pedals.gearH * scale)
  const column = land ? brW : Math.max(brW, leverW)

  let w = column + gap + gasW + (land ? leverW + gap : 0)
  let h = land ? Math.max(gasH, leverH) : Math.max(gasH, brH + seam + leverH)

  // On its side the lever stands towards the middle of the screen.
  const start = land && left ? leverW + gap : 0
  const leverX = !land ? (column - leverW) / 2 : left ? 0 : column + gap + gasW + gap
  const leverY = land ? h - leverH : h - brH - seam - leverH
  const parts: PedalShape['parts'] = {
    gas: boxAt(start + column + gap, h - gasH, gasW, gasH),
    brake: boxAt(start + (column - brW) / 2, h - brH, brW, brH),
    gearbox: boxAt(leverX, leverY, leverW, leverH),
  }
  const shift = (x: number, y: number): void => {
    for (const [id, part] of Object.entries(parts)) parts[id as PedalId] = moved(part, x, y)
  }

  if (door && land) {
    if (left) shift(leverW + gap, 0)
    parts.busdoor = boxAt(left ? 0 : w + gap, h - leverH, leverW, leverH)
    w += leverW + gap
  } else if (door) {
    const [x0, top] = parts.gas
    parts.busdoor = boxAt(x0, top, gasW, leverH)
    parts.gas[1] = top + leverH + seam
  }
  if (assist) {
    shift(0, CRUISE.row * k)
    h += CRUISE.row * k
    parts['cruise-controls'] = [0, 0, w, CRUISE.height * k]
  }
  return { w, h, parts }
}

/** What others must not cover, relative to the corner: the row beside the cruise buttons is free for them. */
export function solidPedals({ k, assist, cruiseW }: PedalLayout, { w, h }: PedalShape): Box[] {
  if (!assist) return [[0, 0, w, h]]
  return [
    [0, CRUISE.row * k, w, h],
    [Math.max(0, w - cruiseW), 0, w, CRUISE.height * k],
  ]
}

/** The solid parts where the group stands, each with a margin around it. */
export const pedalObstacles = (pedals: PedalLayout, across = PEDAL_MARGIN, down = PEDAL_MARGIN): Box[] =>
  solidPedals(pedals, pedalShape(pedals, pedals.s)).map(part => grown(moved(part, pedals.x, pedals.y), across, down))

type PedalBoxes = Pick<CockpitLayout, 'pedalB' | 'gasB' | 'brakeB' | 'gearB' | 'busDoorB'>

/** Where the group and its members stand. */
export function pedalBoxes(pedals: PedalLayout): PedalBoxes {
  const { x, y, s } = pedals
  const { w, h, parts } = pedalShape(pedals, s)
  return {
    pedalB: boxAt(x, y, w, h),
    gasB: moved(parts.gas, x, y),
    brakeB: moved(parts.brake, x, y),
    gearB: moved(parts.gearbox, x, y),
    busDoorB: parts.busdoor ? moved(parts.busdoor, x, y) : null,
  }
}
