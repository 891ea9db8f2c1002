// The buttons of the driving screen that are simply pressed.
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import { listenerScope } from '../../kit/listeners'
import { onPress } from './pointer'

const NO_CRUISE = 'D 挡行驶至 20 km/h 后可开启巡航'

export function bindButtons(game: Game): void {
  const page = listenerScope()
  const { cockpit } = game
  const bind = (id: string, act: () => void): void => {
    onPress(page, element(id), () => {
      // Browsers let sound start only from a user's gesture, so it is unlocked within the press,
      // before the act.
      game.sound.unlock()
      act()
    })
  }

  bind('btn-pause', () => game.pausing.pause())
  bind('btn-rot', () => cockpit.toggleOrient())
  bind('btn-orders', () => game.orderSettings.open())
  bind('roof-button', () => cockpit.toggleRoof())

  /** The phone writes on the door's button whether it may be used. */
  bind('busdoor', () => {
    // An aria-disabled button still gets presses, unlike a disabled one, so the state is checked
    // here; without the attribute it counts as ready.
    const ready = element('busdoor').getAttribute('aria-disabled') !== 'true'
    if (ready && cockpit.drivingInput()) cockpit.doAct('bus:door')
  })

  const cruise = (change: -5 | 0 | 5) => (): void => {
    const sim = game.sim
    // The hint appears only when the simulation refuses; while driving input is not accepted the
    // press does nothing.
    if (cockpit.drivingInput() && sim && !sim.setCruise(change)) cockpit.toast(NO_CRUISE, 'info')
  }
  bind('cruise-toggle', cruise(0))
  bind('cruise-minus', cruise(-5))
  bind('cruise-plus', cruise(5))
}
