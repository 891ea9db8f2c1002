// The road trip's side of driving: the way into its drive, what is said first, and the ways out.
import { cityName } from '../../atlas/cities'
import type { TripShift } from '../../career/record'
import { formatClock } from '../../core/figures'
import type { CareerDrive } from '../../shell/drive/drive-entry'
import type { Game } from '../../shell/game'
import { snowCoverOf } from '../../sim/weather-plan'
import type { PauseLabels } from '../../ui/settings/models/settings'
import { TripSim } from '../drive/sim'
import { inspect } from '../inspect'
import { type PaidPassage, tollPay } from '../journey'
import { isShift, type TripPlace } from '../record'
import type { Handover, TripSheets } from './sheets'

/**
 * What the drive shares with its surroundings. `handover` is changed from here: `create` uses up
 * `renewAt` and `isNewTicket`, `expire` fills `expiredAt`.
 */
interface Neighbours {
  sheets: TripSheets
  handover: Handover
  /** a drive of this run begins */
  onBegin(runId: string, isNewTicket: boolean): void
  endTrial(): void
}

/** ms between two of the first words */
const BREATH = 3500
/**
 * Also a marker: `explain` looks for it in a message, so as not to append it twice.
 */
const KEEP_SAVE = '请保留存档'

const ON_TRIAL: PauseLabels = {
  exitLabel: '结束试开（不保存）',
  endLabel: '结束试开（不保存）',
  backCity: '回到上一座城市（试开）',
  summary: '已暂停 · 在路上试开，不保存',
}

/**
 * Rain runs from `a` up to but not including `b`, thunder from `sa` to `sb`. Without `sa` it falls
 * back to `b`, which the clock has not reached at that point, so the answer is plain rain. With a
 * = 600, b = 700, sa = 640 and sb = 660, 650 is thunder and 670 rain.
 */
function weatherNote({ rain, clock }: TripShift): string {
  if (!rain || clock < rain.a) return ''
  const { kind, b, sa = b, sb = b } = rain
  if (clock >= b) return snowCoverOf(rain, clock) > 0 ? '雪停了，路上还滑' : ''
  if (kind === 'snow') return '下着雪，车速越快越容易打滑'
  return clock >= sa && clock < sb ? '雷雨，提前减速' : '下着雨，记得开雨刮'
}

/** The drive on the screen, if it is a road trip's. */
export const tripUnderWay = ({ mode, sim }: Game): TripSim | null =>
  mode === 'drive' && sim instanceof TripSim ? sim : null

