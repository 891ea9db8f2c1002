// The switch in the settings: whether fuel and charge are the player's own business. Off at once, on from the next shift.
import { ENERGY_LOST } from '../../../energy/check-record'
import { disableAtHome, migrateCareer } from '../../../energy/records'
import type { Game } from '../../../shell/game'

const OFF = '油耗与电量已关闭：不用加油充电，油电费按里程自动扣'
const REST_OF_SHIFT = '（本班剩余里程生效）'
const ON = '油耗与电量已开启：'

/** @param changed shows what holds now */
export function createEnergySwitch(game: Game, changed: () => void): () => void {
  /** @returns why it can't be done */
  function switchOff(): string {
    if (!game.sim?.energyOn()) return disableAtHome(game.data)
    const answer = game.sim.energyDisable()
    return 'error' in answer ? answer.error : ''
  }

  return () => {
    const { cockpit, data, transactions } = game
    if (transactions.open) return
    const energy = migrateCareer(data.career)
    const { shift } = data
    if (energy.enabled) {
      const refused = switchOff()
      if (refused) {
        cockpit.toast(refused, refused === ENERGY_LOST ? 'bad' : 'info')
        return
      }
    }
    energy.enabled = !energy.enabled
    void game.saves.save()
    changed()
    const isCounting = shift && shift.kind !== 'delivery' && shift.energyVersion === 1
    if (energy.enabled) cockpit.energyToast(ON + (shift ? '下一班开始生效' : '出车后生效'))
    else cockpit.energyToast(OFF + (isCounting ? REST_OF_SHIFT : ''))
  }
}
