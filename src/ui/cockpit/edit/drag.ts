// From a finger on a handle to the control's new place, and into the save when the finger leaves.
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import { type AdjustmentController, createAdjustmentController, type Point } from '../../kit/gestures/adjust'
import { appPoint } from '../../kit/gestures/rotation'
import { boxAt } from '../geometry/boxes'
import type { Movable } from '../geometry/movable'
import type { Control } from '../geometry/slots'
import { type Box, cockpitLayout as layout } from '../layout-record'

/** What a handle moves. */
export interface Held {
  control: Control
  /** its name in the hint of a handle */
  label: string
  moves: Movable
}

export interface DragRules {
  /** by the prefix of its handles; nothing while it can't be moved */
  held(prefix: string): Held | undefined
  allowed(): boolean
  /** whether a drag may go on; else `allowed` is asked */
  continue?(): boolean
  /** Tells what a handle does that was only touched. */
  hint(text: string): void
  onStart?(): void
  onMove?(): void
  onEnd?(hasMoved: boolean): void
}

interface Drag extends Held {
  follow(to: Point): void
  from: Point
  began: string
  isUnderWay: boolean
}

/** Those that are shown; an edit mode hides them without taking their places. */
export function topButtons(): Box[] {
  const { offsetLeft: x, offsetTop: y } = element('hud')
  return [element('btn-pause'), element('btn-rot')]
    .filter(button => button.offsetWidth > 0)
    .map(button => boxAt(x + button.offsetLeft, y + button.offsetTop, button.offsetWidth, button.offsetHeight))
}

/** px that a finger trembles when it only touches a handle: that moves nothing */
const TREMBLE = 3

/** The kind of a handle is its prefix, a colon, and "move" or "size". */
export function createDrag(game: Game, rules: DragRules): AdjustmentController {
  const placeOf = ({ moves }: Held): string => moves.place(layout).join()
  return createAdjustmentController<Drag>({
    allowed: rules.allowed,
    continue: rules.continue,

    point: appPoint,

    start(_, kind, from) {
      const [prefix, what] = kind.split(':') as [string, 'move' | 'size']
      const held = rules.held(prefix)
      if (!held) return null
      rules.onStart?.()
      const follow = held.moves[what](layout, from, topButtons())
      return { ...held, follow, from, began: placeOf(held), isUnderWay: false }
    },

    move(drag, to) {
      drag.isUnderWay ||= Math.hypot(to.x - drag.from.x, to.y - drag.from.y) > TREMBLE
      if (!drag.isUnderWay) return
      drag.follow(to)
      game.cockpit.showMoved(drag.control)
      rules.onMove?.()
    },

    finish(drag) {
      const hasMoved = placeOf(drag) !== drag.began
      if (hasMoved) {
        drag.moves.remember(layout, game.data.career)
        game.cockpit.showMoved(drag.control)
        void game.saves.save()
      }
      rules.onEnd?.(hasMoved)
    },

    shortPress(kind) {
      const [prefix, what] = kind.split(':')
      const label = rules.held(prefix)?.label
      rules.hint(what === 'size' ? `按住斜箭头拖动，调整${label}大小` : `按住拖动，调整${label}位置`)
    },
  })
}
