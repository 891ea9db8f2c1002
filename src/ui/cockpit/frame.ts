// What the driving screen does in every frame, and what five times a second is often enough for.
import type { Drive, Game } from '../../shell/game'
import { element } from '../kit/element'
import { slowLook } from '../slow-look'
import { driven } from './drive-commands'
import type { DrivingView } from './overlay/overlay'

/** m/s; the phone's handles come when the car stands, and stay until it rolls */
const STANDS = 0.3
const ROLLS = 0.8
const HANDLES = ['ph-grip', 'ph-size', 'btn-orders', 'btn-phone']

/** A car before him bears a sign: the one that he follows, or the driver in a rage. */
const isMarkedAhead = ({ marker, rage, p }: Drive): boolean => marker?.kind === 'chase' || (!!rage && rage.car.z > p.z)

export function createCockpitFrame(game: Game, view: DrivingView): (dt: number) => void {
  const look = slowLook(0.75)
  let still = false

  function showHandles(speed: number): void {
    const now = game.cockpit.phoneDragged() || speed < (still ? ROLLS : STANDS)
    if (now === still) return
    still = now
    for (const id of HANDLES) view.controlClass(id, 'show', still)
  }

  return dt => {
    const slow = look(dt)
    const { sim, mode, cockpit, energy } = game
    const drive = mode === 'drive' ? sim : null
    // As long as nobody has written anything, all that it measures is laid out.
    if (drive) cockpit.followPhone()
    const { classList } = element('app')
    classList.toggle('driving', drive !== null)
    classList.toggle('bus-driving', drive?.shift.service === 'bus')
    classList.toggle('marked-ahead', !!drive && isMarkedAhead(drive))
    const sight = drive && driven(game)?.sight?.()
    const scene = element('scene').classList
    scene.toggle('nap-dim', sight === 'asleep')
    scene.toggle('fatigue-blur', sight === 'blurred')
    cockpit.updateSpeedFx(dt)
    cockpit.updateEffects(dt)
    energy.tick(dt)
    if (!drive) return

    cockpit.drawWheel()
    cockpit.updateCabinLight()
    showHandles(Math.abs(drive.p.v))
    cockpit.tickStalks(dt)
    cockpit.lampUI()
    cockpit.updateStatus()
    cockpit.updateRoofButton()
    view.charmSway(drive.sway)
    const flow = !game.paused && driven(game)?.passengerFlow?.()
    if (flow) cockpit.showPassengers(flow)

    if (!slow) return
    cockpit.layoutRoofButton()
    cockpit.watchRoof()
  }
}
