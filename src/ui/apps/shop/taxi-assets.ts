// Buying and changing what belongs to the taxi, from the garage or from the shop, at home or in the middle of a drive.
// A car that is bought during a ride is paid at once, but waits in memory until that ride is billed.
import { shiftKind } from '../../../career/careers'
import { checkShift, ENERGY_LOST } from '../../../energy/check-record'
import type { Game } from '../../../shell/game'
import {
  type AssetCommand,
  applyTaxiAsset,
  savedTaxiEnergy,
  taxiAssetAllowed,
  taxiAssetCommand,
} from '../../../taxi/garage/assets'
import { carById } from '../../../taxi/garage/cars'
import { isUnpaid } from '../../../taxi/orders/orders'
import type { Shop } from '../part'

/**
 * Turns an action string into a command for a car, charm or horn, saves it through a transaction,
 * and then brings the running drive, cockpit and sound in line with the career. A purchase is
 * confirmed first, while changing to something owned starts at once. A car chosen during an unpaid
 * ride is kept in `waitingCar`, and `putOnWaitingCar` fits it later. The view name travels along
 * to decide which screen is drawn again.
 */
type View = 'shop' | 'garage'

export interface TaxiAssets extends Pick<Shop, 'waitingCar' | 'putOnWaitingCar'> {
  /** False for an action that names none of them. */
  act(action: string, view: View): boolean
}

const ON_A_TRIP = '旅程中不能换车，结束旅程以后再换'
const REFUELLING = '先完成补能再换车'

/**
 * The perk and the note about waiting drop out when empty or false, so the question has one to
 * three lines.
 */
const question = ({ item }: AssetCommand, later: boolean): string =>
  [`花 ¥${item.price} 买「${item.name}」？`, item.perk, later && '这单结账后换上。'].filter(Boolean).join('\n')

export function createTaxiAssets(game: Game): TaxiAssets {
  const hasToWait = ({ kind }: AssetCommand): boolean => kind === 'car' && isUnpaid(game.sim?.order)

  /** Tells the driver why not. */
  function canChangeCar(): boolean {
    const { cockpit, data, sim } = game
    // The saved energy record counts only without a running drive; otherwise the drive itself is
    // asked through `energyActive`.
    const saved = sim ? null : savedTaxiEnergy(data)
    const isStopped =
      saved && !saved.offAt && (saved.stranded || (saved.session && saved.session.phase !== 'cancelled'))
    if (shiftKind(data) === 'trip') cockpit.toast(ON_A_TRIP, 'info')
    else if (saved && !checkShift(saved).ok) cockpit.toast(ENERGY_LOST, 'bad')
    else if (sim?.energyActive() || isStopped) cockpit.toast(REFUELLING, 'info')
    else return true
    return false
  }

  function showNewCar(): void {
    if (game.demo) game.demo.car = carById(game.data.career.car)
    game.cockpit.ensureRoofState()
    if (game.mode === 'drive') game.cockpit.layout()
    game.energy.refresh()
  }

  function show({ kind, buying, id, item }: AssetCommand, later: boolean, view: View): void {
    const { cockpit, data, sim, sound } = game
    const { career } = data
    // A later choice replaces the waiting car, and a change that takes effect at once clears it,
    // so the old choice can't come back after the ride.
    if (kind === 'car') assets.waitingCar = later ? id : null
    if (sim) sim.perk = career.charm
    cockpit.setCharm(career.charm)
    sound.hornKind = career.horn
    if (buying) sound.play('coin')
    if (kind === 'horn') {
      sound.unlock()
      sound.play('horn')
    }
    // A car that has to wait leaves `sim.car` alone: the ride goes on in the old one.
    if (kind !== 'car' || later) cockpit.drawCabin()
    else {
      if (sim) {
        sim.car = carById(career.car)
        sim.energyDriveOn()
      }
      showNewCar()
    }

    if (view === 'garage') game.home.render()
    else game.shop?.render()
    if (view === 'shop' && kind === 'car') {
      cockpit.toast(`${buying ? '买下了' : '换成'}「${item.name}」${later ? '，这单结账后换上' : ''}`, 'good')
    }
  }

  function change(command: AssetCommand, view: View): void {
    // Asked after the confirmation, since the drive may have changed while the question was open.
    // Charms and horns skip this check.
    if (command.kind === 'car' && !canChangeCar()) return
    // Worked out anew for the same reason, then fixed for this transaction, so that what is
    // written and what is shown agree.
    const later = hasToWait(command)
    void game.transactions.begin(
      'assist',
      'asset',
      (command.buying ? '购买' : '换上') + command.item.name,
      candidate => applyTaxiAsset(candidate, command, later),
      () => show(command, later, view),
      view,
    )
  }

  const assets: TaxiAssets = {
    waitingCar: null,

    act(action, view) {
      const command = taxiAssetCommand(action)
      if (!command) return false
      // True although nothing happens: the action was recognised, and false would make the shop
      // report it as unhandled.
      if (game.transactions.open || !taxiAssetAllowed(game.data.career, command)) return true
      if (command.buying) void game.askConfirm(question(command, hasToWait(command)), () => change(command, view))
      else change(command, view)
      return true
    },

    // Doesn't look at the order, so the caller has to choose the moment after billing. When it
    // returns early the waiting car is kept, and a later call can still fit it.
    putOnWaitingCar(tell = false) {
      const { data, sim, transactions } = game
      // A stranded car, or one at the pump, keeps its tank until that is over.
      if (!assets.waitingCar || !sim || sim.energyActive() || transactions.open) return
      const car = carById(assets.waitingCar)
      assets.waitingCar = null
      // Has to come before `showNewCar`, which reads the car from the career.
      data.career.car = car.id
      sim.car = car
      sim.energySwitchCar()
      showNewCar()
      void game.saves.save()
      if (tell) game.cockpit.toast(`换上「${car.name}」了，下一单开新车`, 'info')
    },
  }
  return assets
}
