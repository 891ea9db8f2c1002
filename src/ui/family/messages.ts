// The family's messages on a taxi driver's phone: when one comes, how long it stays, and what an answer is worth.
import { shiftKind } from '../../career/careers'
import type { TaxiShift } from '../../career/record'
import { netOf } from '../../career/today'
import { between, type Random } from '../../core/random'
import { post } from '../../family/chat/chat'
import { MESSAGE_PACE, type MessageRow, pickMsg } from '../../family/messages/drive-messages'
import type { TaxiMoment } from '../../family/messages/taxi-lines'
import { spoken } from '../../family/text'
import type { Drive, Game } from '../../shell/game'
import { KING_NEED } from '../../sim/account'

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

/** s until the family asks after a driver who is out in a storm */
const WORRIED = [5, 12] as const
const REPLIED = '给家里回了条语音'

/** He has a passenger or is on the way to one, and nothing else on the phone wants him. */
const canRead = ({ ending, offer, order }: Drive): boolean =>
  !ending && !offer && (order?.stage === 'pickup' || order?.stage === 'trip') && !order.chatQ

/** @param random unseeded: no stream of the drive may feel whether a message came */
export function createFamilyMessages(game: Game, random: Random): FamilyMessages {
  let lines: readonly MessageRow<TaxiMoment>[] | null = null
  let used: Record<string, boolean> = {}
  /** s that the message on the phone stays, and s to the next one */
  let shownFor = 0
  let untilNext = 0
  let silenced = false

  const isTaxi = () => shiftKind(game.data) === 'taxi'

  function fetchLines(): void {
    if (lines) return
    // Without them the family is silent, and they are asked for again.
    game.packages.load('familyLines').then(
      data => {
        lines = data.MSGS as typeof lines
      },
      () => {},
    )
  }

  function takeAway(): void {
    shownFor = 0
    game.cockpit.showFamilyMessage(null)
  }

  function ask(sim: Drive, pool: NonNullable<typeof lines>): void {
    const { career } = game.data
    const { clock, kind, today } = sim.shift as TaxiShift
    const moment: TaxiMoment = {
      h: (clock / 60) % 24,
      kind,
      king: !!sim.king || !!today.kings,
      trips: today.trips,
      net: netOf(today),
      lvNew: career.lvNew,
      rain: sim.weatherState.wet >= 0.5,
      storm: sim.weatherState.storm >= 0.5,
    }
    const family = career.fam
    const message = pickMsg(pool, family, moment, used, random)
    if (!message) return
    if (message.id.startsWith('lv')) career.lvNew = 0
    today.famN = (today.famN ?? 0) + 1
    post(family, [[message.w, message.t]])
    // A reload must not make room for a fourth.
    void game.saves.save()
    shownFor = MESSAGE_PACE.shown
    game.sound.play('msg')
    game.cockpit.showFamilyMessage(spoken(message.w, message.t, family))
  }

  return {
    resetMessages() {
      takeAway()
      used = {}
      untilNext = between(random, MESSAGE_PACE.first)
      if (isTaxi()) fetchLines()
    },

    tickMessages(dt) {
      const { sim, transactions } = game
      if (silenced || !sim || !isTaxi() || sim.verdictView || transactions.open) return
      if (shownFor > 0) {
        shownFor -= dt
        if (shownFor <= 0 || sim.offer || sim.order?.chatQ) takeAway()
        return
      }
      untilNext -= dt
      if (untilNext > 0 || (sim.shift.today.famN ?? 0) >= MESSAGE_PACE.most) return
      fetchLines()
      if (lines && canRead(sim)) {
        untilNext = between(random, MESSAGE_PACE.next)
        ask(sim, lines)
      } else untilNext = MESSAGE_PACE.retry
    },

    hurryMessage() {
      if (untilNext > WORRIED[1]) untilNext = between(random, WORRIED)
    },

    forceMessages(on) {
      silenced = !on
      untilNext = 0
      if (silenced) takeAway()
    },

    reply() {
      const { sim, cockpit, sound } = game
      if (shownFor <= 0 || !sim) return
      takeAway()
      sound.play('ok')
      // In the challenge all must have the same chances, and messages come as they please.
      const counts = !sim.king && !sim.daily
      cockpit.toast(counts ? `${REPLIED} · 家里人给你加油，王者值 +1` : REPLIED, 'good')
      if (counts && ++sim.kingPts >= KING_NEED) sim.startKing()
    },
  }
}
