// Opens the big map over a waiting drive, and keeps what it looks at.
import type { Game } from '../../../shell/game'
import { holdDrive, releaseDrive } from '../../cockpit/drive-sheet'
import type { Mount } from '../../kit/mount'
import { onRealMap } from '../../phone/models/map-shapes'
import { type MapSheetSnapshot, projectMapSheet } from './project'
import { carPoint, type MapSheetView, type Size, sheetFit, sheetPan, sheetZoom } from './view'

const MAP_SHEET_ACTIONS = ['close', 'in', 'out', 'car', 'zoom', 'pan', 'size']
export const isSheetAction = (action: string): boolean => MAP_SHEET_ACTIONS.includes(action.split(':')[0])

/** of a button, and the most that one frame of a pinch can be believed */
const ZOOM = 1.6
const WILDEST = 5
/** px: a smaller area is not laid out yet, and this one stands for it until it is measured */
const SMALLEST = 40
const UNMEASURED: Size = [360, 480]

type View = Pick<Mount<MapSheetSnapshot>, 'show' | 'hide' | 'isOpen'>

function changed(view: MapSheetView, verb: string, [a, b, c]: number[], size: Size): MapSheetView | null {
  if (verb === 'in' || verb === 'out') {
    return sheetZoom(view, verb === 'in' ? ZOOM : 1 / ZOOM, size[0] / 2, size[1] / 2, size)
  }
  if (verb === 'car') return { ...view, follow: true }
  if (verb === 'pan') return Number.isFinite(a + b) ? sheetPan(view, a, b) : null
  return verb === 'zoom' && Number.isFinite(b + c) && a > 1 / WILDEST && a < WILDEST
    ? sheetZoom(view, a, b, c, size)
    : null
}

export function createMapSheet(game: Game, mount: (act: (action: string) => void) => View): Game['mapSheet'] {
  let view: MapSheetView | null = null
  let size: Size | null = null
  const sheet = mount(act)

  function close(): void {
    sheet.hide()
    view = null
    releaseDrive(game)
  }

  /** The drive never waits for a sheet that isn't there. */
  function draw(): void {
    const area = size ?? UNMEASURED
    try {
      view ??= sheetFit(game.sim!, area)
      const snapshot = projectMapSheet(game.sim!, game.cockpit.mapKind(), view, area)
      if (snapshot) sheet.show(snapshot)
      else close()
    } catch (error) {
      console.error('[map]', error)
      close()
    }
  }

  function resize([width, height]: number[]): void {
    if (!Number.isFinite(width + height) || Math.min(width, height) < SMALLEST) return
    // The first fit was a guess.
    if (!size) view = null
    size = [width, height]
    draw()
  }

  function act(action: string): void {
    const [verb, ...rest] = action.split(':')
    const numbers = rest.map(Number)
    if (verb === 'close') close()
    else if (!game.sim || !view) return
    else if (verb === 'size') resize(numbers)
    else {
      const [cx, cy] = view.follow ? carPoint(game.sim) : [view.cx, view.cy]
      const next = changed({ ...view, cx, cy }, verb, numbers, size ?? UNMEASURED)
      if (!next) return
      view = next
      draw()
    }
  }

  return {
    open() {
      if (game.mode !== 'drive' || !game.sim || !onRealMap(game.sim) || sheet.isOpen()) return
      holdDrive(game)
      view = size = null
      draw()
    },
    isOpen: sheet.isOpen,
    close,
  }
}
