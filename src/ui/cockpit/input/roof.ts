// The roof of a convertible: opened by hand while the car stands, and closed when a shift begins in the rain.
import { activeCareer } from '../../../career/careers'
import type { TaxiShift } from '../../../career/record'
import type { Game } from '../../../shell/game'
import { carById, type TaxiCar } from '../../../taxi/garage/cars'
import { element } from '../../kit/element'
import { nearestFreeRect } from '../../kit/gestures/free-place'
import { grown } from '../geometry/boxes'
import { phoneBox } from '../geometry/phone'
import { placedParts } from '../geometry/wheel'
import { cockpitLayout as layout } from '../layout-record'

export interface Roof {
  /** The car whose roof is meant: the driven one, else the chosen one. */
  roofCar(): Partial<TaxiCar>
  roofIsOpen(): boolean
  /** A new shift decides once whether it begins open; one that goes on keeps its roof. */
  ensureRoofState(): void
  /** Finds the button its place, and hides it where there is none. */
  layoutRoofButton(): void
  /** Every frame. */
  updateRoofButton(): void
  /** Looks up to the sky, five times a second. */
  watchRoof(): void
  toggleRoof(): void
}

const SIZE = 44
/** Room around the button, px. */
const MARGIN = 12
/** m/s */
const STANDING = 0.1
const STOP_FIRST = '请先停稳车辆，再开关车顶'
const RAIN = '开始下雨雪了，停稳后可用车顶按键关篷'

export function createRoof(game: Game): Roof {
  let shown = ''
  let rainTold = false

  const button = (): HTMLButtonElement => element<HTMLButtonElement>('roof-button')
  const roofCar = (): Partial<TaxiCar> => game.sim?.car ?? carById(game.data.career.car)

  /** Buses and trucks have no roof to open. */
  function convertible(): boolean {
    const career = activeCareer(game.data)
    return !!roofCar().convertible && career !== 'bus' && career !== 'freight'
  }
  const shift = (): TaxiShift | null => (convertible() ? (game.data.shift as TaxiShift | null) : null)
  const falls = (): boolean => !!game.sim && (game.sim.weatherState.wet >= 0.5 || game.sim.weatherState.snow >= 0.5)
  const moves = (): boolean => !!game.sim && Math.abs(game.sim.p.v) >= STANDING

  const roofIsOpen = (): boolean => shift()?.roofOpen ?? game.data.career.roofOpen !== false

  function layoutRoofButton(): void {
    const { W, H, land, ins, hz, wu, pedalB, ph, spB } = layout
    const roof = button()
    const place = convertible() && game.mode === 'drive' && findPlace()
    roof.style.display = place ? 'grid' : 'none'
    if (!place) return
    roof.style.left = `${Math.round(place[0])}px`
    roof.style.top = `${Math.round(place[1])}px`
    updateRoofButton()

    function findPlace(): [number, number] | null {
      const taken = [...placedParts(wu), pedalB, phoneBox(ph), spB, wu.back].filter(box => box !== null)
      const [right, bottom] = [wu.x + layout.ws, wu.y + layout.ws]
      const [x, y] = land ? [right + 18, bottom - 46] : [right - SIZE, bottom + 16]
      const bounds = [10 + ins.l, hz, W - 10 - ins.r, H - 12 - ins.b] as const
      const obstacles = taken.map(box => grown(box, MARGIN))
      return nearestFreeRect(x, y, SIZE, SIZE, bounds, obstacles)
    }
  }

  function updateRoofButton(): void {
    if (!convertible()) return
    const [open, moving, refused] = [roofIsOpen(), moves(), !game.cockpit.drivingInput()]
    const key = `${open} ${moving} ${refused}`
    if (key === shown) return
    shown = key
    const roof = button()
    roof.disabled = refused
    // Under way it can still be pressed, and says why it doesn't answer.
    roof.setAttribute('aria-disabled', String(moving))
    roof.setAttribute('aria-pressed', String(open))
    roof.setAttribute('aria-label', open ? '关闭敞篷车顶' : '打开敞篷车顶')
    roof.title = moving || refused ? '停车后可开关车顶' : open ? '关闭车顶' : '打开车顶'
    roof.querySelector('span')!.textContent = open ? '关篷' : '开篷'
  }

  return {
    roofCar,
    roofIsOpen,
    layoutRoofButton,
    updateRoofButton,

    ensureRoofState() {
      rainTold = false
      const now = shift()
      if (!game.sim || !now || typeof now.roofOpen === 'boolean') return
      now.roofOpen = game.data.career.roofOpen !== false && !falls()
      void game.saves.save()
    },

    watchRoof() {
      const wet = convertible() && roofIsOpen() && falls()
      if (!wet) rainTold = false
      else if (!rainTold && !game.paused) {
        rainTold = true
        game.cockpit.toast(RAIN, 'info')
      }
      // A driver alone under the open sky is told once; the button keeps asking only while a passenger gets wet.
      const soaks = game.sim?.order?.stage === 'trip' && game.sim.roofSoaking()
      button().classList.toggle('soak', soaks)
    },

    toggleRoof() {
      const now = shift()
      if (!game.cockpit.drivingInput() || !now) return
      if (moves()) {
        game.cockpit.toast(STOP_FIRST, 'info')
        return
      }
      now.roofOpen = game.data.career.roofOpen = !roofIsOpen()
      rainTold = false
      void game.saves.save()
      game.cockpit.drawCabin()
      game.sound.play('tick')
    },
  }
}
