/*
 * Plugs the bus into a running game. Scenery, the phone card and the stop parts go into shared
 * registries, then game.bus is set to the career, which gets the mounts of its two sheets and the
 * opener of the help. The help is wired before that, since its opener is an argument of createBus.
 * Showing it holds the drive, and hiding it releases the drive in the same close that both the
 * view and game.busHelp use.
 */
import { BUS_SCENERY } from '../../render/street/bus-landscapes'
import { addDrawings } from '../../render/street/objects'
import type { Game } from '../../shell/game'
import type { MainPart } from '../../shell/packages/main-parts'
import { holdDrive, releaseDrive } from '../../ui/cockpit/drive-sheet'
import { mountBusChallengeHelp } from '../../ui/dialogs/question'
import { element } from '../../ui/kit/element'
import { pagePointY as pointY } from '../../ui/kit/gestures/rotation'
import { BusPhoneCard } from '../../ui/phone/bus/bus-card'
import { BusStopPanel } from '../../ui/phone/bus/bus-stop-panel'
import { BusOnePass } from '../../ui/phone/bus/excellent-stops'
import { careerParts } from '../../ui/phone/career-parts'
import { addPhoneCards } from '../../ui/phone/phone-card'
import { createBus } from './career'
import { mountBusDepot } from './depot'
import { mountBusReceipt } from './receipt'

/** @returns opens the rules of excellent stops */
function installHelp(game: Game): () => void {
  const view = mountBusChallengeHelp(element('bus-help'), close)
  // Hoisted, so the mount above can take it before view has a value. It must not be called until
  // that mount has returned.
  function close(): void {
    view.hide()
    releaseDrive(game)
  }
  game.busHelp = { isOpen: view.isOpen, close }
  return () => {
    holdDrive(game)
    view.show({ actions: ['close'] })
  }
}

export default {
  install(game) {
    addDrawings(BUS_SCENERY)
    addPhoneCards({ bus: BusPhoneCard })
    Object.assign(careerParts, { StopPanel: BusStopPanel, OnePass: BusOnePass })
    game.bus = createBus(
      game,
      {
        depot: onAction => mountBusDepot(element('bus-depot'), { onAction, pointY }),
        receipt: onAction => mountBusReceipt(element('bus-receipt'), { onAction, pointY }),
      },
      installHelp(game),
    )
  },
} satisfies MainPart