export function createTripDrive(game: Game, { sheets, handover, onBegin, endTrial }: Neighbours) {
  /** for the motorway of a stretch that is driven again */
  let restartToll: PaidPassage | null = null

  // The cast checks nothing: call it only while the shift is known to be a road trip's.
  const shiftNow = () => game.data.shift as TripShift
  // An open transaction may still change the save, so the ways out wait for it.
  const isFree = (): boolean => !game.transactions.open && isShift(game.data.shift)
  // Empty for a trip that fails inspection, whose milestone may not be readable.
  const city = (): string =>
    isShift(game.data.shift) && inspect(game.data).ok ? cityName(shiftNow().trip.milestone.city) : ''
  const driven = (): string => `已开 ${(shiftNow().today.km || 0).toFixed(1)} km`

  /** What is said after the greeting, one at a time. */
  function tellLater(sim: TripSim): void {
    const { suggest } = sim
    // Kept for this drive, since a later `create` replaces `restartToll` before the timers fire.
    const paid = restartToll
    const tell = (turn: number, text: () => string | null) =>
      game.clock.after(turn * BREATH, () => {
        // Looked up when the time comes: a drive that has been replaced stays silent, and so does
        // a suggestion that is gone by then.
        const now = game.sim === sim && text()
        if (now) game.cockpit.toast(now, 'info')
      })
    if (suggest) {
      const advice = `推荐去${suggest.name}${suggest.why} · 开到观景地标或服务区停好车，就能在那儿结束这趟`
      tell(1, () => sim.suggest && advice)
    }
    // The second turn, at 7 s, if a suggestion goes first; otherwise 3.5 s.
    if (paid) tell(suggest ? 2 : 1, () => `上一段的过路费 ¥${paid.feeMinor / 10} 已经记上`)
  }

  const drive: CareerDrive = {
    onMap: () => true,

    // True keeps the player out of the drive: a trip that fails inspection gets the recovery offer
    // instead.
    divert() {
      const { ok } = inspect(game.data)
      if (!ok) sheets.offerRecovery()
      return !ok
    },

    create(emit) {
      const shift = shiftNow()
      const { runId, milestone } = shift.trip
      const { renewAt, isNewTicket } = handover
      // The spot handed over counts only for the renewed run itself, and only until it reaches its
      // first city; after that the milestone decides.
      const at = renewAt?.runId === runId && milestone.index === 0 ? renewAt.at : null
      // Built before anything is used up: if it throws, the handover and the open toll are still
      // as they were.
      const sim = new TripSim({ shift, career: game.data.career, chance: Math.random, emit, at })
      handover.renewAt = null
      handover.isNewTicket = false
      // A drive that is not resumed begins again at the milestone, so the motorways already driven
      // are charged now and the passage closed. A resumed one keeps its passage open.
      restartToll = sim.resumed ? null : tollPay(shift)
      sheets.hide()
      onBegin(runId, isNewTicket)
      return sim
    },

    // For a drive that could not begin. A trial is ended; a real trip stays in the save, and the
    // player goes back to the home page with the reason.
    explain({ message }) {
      const text = message || '旅程进度暂时无法恢复'
      if (game.saves.onTrial) {
        endTrial()
        game.cockpit.toast(message || '在路上暂时开不了', 'bad')
        return true
      }
      game.sim = null
      game.paused = false
      sheets.hide()
      game.home.render()
      game.cockpit.toast(text.includes(KEEP_SAVE) ? text : `${text}，${KEEP_SAVE}`, 'bad')
      return true
    },

    greet() {
      const { cockpit, energy, saves } = game
      const sim = tripUnderWay(game)
      if (!sim) return
      // Index 0 alone is not enough: a drive that left the first city and came back to it has
      // kilometres.
      const isFresh = sim.journey.milestone.index === 0 && !sim.shift.today.km
      const opening = `${isFresh ? `从${city()}出发` : `回到${city()}`}，想去哪儿就开去哪儿：跟着高速入口牌出城`
      if (saves.onTrial) cockpit.toast('在路上试开，不保存进度', 'info')
      cockpit.toast(
        [sim.resumed ? '续上了，接着开' : opening, weatherNote(sim.shift)].filter(Boolean).join(' · '),
        'info',
      )
      if (!sim.resumed) tellLater(sim)
      energy.greet()
    },

    status: () => ({ badge: game.saves.onTrial ? '在路上 · 试开' : '在路上', money: driven(), fares: false }),
  }

  function restart(stuck: TripSim): void {
    // It happens in the dark, and until then the drive may have ended.
    if (tripUnderWay(game) !== stuck || !isFree()) return
    game.pausePanel.hide()
    // Entering again leads through `create`, which settles the toll of the abandoned stretch.
    game.driveEntry.enter()
  }

  return {
    drive,
    city,
    onTripEvent: (): void => void game.saves.save(),

    pauseLabels: (): PauseLabels =>
      game.saves.onTrial
        ? ON_TRIAL
        : {
            exitLabel: `回首页（下次从${city()}继续）`,
            endLabel: '结束旅程结算',
            backCity: `回到${city()}（车卡住了也能用）`,
            summary: `已暂停 · 在路上 · ${driven()} · ${formatClock(shiftNow().clock)}`,
          },

    leave(): void {
      if (!isFree()) return
      const question = `回首页？旅程保留，下次从${city()}继续，从${city()}开到这里的这一段要重开；还在高速上的话，已走路段的过路费照收。`
      void game.askConfirm(question, () => game.leaving.leave())
    },

    // The sim is taken before the question, so `restart` can tell whether the same drive is still
    // on when the answer comes. A trial has nothing to lose and restarts at once.
    goBack(): void {
      const sim = tripUnderWay(game)
      if (!sim || !isFree()) return
      const question = `回到${city()}的街道重新出发？从${city()}开到这里的这一段要重开，已经花掉的油费和在途的过路费不退。`
      if (game.saves.onTrial) restart(sim)
      else void game.askConfirm(question, () => game.veil.cover('tow', () => restart(sim)))
    },

    // A trial never reaches the settlement; it asks and then ends without saving.
    endAt(place: TripPlace): void {
      if (!game.saves.onTrial) sheets.settle(false, { place })
      else void game.askConfirm(`在${place.name}结束试开？试开不保存，回到首页后进度和出发前一样。`, endTrial)
    },

    /** True when the ticket has run out, and the trip is being settled. */
    expire(): boolean {
      const sim = tripUnderWay(game)
      if (!sim?.expireDue || game.paused || game.saves.onTrial || !isFree()) return false
      // Noted before the settlement, while the drive still knows where the car is.
      handover.expiredAt = { runId: sim.journey.runId, at: sim.lastSpot() }
      sheets.settle(true, { place: sim.expireDue.place, expired: true })
      return true
    },
  }
}
