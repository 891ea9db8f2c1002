// Where a group of controls lies, and how large it can be there.
import { clamp } from '../../../core/math'
import type { Sides } from '../../../ui/kit/gestures/free-place'
import { type Box, boundsOf, boxAt, freeBox, type LayoutRow, overlaps, resized, type ScreenFacts } from './box'

export const GROUP_SCALE = { min: 0.75, max: 1.4 }
const SHRINKING = [1, 0.95, 0.9, 0.85, 0.8, 0.75]

/** At its default place and size. `fixed`: the height of its top, which is never scaled. */
export interface GroupBase extends Box {
  fixed: number
}

export interface GroupBox extends Box {
  scale: number
  max: number
  base: GroupBase
  /** the middle of the screen lies to its right */
  innerRight: boolean
}

const sizeAt = ({ w, h, fixed }: GroupBase, scale: number) => [w * scale, (h - fixed) * scale + fixed] as const

export const groupAt = (group: GroupBox, scale: number): Box =>
  resized(group, ...sizeAt(group.base, scale), group.innerRight)

/**
 * @param obstacles a kept place avoids them
 * @param always the default place avoids them too
 */
export function layoutDeliveryGroup(
  base: GroupBase,
  screen: ScreenFacts,
  row: LayoutRow | null,
  obstacles: readonly Sides[],
  always: readonly Sides[] = [],
): GroupBox {
  const bounds = boundsOf(screen)
  const fitting = Math.min(
    (bounds[2] - bounds[0]) / base.w,
    (bounds[3] - bounds[1] - base.fixed) / (base.h - base.fixed),
  )
  const max = clamp(fitting, GROUP_SCALE.min, GROUP_SCALE.max)
  const usual = { ...base, base, max, scale: 1, innerRight: base.x + base.w / 2 < screen.W / 2 }
  const all = [...obstacles, ...always]
  if (row) {
    const scale = clamp(row.scale, GROUP_SCALE.min, max)
    const kept = freeBox(boxAt(row, ...sizeAt(base, scale), bounds), bounds, all)
    if (kept) return { ...usual, ...kept, scale }
  }
  const avoid = row ? all : always
  if (!avoid.some(sides => overlaps(base, sides))) return usual
  for (const scale of SHRINKING) {
    const smaller = freeBox(groupAt(usual, scale), bounds, all)
    if (smaller) return { ...usual, ...smaller, scale }
  }
  return { ...usual, ...freeBox(base, bounds, avoid) }
}

/** It grows until it touches something. */
export function largestScale(group: GroupBox, wanted: number, bounds: Sides, avoid: readonly Sides[]): number {
  const fits = (scale: number) => {
    const box = groupAt(group, scale)
    const room = Math.min(box.x - bounds[0], box.y - bounds[1], bounds[2] - box.x - box.w, bounds[3] - box.y - box.h)
    return room >= -0.5 && !avoid.some(sides => overlaps(box, sides))
  }
  if (wanted <= group.scale || fits(wanted)) return wanted
  let [fitting, tooLarge] = [group.scale, wanted]
  for (let halving = 0; halving < 14; halving++) {
    const middle = (fitting + tooLarge) / 2
    if (fits(middle)) fitting = middle
    else tooLarge = middle
  }
  return fitting
}
