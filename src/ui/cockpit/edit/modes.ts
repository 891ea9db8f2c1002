// The player moves and resizes his controls: the phone whenever the car stands, the others in an edit mode, for which the
// drive is paused. At most one mode is on.
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import type { AdjustmentController } from '../../kit/gestures/adjust'
import { listenerScope } from '../../kit/listeners'
import { boxAt, grown } from '../geometry/boxes'
import { editPanelPlace } from '../geometry/edit-panel'
import type { EditFrame } from '../geometry/movable'
import { phoneMoves } from '../geometry/phone-moves'
import { type Control, forgetPlace } from '../geometry/slots'
import { type Box, cockpitLayout as layout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import { style } from '../placing'
import { createDrag } from './drag'
import { EDIT_ROWS, type EditMode } from './rows'

export interface Editing {
  editMode(): EditMode | null
  /** @param opener makes it the edit before the first drive: what the driver is told after it */
  edit(mode: EditMode, opener?: () => void): void
  /** The player is done: back to the pause menu, or off on his first drive. */
  leaveEdit(): void
  /** The drive is left: the mode goes, and nothing follows from it. */
  dropEdit(): void
  /** Box, handles and panel follow their control. */
  placeEdit(): void
  /** Ends a drag, which keeps what it has reached. */
  endAdjusting(): void
  phoneDragged(): boolean
  /** Puts a control back to its default place and size, in this layout. */
  resetControl(control: Control): void
  bindEditing(): void
}

/** px: a handle's size, and the distances of the dashed box and of the panel from the control */
const HANDLE = 30
const BOX = 5
const PANEL = 10

const handleAt = ([x, y]: readonly number[], side = HANDLE): Box => boxAt(x - side / 2, y - side / 2, side, side)

function placeFrame(prefix: string, { box, grip, size, rising, handleScale = 1 }: EditFrame): void {
  const boxes = {
    box: grown(box, BOX),
    grip: handleAt(grip, HANDLE * handleScale),
    size: handleAt(size, HANDLE * handleScale),
  }
  for (const [part, [left, top, right, bottom]] of Object.entries(boxes)) {
    const [x, y, width, height] = [left, top, right - left, bottom - top].map(Math.round)
    style(`${prefix}-${part}`, { left: x, top: y, width, height })
  }
  element(`${prefix}-size`).classList.toggle('l', !rising)
}

export function createEditing(game: Game, view: DrivingView): Editing {
  let mode: EditMode | null = null
  let opener: (() => void) | undefined
  let dragged: 'phone' | 'edited' | null = null
  let drags: AdjustmentController[] = []

  const onTheRoad = (): boolean => game.mode === 'drive' && !!game.sim && !document.hidden

  function placeEdit(): void {
    if (!mode) return
    const { pieces, size, spared } = EDIT_ROWS[mode]
    const edited = pieces.flatMap(({ prefix, frame }) => {
      const now = frame(layout)
      placeFrame(prefix, now)
      return [grown(now.box, PANEL), grown(handleAt(now.size), BOX), handleAt(now.grip)]
    })
    view.setAdjustmentSize(mode, size(layout))
    const panel = element(mode)
    const { x, y, w } = editPanelPlace(layout, [edited, spared?.(layout) ?? []], width => {
      style(panel, { width })
      return panel.offsetHeight
    })
    style(panel, { left: Math.round(x), top: Math.round(y), width: w })
  }

  function show(shown: EditMode, on: boolean): void {
    for (const look of [shown, 'editing']) element('app').classList.toggle(look, on)
    view.controlClass(shown, 'show', on)
    view.setAdjustmentHint(shown, '')
    for (const { prefix } of EDIT_ROWS[shown].pieces) {
      for (const part of ['box', 'grip', 'size']) view.controlClass(`${prefix}-${part}`, 'show', on)
    }
  }

  function endAdjusting(): void {
    for (const drag of drags) drag.stop('interrupted')
  }

  function dropEdit(): void {
    endAdjusting()
    if (mode) show(mode, false)
    mode = null
    opener = undefined
  }

  /** Mirrors that were never moved look for room around the new places, and keepsakes for a place to be seen. */
  function makeWay(): void {
    game.cockpit.layoutSideMirrors()
    game.cockpit.renderKeeps()
    game.cockpit.drawCabin()
  }

  function leaveEdit(): void {
    if (!mode) return
    const [left, greet] = [mode, opener]
    dropEdit()
    const { career } = game.data
    if (left === 'wedit' && !career.whSet) {
      career.whSet = true
      void game.saves.save()
    }
    makeWay()
    // A pause shows its menu only when it begins.
    game.paused = false
    if (!greet) game.pausing.pause()
    else {
      game.pausing.resume()
      greet()
    }
  }

  function resetControl(control: Control): void {
    if (dragged || game.transactions.open) return
    forgetPlace(game.data.career, layout.slots, control)
    game.cockpit.layout()
    void game.saves.save()
  }

  const editedDrag = (): AdjustmentController =>
    createDrag(game, {
      held(prefix) {
        const row = mode && EDIT_ROWS[mode]
        const piece = row?.pieces.find(piece => piece.prefix === prefix)
        return row && piece ? { ...row, ...piece } : undefined
      },
      allowed: () => !!mode && onTheRoad(),
      hint(text) {
        view.setAdjustmentHint(mode!, text)
        placeEdit()
      },
      onStart: () => (dragged = 'edited'),
      onMove: placeEdit,
      onEnd: () => (dragged = null),
    })

  const phoneDrag = (): AdjustmentController =>
    createDrag(game, {
      held: () => ({ control: 'phone', label: '手机', moves: phoneMoves }),
      allowed: () => game.cockpit.drivingInput(),
      continue: () => onTheRoad() && !game.paused,
      hint: text => game.cockpit.toast(text, 'info'),
      onStart() {
        game.cockpit.clearInput()
        dragged = 'phone'
      },
      onEnd(hasMoved) {
        dragged = null
        if (hasMoved && layout.sm.on) makeWay()
      },
    })

  return {
    editMode: () => mode,
    leaveEdit,
    dropEdit,
    placeEdit,
    endAdjusting,
    phoneDragged: () => dragged === 'phone',
    resetControl,

    edit(wanted, first) {
      if (game.mode !== 'drive' || !game.sim) return
      dropEdit()
      game.pausing.pause(false, true)
      game.pausePanel.hide()
      game.cockpit.clearToasts()
      mode = wanted
      opener = first
      view.setWheelEdit(!!first)
      if (mode === 'medit') makeWay()
      show(mode, true)
      placeEdit()
    },

    bindEditing() {
      const { listen } = listenerScope()
      const [edited, phone] = [editedDrag(), phoneDrag()]
      drags = [edited, phone]
      const bindHandles = (drag: AdjustmentController, prefix: string): void => {
        drag.bind(element(`${prefix}-grip`), `${prefix}:move`)
        drag.bind(element(`${prefix}-size`), `${prefix}:size`)
      }
      bindHandles(phone, 'ph')
      for (const [id, { control, resetAction, pieces }] of Object.entries(EDIT_ROWS)) {
        for (const { prefix } of pieces) {
          bindHandles(edited, prefix)
          // The box lies on the control: a press on any part of that drags the whole.
          listen(element(`${prefix}-box`), 'pointerdown', event =>
            edited.begin(event, `${prefix}:move`, element(`${prefix}-grip`)),
          )
        }
        listen(element(id), 'click', ({ target }) => {
          const action = (target as Element).closest<HTMLElement>('[data-act]')?.dataset.act
          if (action === resetAction) resetControl(control)
          else if (action) leaveEdit()
        })
      }
    },
  }
}
