// On a road trip the phone can be put away. It becomes an icon, which a long press picks up. None of this is saved.
import { element } from '../../ui/kit/element'
import './buttons.css'
import { clamp } from '../../core/math'
import type { Game } from '../../shell/game'
import { topButtons } from '../../ui/cockpit/edit/drag'
import { grown } from '../../ui/cockpit/geometry/boxes'
import { PH_GAP, phoneObstacles } from '../../ui/cockpit/geometry/phone'
import { PRESS_KEYS } from '../../ui/cockpit/input/pointer'
import { cockpitLayout as layout } from '../../ui/cockpit/layout-record'
import { createAdjustmentController, type Point } from '../../ui/kit/gestures/adjust'
import { nearestFreeRect } from '../../ui/kit/gestures/free-place'
import { appPoint } from '../../ui/kit/gestures/rotation'
import { tripUnderWay } from './drive'

/** px: the icon, and how far it keeps from the edges */
export const ICON = { size: 48, edge: 40 }
/** ms */
const HOLD = 400

interface Grip {
  slot: string
  /** where the finger and the icon were, and what was stored of it */
  from: Point
  icon: Point | null
  stored: Point | undefined
}

const travel = (length: number): number => Math.max(1, length - 2 * ICON.edge - ICON.size)

function freePlace(x: number, y: number): Point | null {
  const { size, edge } = ICON
  const obstacles = [...phoneObstacles(layout), ...topButtons().map(button => grown(button, PH_GAP))]
  const free = nearestFreeRect(x, y, size, size, [edge, edge, layout.W - edge, layout.H - edge], obstacles)
  return free && { x: free[0], y: free[1] }
}

/** @param onPlaced with the icon's corner, or null while the phone is out */
export function createPhoneButton(game: Game, onPlaced: (icon: Point | null) => void) {
  const button = element('btn-phone')
  /** of the run: whether he has put it away, and the icon's places as shares of its range, by layout slot */
  let run = { id: '', wanted: false, places: new Map<string, Point>() }
  let icon: Point | null = null
  let isAway = false
  /** it is needed: at a pump, or for a quarrel */
  let isNeeded = false

  function iconPlace(): Point {
    const { W, H, ph, slots } = layout
    const { size, edge } = ICON
    const { edgeX, edgeY, right } = ph.tripBtn
    const stored = run.places.get(slots.phone)
    const x = stored ? edge + stored.x * travel(W) : edgeX - (right ? size : 0)
    const y = stored ? edge + stored.y * travel(H) : edgeY
    return freePlace(x, y) ?? { x: clamp(x, edge, edge + travel(W)), y: clamp(y, edge, edge + travel(H)) }
  }

  function place(): void {
    icon = isAway ? iconPlace() : null
    const { x, y } = icon ?? layout.ph.tripBtn
    button.style.left = `${x}px`
    button.style.top = `${y}px`
    onPlaced(icon)
  }

  function phoneNeeded(): boolean {
    const sim = tripUnderWay(game)
    return !!sim && (!!sim.verdictView || !!sim.energyView()?.trip?.inStation)
  }

  function refresh(): void {
    const sim = tripUnderWay(game)
    const wasAway = isAway
    isNeeded = phoneNeeded()
    isAway = !!sim && run.wanted && !isNeeded
    element('app').classList.toggle('on-trip', !!sim)
    element('app').classList.toggle('trip-phone-off', isAway)
    button.classList.toggle('hidden', !sim || isNeeded)
    if (isAway !== wasAway) game.cockpit.setPhoneCollapsed(isAway)
    if (sim) place()
    if (!wasAway || isAway) return
    gesture.stop('interrupted')
    game.cockpit.updatePhone()
  }

  function setAway(wanted: boolean): void {
    run.wanted = wanted
    refresh()
  }

  const allowed = (): boolean => game.cockpit.drivingInput() && !!tripUnderWay(game) && !isNeeded
  let grip: Grip | null = null

  const gesture = createAdjustmentController<Grip>({
    allowed,
    continue: () => allowed() && grip?.slot === layout.slots.phone,
    holdDelay: () => (isAway ? HOLD : 0),
    point: appPoint,
    start(_event, _kind, from) {
      const slot = layout.slots.phone
      grip = { slot, from, icon, stored: run.places.get(slot) }
      return grip
    },
    move({ slot, from, icon: began }, to) {
      const free = began && freePlace(began.x + to.x - from.x, began.y + to.y - from.y)
      if (!free) return
      run.places.set(slot, { x: (free.x - ICON.edge) / travel(layout.W), y: (free.y - ICON.edge) / travel(layout.H) })
      place()
    },
    finish({ slot, stored }, reason) {
      if (reason === 'pointerup' || reason === 'touchend') return
      if (stored) run.places.set(slot, stored)
      else run.places.delete(slot)
      place()
    },
    shortPress() {
      setAway(!run.wanted)
      game.sound.play('tick')
    },
  })
  gesture.bind(button, 'icon')
  button.addEventListener('keydown', event => PRESS_KEYS.includes(event.code) && event.stopPropagation())

  return {
    refresh,
    /** Entering a station is not always announced. */
    watch: (): void => void (phoneNeeded() !== isNeeded && refresh()),
    isAway: () => isAway,
    bringOut: () => setAway(false),
    dropGesture: () => gesture.stop('interrupted'),
    /** Another run knows nothing of the last, and a new life counts its runs from 1 again. */
    begin(id: string, isNew: boolean): void {
      if (isNew || id !== run.id) run = { id, wanted: false, places: new Map() }
    },
  }
}
