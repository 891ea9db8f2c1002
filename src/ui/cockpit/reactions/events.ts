// Everything a drive reports, and what the player sees, hears or keeps of it. It speaks from inside its own step: nothing
// here may end or replace it at once. It also speaks while it is being built, before the game knows it.
import { cityName } from '../../../atlas/cities'
import { activeCareer, type CareerId } from '../../../career/careers'
import type { Game } from '../../../shell/game'
import type { Emit, SimEvent, SimEvents } from '../../../sim/events'
import { isUnpaid } from '../../../taxi/orders/orders'
import { energyEvents } from '../energy/energy-events'
import type { DrivingView } from '../overlay/overlay'
import { createBusFeedback } from './bus-feedback'
import type { KingEffects } from './king-effects'
import type { Notices } from './notices'
import type { SlowMotion } from './slow-motion'

/** Events without a row are read from the drive's state instead. */
export type Handlers = { [Type in SimEvent]?: (...values: SimEvents[Type]) => void }

/** ms from the shift's last moment until its end */
const LAST_WORDS = 600
/** ms between two looks whether a save is still open */
const LOOK_AGAIN = 200
const FELT = ['scrape', 'crash']
const STORM = 2

export function createEvents(
  game: Game,
  view: DrivingView,
  { notices, king, slowMotion }: { notices: Notices; king: KingEffects; slowMotion: SlowMotion },
): Emit {
  const save = (): void => void game.saves.save()
  const saveUnlessBusy = (): void => {
    if (!game.transactions.open) save()
  }
  const drives = (career: CareerId): boolean => game.mode === 'drive' && activeCareer(game.data) === career
  const letGo = (): void => game.cockpit.clearInput()

  /** Ends or saves the drive after its step, as soon as no save is open; another one that runs by then goes on. */
  function finish(after: number, end: () => void): void {
    // Not the shift: a save that is confirmed meanwhile brings a new record of the same one.
    const { sim } = game
    const look = () => {
      if (game.mode !== 'drive' || game.sim !== sim) return
      if (game.transactions.open) game.clock.after(LOOK_AGAIN, look)
      else end()
    }
    game.clock.after(after, look)
  }

  const handlers: Handlers = {
    toast: notices.toast,
    say: notices.say,
    sfx(sound, value) {
      game.sound.play(sound, value)
      if (FELT.includes(sound)) game.cockpit.drivingHaptic()
    },

    coins: yuan => king.coinBurst(yuan),
    'service-fee': save,
    trip() {
      save()
      game.shop?.putOnWaitingCar(true)
    },
    // A car that was bought over the open bill, or whose order was cancelled, must not wait through another ride.
    phone: () => game.shop?.waitingCar && !isUnpaid(game.sim?.order) && game.shop.putOnWaitingCar(true),
    over: () => finish(LAST_WORDS, game.shifts.endShift),

    streak: count => view.setCombo(count),
    king: king.showKing,
    kingBurst: king.kingBurst,
    trickle: king.trickle,
    race: () => game.cockpit.repaintRace(),
    slowmo: slowMotion.begin,

    blink: side => game.cockpit.showBlink(side),
    lamp: () => game.cockpit.lampUI(),
    flash: notices.flashCamera,
    bolt: notices.thunder,
    storm: stage => stage === STORM && game.family.hurryMessage(),

    'drive-locked': () => drives('bus') && view.nudgeBusDoor(),
    'vehicle-escaped'() {
      game.cockpit.clearInput(true)
      if (!game.veil.changing()) view.escapeTransition()
      game.cockpit.updatePhone()
      if (!drives('bus')) save()
    },
    'nav-voice'(prompt, priority) {
      if (game.mode === 'drive' && !game.paused && !drives('bus')) game.sound.navAnnouncement(prompt, priority)
    },

    'bus-fun': createBusFeedback(game, view, notices),
    'bus-board'(boarding) {
      if (!drives('bus')) return
      game.cockpit.showBoarding(boarding)
      game.sound.play(boarding.ticket === 'single' ? 'coin' : 'tick')
    },
    'bus-announcement'(announcement) {
      const { shift } = game.data
      const live = shift?.service === 'bus' && shift.bus.runId === announcement.runId
      if (drives('bus') && !game.paused && live) game.sound.busAnnouncement(announcement)
    },
    'bus-input-clear': letGo,
    'bus-checkpoint': saveUnlessBusy,
    'bus-over': ({ complete = true }) => finish(0, () => game.bus?.settle(complete)),

    'freight-input-clear': letGo,
    'freight-operation': operation => drives('freight') && game.freight?.operate(operation),
    'freight-checkpoint': () => drives('freight') && finish(0, save),
    'freight-complete': () => drives('freight') && finish(0, () => game.freight?.settle(true)),

    'map-city'(entry) {
      if (entry) king.titleCity(`${cityName(entry.city)}市`)
    },
    'trip-city': () => game.trip?.onTripEvent(),
    'trip-toll': () => game.trip?.onTripEvent(),

    ...energyEvents(game, notices),
  }

  return (type, ...values) => (handlers[type] as ((...values: unknown[]) => void) | undefined)?.(...values)
}
