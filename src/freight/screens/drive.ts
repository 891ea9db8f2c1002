// The truck's way into its drive, and what is confirmed during it.
import type { FreightShift } from '../../career/record'
import { money as yuanText } from '../../core/money'
import type { CareerDrive } from '../../shell/drive/drive-entry'
import type { Game } from '../../shell/game'
import { isShift } from '../career'
import { MapFreightSim } from '../drive/map-sim'
import { FreightSim } from '../drive/road-sim'
import { TruckSim } from '../drive/truck'
import { inspect } from '../inspect/save'
import { money } from '../money'
import type { FreightRunReceipt } from '../record'
import { beginOperation, type Operation } from '../run'
import { settle } from '../settle'
import type { FreightPart } from './part'
import { projectFreightPhone } from './phone'

const CONFIRMING = { load: '确认本次装货', unload: '确认本次交货' }

export function createFreightDrive(game: Game): Pick<FreightPart, 'drive' | 'operate' | 'settle'> {
  // Reads game.data on each call, so a shift that has been replaced is not held on to. The cast
  // checks nothing: a freight shift must be there.
  const shiftNow = () => game.data.shift as FreightShift
  const truck = () => (game.sim instanceof TruckSim ? game.sim : null)
  const isFree = (): boolean => isShift(game.data.shift) && !game.transactions.open

  /** The drive stands still, with its checkpoint written, while a change is saved. */
  async function holding(change: () => Promise<boolean>): Promise<void> {
    // Kept from before the pause, so that a change that is turned down leaves a drive that was
    // already paused as it was.
    const { paused } = game
    game.cockpit.clearInput()
    game.paused = true
    // Must come before the change, since beginOperation stops the truck in this very checkpoint by
    // setting its speed to 0.
    truck()?.snapshot()
    // While a transaction is still open, as after a failed write, the drive stays paused for the
    // retry. After a success, the callback given to begin decides how things go on.
    if (!(await change()) && !game.transactions.open) game.paused = paused
  }

  /** The drive goes on where it stands, unless a write that failed has shown the board in between. */
  function openDoors(): void {
    if (game.mode !== 'drive') game.driveEntry.enter()
    else game.paused = false
    truck()?.openDoors()
  }

  // The press is checked against what the bay allows at this moment. If the truck is not in place
  // for it, the driver is told the reason and nothing is saved.
  function confirm(sim: TruckSim, operation: Operation): void {
    const { action, reason } = sim.canOperate()
    if (action !== operation) {
      game.cockpit.toast(reason, 'info')
      return
    }
    // beginOperation works on the save that begin hands it, not on shiftNow(), and the doors open
    // only in the follow-up.
    void holding(() =>
      game.transactions.begin(
        'freight',
        'operation',
        CONFIRMING[operation],
        ({ shift }) => beginOperation((shift as FreightShift).freight, operation),
        openDoors,
      ),
    )
  }

  // Once the sim is dropped, truck() gives null, so a late press on the phone does nothing.
  function showReceipt(receipt: FreightRunReceipt): void {
    game.sim = null
    game.cockpit.renderKeeps()
    game.freight!.renderReceipt(receipt)
  }

  function settleRun(complete: boolean): unknown {
    if (!isFree()) return
    if (!inspect(game.data).ok) return game.freight!.renderBoard()
    return holding(() =>
      game.transactions.begin('freight', 'settle', '确认货运结算', save => settle(save, complete), showReceipt),
    )
  }

  const drive: CareerDrive = {
    // False lets the drive start, which takes a sound save and a run that is not completed.
    // Otherwise settleRun takes over: it settles a completed run and shows the board for a save
    // that is not sound.
    divert() {
      const isSound = inspect(game.data).ok
      if (isSound && shiftNow().freight.phase !== 'completed') return false
      settleRun(true)
      return true
    },
    // Asked of the run itself, so a run goes on upon the kind of road it has, whatever the switch
    // says now.
    onMap: () => !!shiftNow().freight.map,
    create(emit) {
      const options = { shift: shiftNow(), career: game.data.career, emit, chance: Math.random }
      return drive.onMap!() ? new MapFreightSim(options) : new FreightSim(options)
    },
    // Only a plain Error shows its own message. A TypeError has another name and gets the general
    // text, as does an Error without a message.
    explain(error) {
      console.warn('[freight]', error)
      // What the rules throw is meant for the player; anything else is not.
      game.cockpit.toast((error.name === 'Error' && error.message) || '货运进度暂时无法恢复，请保留存档', 'bad')
      game.freight!.renderBoard()
      return true
    },
    greet() {
      if (shiftNow().freight.phase === 'pickup')
        game.cockpit.toast('驶入右侧黄色装卸区，停稳后在手机上确认装货', 'info')
    },
    phone: sim => projectFreightPhone(sim as TruckSim),
    status() {
      const shift = shiftNow()
      return {
        badge: shift.freight.route.name,
        money: `预计到手 ${yuanText(money(shift, true).netMinor / 10)}`,
        fares: false,
      }
    },
  }

  return {
    drive,
    settle: complete => void game.screens.leaveDrive(() => settleRun(complete)),
    // A nap and waking go straight to the sim; loading and unloading pass through a transaction
    // first. None of them is taken while another transaction is open.
    operate(action) {
      const sim = truck()
      if (!sim || !isFree()) return
      if (action === 'nap') sim.startNap()
      else if (action === 'wake') sim.wake()
      else confirm(sim, action)
    },
  }
}
