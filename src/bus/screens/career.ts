// The bus career in the game: from the home screen into a run, and out of it to its receipt.
import { canStart, isBusInstalled, isOver } from '../../career/careers'
import type { BusShift } from '../../career/record'
import { formatStars } from '../../core/figures'
import { money } from '../../core/money'
import type { CareerDrive } from '../../shell/drive/drive-entry'
import type { Game } from '../../shell/game'
import { shownSave } from '../../ui/career-sheets'
import { busError } from '../../ui/error-text'
import type { BusFacts } from '../../ui/home/models/garage'
import { ensure } from '../career'
import { isShift, RUN_KINDS } from '../config'
import { BusSim } from '../drive/sim'
import { projectBusForecast } from '../forecast'
import { activate } from '../fun/king'
import { inspect } from '../inspect/save'
import type { BusRunReceipt } from '../record'
import { routeConfig, routes, selectedRoute } from '../routes'
import { settle as settleRun } from '../settle'
import { start as startRun } from '../start-run'
import { adTotals } from '../takings'
import { titlesModel } from '../title-wall'
import { createVehicleAct } from './fleet'
import type { BusPart } from './part'
import { projectBusPhone } from './phone'
import { busShare } from './share'
import { createSheets, depotState, type SheetMounts } from './sheets'

/**
 * Begins with a colon because greet puts the name of the route right before it.
 */
const FIRST_STOP = '：对齐右侧站台，停稳后用调度屏开门；下客、上客结束再关门出发'

/**
 * The parts returned here share no copy of the save: each reads game.data when it is called. What
 * the drive hooks, the depot and the receipt do therefore hangs on the state at that moment, and
 * isSound is asked anew before anything relies on the company's record.
 */
