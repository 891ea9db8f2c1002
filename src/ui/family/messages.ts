// The family's messages on a taxi driver's phone.
import { shiftKind } from '../../career/careers'
import type { Random } from '../../core/random'
import { newPace } from '../../family/messages/pace'
import { answerHome, hearFromHome, type TaxiLines, worry } from '../../family/messages/taxi-messages'
import { spoken } from '../../family/text'
import type { Game } from '../../shell/game'

export interface FamilyMessages {
  /** A drive begins. */
  resetMessages(): void
  /** Lets seconds of a drive that is not paused pass. */
  tickMessages(dt: number): void
  /** The next message comes earlier: there is a storm. */
  hurryMessage(): void
  /** For tests: the next one is due at once, or none comes as long as the page lives. */
  forceMessages(on: boolean): void
  /** The driver answers the message that lies on his phone. */
  reply(): void
}

const REPLIED = '给家里回了条语音'

export function createFamilyMessages(game: Game, random: Random): FamilyMessages {
  let lines: TaxiLines | null = null
  let pace = newPace(random)
  let silenced = false

  const isTaxi = () => shiftKind(game.data) === 'taxi'

  /** Without them the family is silent, and they are asked for again. */
  function fetchLines(): TaxiLines | null {
    if (!lines) {
      game.packages.load('familyLines').then(
        data => {
          lines = data.MSGS as TaxiLines
        },
        () => {},
      )
    }
    return lines
  }

  function takeAway(): void {
    pace.noti = null
    game.cockpit.showFamilyMessage(null)
  }

  return {
    resetMessages() {
      pace = newPace(random)
      takeAway()
      if (isTaxi()) fetchLines()
    },

    tickMessages(dt) {
      const { cockpit, saves, sim, sound, transactions } = game
      if (silenced || !sim || !isTaxi() || sim.verdictView || transactions.open) return
      const before = pace.noti
      const message = hearFromHome(pace, dt, sim, fetchLines, random)
      if (message) {
        // A reload must not make room for a fourth.
        void saves.save()
        sound.play('msg')
        cockpit.showFamilyMessage(spoken(message.w, message.t, sim.career.fam))
      } else if (before && !pace.noti) takeAway()
    },

    hurryMessage: () => worry(pace, random),

    forceMessages(on) {
      silenced = !on
      pace.wait = 0
      if (silenced) takeAway()
    },

    reply() {
      const { sim, cockpit, sound } = game
      const cheered = sim && answerHome(pace, sim)
      if (cheered === null) return
      takeAway()
      sound.play('ok')
      cockpit.toast(cheered ? `${REPLIED} · 家里人给你加油，王者值 +1` : REPLIED, 'good')
    },
  }
}
