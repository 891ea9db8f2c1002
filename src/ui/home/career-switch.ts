// The ways between the four careers: to another home, into a new career, to the career's business, and out of a shift
// that was left half-way.

import {
  activeCareer,
  type CareerId,
  canStart,
  canSwitch,
  definitions,
  homeCareer,
  shiftKind,
} from '../../career/careers'
import { ENERGY_LOST } from '../../energy/check-record'
import { isEnergyLost } from '../../energy/records'
import type { Game } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import type { HomeState } from './home'
import { endingQuestion } from './models/ending'

export interface CareerSwitch {
  /**
   * Brings the player to the home of a career, or back into its shift.
   * @returns whether he is there
   */
  request(career: CareerId, press?: unknown): Promise<boolean>
  /**
   * Makes the career the home as well, in the same transaction as the installation.
   */
  install(career: CareerId): void
  openBusiness(career: CareerId): void
  resume(): void
  /** Settles the shift that waits; asks first, unless the player has agreed already. */
  finish(agreed?: boolean): void
}

const SAVE_FIRST = '请先处理当前存档，再切换职业'
const SHIFT_FIRST = '请先继续或结束当前班次'
const BEFORE_INSTALL = '请先收车，再安装 APP'
const NO_INSTALL = '现在还不能安装'

/** @param place where a press was, as the beginning of an animation */
export function createCareerSwitch(
  game: Game,
  state: HomeState,
  rules: SaveRules,
  place: (press: unknown) => string,
): CareerSwitch {
  const tell = (text: string): void => game.cockpit.toast(text, 'info')
  // Shared by resume and finish: neither may act while a transaction is open or when there is no
  // shift.
  const refused = (): boolean => !!game.transactions.open || !game.data.shift

  function resume(): void {
    if (!refused()) game.driveEntry.enter()
  }

  // The checks go from the general to the particular: may anything change now, may this career be
  // chosen, is its shift running, is it installed, is it already home. Only when all are passed is
  // something saved, and the result is then that of the transaction.
  async function request(career: CareerId, press?: unknown): Promise<boolean> {
    const { data, home, loading, saves, shifts, transactions } = game
    game.preparation.cancel()
    if (game.mode !== 'garage' || !saves.loaded || loading.failure) return false
    state.returnTo = null
    const answer = canSwitch(data, career, shifts.careersContext())
    if (!answer.ok) {
      // A running shift gets no toast. The career is remembered in state.wanted and the open app
      // is closed, so the home screen can deal with it; any other refusal is about the save and is
      // told at once.
      if (answer.reason !== 'ACTIVE_SHIFT') tell(SAVE_FIRST)
      else {
        state.wanted = career
        home.showApp(null)
      }
      return false
    }
    // The shift of this very career is under way, so going there means going back into the shift,
    // and the remembered wish is dropped.
    if (activeCareer(data) === career) {
      state.wanted = null
      resume()
      return true
    }
    // The page id is built from the career, so bus opens "bus-install"; GarageAppSheet recognises
    // that ending and labels its close button accordingly. The answer is false because the player
    // has yet to install.
    if (answer.needsInstall) {
      home.showApp(`${career}-install`)
      return false
    }
    if (homeCareer(data.career) === career) return true
    // The callback repeats the whole request with the same press, so every check runs again on the
    // state of that moment.
    if (!game.mainParts.prepare(career, () => request(career, press))) return false
    // Worked out here from the press, but put into state only by the last callback, together with
    // closing the app.
    const launch = place(press)
    return transactions.begin(
      'navigation',
      'switch',
      '保存职业选择',
      candidate => {
        // Only bus and freight have their app entry ensured before they become home; for the other
        // careers homeApp is all that changes. The edits go to the candidate, not to game.data.
        if (career === 'bus' || career === 'freight') rules[career].app.ensure(candidate.career)
        candidate.career.homeApp = career
      },
      () => {
        state.launch = launch
        home.showApp(null)
      },
    )
  }

  const careers: CareerSwitch = {
    request,
    resume,

    install(career) {
      const { data, home, sound, transactions } = game
      if (data.shift) return tell(BEFORE_INSTALL)
      // Taxi has to leave before rules[career] is read, as the lines below need an app with an
      // offer.
      if (career === 'taxi') return tell(NO_INSTALL)
      const { app } = rules[career]
      const offer = app.offer(data)
      if (!offer.canInstall) return tell(offer.reason || NO_INSTALL)
      // Nobody pays for a career whose screens have not come.
      if (!game.mainParts.prepare(career, () => careers.install(career))) return
      void transactions.begin(
        'navigation',
        'install',
        `安装${definitions[career].name}`,
        candidate => {
          // Installing and changing the home are edits to one candidate, so they are saved as one
          // step.
          app.install(candidate)
          candidate.career.homeApp = career
        },
        () => {
          sound.play('coin')
          home.showApp(null)
        },
      )
    },

    openBusiness(career) {
      const { bus, data, delivery, freight, home, shifts, transactions } = game
      game.preparation.cancel()
      // Only the business of the current home can be opened. Taxi passes this test too, but has no
      // branch below, so for it the call just closes the sheet.
      if (transactions.open || homeCareer(data.career) !== career) return
      if (!game.mainParts.prepare(career, () => careers.openBusiness(career))) return
      home.closeSheet()
      if (career === 'bus') bus?.openDepot()
      else if (career === 'freight') freight?.openBoard()
      else if (career === 'delivery') {
        // A locked delivery is sent through request, which can lead to its install page. Other
        // refusals ask the player to deal with the shift first.
        const answer = canStart(data, 'delivery', shifts.careersContext())
        if (answer.ok) delivery?.openScreen()
        else if (answer.reason === 'DELIVERY_LOCKED') void request('delivery')
        else tell(SHIFT_FIRST)
      }
    },

    finish(agreed = false) {
      const { askConfirm, cockpit, data, delivery, shifts, trip } = game
      game.preparation.cancel()
      // refused comes first because it ensures that a shift exists, which the assertion on
      // shiftKind relies on. The callback passes agreed along, so a player who has agreed is not
      // asked again.
      if (refused() || !game.mainParts.prepare(shiftKind(data)!, () => careers.finish(agreed))) return
      // Lost energy stops the settlement of kinds other than taxi and trip, and must be tested
      // before the delivery branch. Delivery and trip then take agreed into their own settlement;
      // what remains ends directly if agreed, or else after the question.
      if (!['taxi', 'trip'].includes(shiftKind(data)!) && isEnergyLost(data)) cockpit.toast(ENERGY_LOST, 'bad')
      else if (activeCareer(data) === 'delivery') delivery?.finish(agreed)
      else if (data.shift?.kind === 'trip') trip?.settle(agreed)
      else if (agreed) void shifts.endShift()
      else void askConfirm(endingQuestion(data), shifts.endShift)
    },
  }
  return careers
}
