// Dragging and resizing the phone, its icon and the two groups of controls.
import { clamp } from '../../../core/math'
import { createAdjustmentController, type Point } from '../../../ui/kit/gestures/adjust'
import { type Box, boundsOf, freeBox, type LayoutRow, resized, rowOf, sidesOf } from '../places/box'
import { GROUP_SCALE, groupAt, largestScale } from '../places/group-place'
import { PHONE } from '../places/phone-place'
import type { Places, Side } from '../places/places'
import type { Surface } from './follow'

export type Movable = Side | 'phone' | 'icon'

export interface Arranger {
  places(): Places
  mayMove(what: Movable): boolean
  /** Where the finger has it now. When it is `done` without a row, the drag came to nothing. */
  onAdjust(what: Movable, row: LayoutRow | null, done: boolean): void
  /** The icon was pressed, not held. */
  onIcon(): void
}

interface Drag {
  what: Movable
  resizes: boolean
  from: Point
  /** as they were at its beginning */
  places: Places
  row: LayoutRow | null
}

/** The handles by their ids. */
const HANDLES: Record<string, [Movable, resizes: boolean]> = {
  'dph-grip': ['phone', false],
  'dph-size': ['phone', true],
  'dph-icon': ['icon', false],
  'dla-box': ['left', false],
  'dla-grip': ['left', false],
  'dla-size': ['left', true],
  'dra-box': ['right', false],
  'dra-grip': ['right', false],
  'dra-size': ['right', true],
}
/** ms for which the icon is held before it moves, and px of a finger before anything does */
const HOLD = 400
const TRAVEL = { phone: 6, icon: 6, left: 4, right: 4 }

const moved = (box: Box, by: Point): Box => ({ ...box, x: box.x + by.x, y: box.y + by.y })

/** Towards the middle of the screen, and upwards, is larger. */
const growth = (by: Point, innerRight: boolean, w: number, h: number) =>
  ((innerRight ? by.x : -by.x) / w - by.y / h) / 2

/** Null where there is no room. */
export function draggedRow(places: Places, what: Movable, resizes: boolean, by: Point): LayoutRow | null {
  const bounds = boundsOf(places.screen)
  const row = (box: Box | null, scale: number) => box && rowOf(box, scale, bounds)
  if (what === 'phone' || what === 'icon') {
    const { phone, aroundPhone } = places
    if (!resizes)
      return row(freeBox(moved(what === 'icon' ? phone.bubble : phone, by), bounds, aroundPhone), phone.scale)
    const scale = clamp(phone.scale + growth(by, phone.innerRight, PHONE.w, PHONE.h), phone.min, phone.max)
    return row(freeBox(resized(phone, PHONE.w * scale, PHONE.h * scale, phone.innerRight), bounds, aroundPhone), scale)
  }
  const group = places[what]
  const avoid = [...places.aroundGroups, sidesOf(places[what === 'left' ? 'right' : 'left'])]
  if (!resizes) return row(freeBox(moved(group, by), bounds, avoid), group.scale)
  const { w, h, fixed } = group.base
  const wanted = clamp(group.scale + growth(by, group.innerRight, w, h - fixed), GROUP_SCALE.min, group.max)
  const scale = largestScale(group, wanted, bounds, avoid)
  return row(groupAt(group, scale), scale)
}

export function bindArranging({ point }: Surface, host: HTMLElement, arranger: Arranger) {
  let dragged: Movable | null = null
  const controller = createAdjustmentController<Drag>({
    point,
    allowed: () => true,
    continue: () => !!dragged && arranger.mayMove(dragged),
    holdDelay: id => (id === 'dph-icon' ? HOLD : 0),
    shortPress: id => id === 'dph-icon' && arranger.onIcon(),
    start(_, id, from) {
      const [what, resizes] = HANDLES[id]
      if (!arranger.mayMove(what)) return null
      dragged = what
      return { what, resizes, from, places: arranger.places(), row: null }
    },
    move(drag, at) {
      const by = { x: at.x - drag.from.x, y: at.y - drag.from.y }
      if (!drag.row && Math.hypot(by.x, by.y) < TRAVEL[drag.what]) return
      drag.row = draggedRow(drag.places, drag.what, drag.resizes, by) ?? drag.row
      arranger.onAdjust(drag.what, drag.row, false)
    },
    finish({ what, row }, reason) {
      dragged = null
      arranger.onAdjust(what, reason === 'pointerup' || reason === 'touchend' ? row : null, true)
    },
  })
  for (const id of Object.keys(HANDLES)) controller.bind(host.querySelector<HTMLElement>(`#${id}`), id)
  return controller
}