export function createBus(game: Game, mounts: SheetMounts, openHelp: () => void): BusPart {
  const sheets = createSheets(game, mounts)
  const isSound = (): boolean => inspect(game.data).ok
  const shiftNow = () => game.data.shift as BusShift
  const driven = (): BusSim | null => (game.sim instanceof BusSim ? game.sim : null)

  function openDepot(): void {
    const { data, home, saves, transactions } = game
    // With a transaction open or the saves not yet loaded, the call does nothing, so no sheet is
    // built on a state that may still change.
    if (transactions.open || !saves.loaded) return
    // Whoever has a run to look after gets here, whatever else his save says.
    const isRunning = isShift(data.shift)
    if (!isRunning && !isBusInstalled(data.career)) {
      home.showApp('bus-install')
      return
    }
    // Without a run the depot opens only if the bus is the career shown on the home screen. A
    // running shift passes both this test and the one for the installed app.
    if (!isRunning && data.career.homeApp !== 'bus') return
    home.closeSheet()
    // Has to come before game.sim is cleared, because driven finds the sim there.
    driven()?.snapshot()
    game.sim = null
    // A record that exists, or a save that fails inspection, goes straight to the sheet, so ensure
    // is not let loose on unsound data. Only a sound save without a company gets one first, and
    // the depot is then drawn as the follow-up of that transaction.
    if (data.career.bus || !isSound()) sheets.renderDepot()
    else void transactions.begin('bus', 'init', '首次开通公交', save => ensure(save.career), sheets.renderDepot)
  }

  function start(kind: string, expectedPlanId?: string): void {
    const { data, driveEntry, shifts, transactions } = game
    // Eligibility is asked again here, whatever the button showed. The expected plan is passed on
    // to startRun inside the transaction, so it is compared with the save that is being changed.
    if (!canStart(data, 'bus', shifts.careersContext()).ok || !isBusInstalled(data.career)) return
    void transactions.begin(
      'bus',
      'start',
      '确认公交出车',
      save => startRun(save, kind, { expectedPlanId }),
      () => {
        // The home screen stays in sight while the street is made ready, and if that fails.
        game.home.render()
        driveEntry.enter(true)
      },
    )
  }

  // Ends the run, whether driven to its end or broken off. The order is to stop input, pause, take
  // the snapshot and only then settle, as settleRun is given the save and not the sim.
  async function settle(complete: boolean): Promise<void> {
    const { cockpit, data, pausing, transactions } = game
    if (!isShift(data.shift) || transactions.open || !isSound()) return
    cockpit.clearInput(true)
    game.paused = true
    driven()?.snapshot()
    const isSettled = await transactions.begin<BusRunReceipt>(
      'bus',
      'settle',
      '确认公交结算',
      save => settleRun(save, complete),
      receipt => {
        // The sim goes only once there is a receipt. If settling fails it is still there, and the
        // drive can go on from it.
        game.sim = null
        cockpit.renderKeeps()
        sheets.renderReceipt(receipt)
      },
    )
    // A transaction that is still open has no outcome yet, so the game stays paused. If it was
    // given up, the run continues: a drive comes back in its pause, and any other mode draws the
    // home screen again.
    if (isSettled || transactions.open) return
    game.paused = false
    if (game.mode === 'drive') pausing.pause(true)
    else game.home.render()
  }

  const drive: CareerDrive = {
    // True means that the player was led elsewhere and the drive must not be entered. Soundness
    // comes first, since isOver reads the shift: an unsound save opens the depot, a finished run
    // is settled as complete.
    divert() {
      if (!isSound()) openDepot()
      else if (isOver(shiftNow())) void settle(true)
      else return false
      return true
    },

    // The sheets are hidden after the sim is built, so if its constructor throws, the sheet stays
    // in sight.
    create(emit) {
      const sim = new BusSim({ shift: shiftNow(), career: game.data.career, emit })
      sheets.hide()
      return sim
    },

    explain(error) {
      game.cockpit.toast(busError(error), 'bad')
      return true
    },

    greet(fresh) {
      if (fresh) game.cockpit.toast(shiftNow().bus.routeSnapshot.name + FIRST_STOP, 'info')
    },

    phone: sim => projectBusPhone(sim as BusSim),

    status: () => ({
      badge: shiftNow().bus.cfgSnapshot.kindConfig.name,
      money: `存款 ${money(game.data.career.cash)}`,
      fares: false,
    }),
  }

  function home(): BusFacts {
    const { open } = game.transactions
    const { bus, homeApp } = game.data.career
    // While a start is being saved, the home still shows the run that was chosen.
    const depot = homeApp === 'bus' ? depotState(game, open?.homeStart ? game.data : undefined) : null
    // Without a usable depot the kinds come from route 101, so the list of runs has names and
    // start clocks even while depot is null.
    const { kinds } = routeConfig(depot?.ok ? depot.routeId : '101')!
    // The shift of a start in progress exists only in the candidate save, not yet in game.data.
    // Its kind marks which run is starting.
    const begun = open?.homeStart ? open.candidate.shift : null
    return {
      kinds: RUN_KINDS.map(id => ({ id, name: kinds[id].name, startClock: kinds[id].startClock })),
      starting: isShift(begun) ? begun.bus.kind : null,
      depot: depot?.ok
        ? {
            runs: bus?.totals.runs ?? 0,
            slotsLeft: depot.slotsLeft,
            route: {
              ...{ name: depot.routeName, duration: depot.duration, passes: depot.passes },
              stars: formatStars(depot.star),
              members: depot.activeMembers,
            },
            forecasts: depot.forecasts.map(forecast => projectBusForecast(forecast, depot.selectedVehicleId)),
            energyWarning: depot.energyWarning ?? '',
          }
        : null,
    }
  }

  return {
    ...{ drive, adTotals, home, openDepot, openHelp, start, settle },
    share: busShare,
    renderDepot: sheets.renderDepot,
    renderReceipt: sheets.renderReceipt,
    depot: () => depotState(game),
    vehicleAct: createVehicleAct(game),
    titlesModel: canShare => titlesModel(shownSave(game), canShare),

    // A running shift answers from its own route snapshot, so choosing another line cannot change
    // its scenery. Otherwise the selected line counts, and 'community' stands in for an unsound
    // save or a missing company.
    sceneryProfile() {
      const { shift, career } = game.data
      if (!isSound()) return 'community'
      const route = isShift(shift) ? shift.bus.routeSnapshot : career.bus && routes[selectedRoute(career.bus)].route
      return route?.profile ?? 'community'
    },

    chatChanged: () => driven()?.chat.preferences(),

    forceKing() {
      const sim = driven()
      const fun = sim?.run.fun
      if (!sim || !fun) return
      // The remainder frees a use when all are spent: with maxUses 3, 3 used becomes 0, while 2
      // stays 2. A king already reigning gives back the use he took, so 2 becomes 1 before he is
      // activated again.
      const { king, rules } = fun
      // One who reigns already begins anew, and is not counted twice.
      const uses = king.phase === 'active' ? king.uses - 1 : king.uses % rules.maxUses
      // The next yield is due at the sim's present time, not at a moment left over from an earlier
      // reign.
      fun.cursor.nextYieldSec = sim.t
      // Object.assign changes the king of the run in place, so the run itself sees the new reign.
      // The effects that activate returns still have to be handed to the sim.
      sim.funEffects(activate(Object.assign(king, { phase: 'ready', uses }), rules))
    },
  }
}
