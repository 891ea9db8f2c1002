// The two ways to steer. The realistic one is hard: it asks before it begins.
import type { Save } from '../../../career/record'
import type { Game, Mode } from '../../../shell/game'
import { WHEEL_MAX_DEG } from '../../../sim/car/handling'

export interface SteeringFeel {
  /** Turn of the drawn wheel at full lock, degrees. */
  wheelDeg(): number
  /** @returns false when the player is asked first */
  toggleSteer(confirmed?: boolean): boolean
  steerWarningAct(answer: string): void
  steerWarningOpen(): boolean
}

/** The question before the realistic feel. */
export interface SteerWarning {
  show(snapshot: { actions: readonly ['cancel', 'confirm'] }): void
  hide(): void
}

/** Three quarters of a turn can be steered without letting go. */
const EASY_DEG = 270
const REAL =
  '真实驾驶：方向盘一圈多、随车速回正，转弯和转向灯自己操作（提前打灯有奖励），会车别开远光；有 4 个称号只有真实模式能拿'
const EASY = '娱乐驾驶：方向盘 3/4 圈、松手回正，路口辅助转向，开不上人行道；自动打转向灯可在设置里开启'

export function createSteeringFeel(game: Game): SteeringFeel {
  /** where the question was asked */
  let asked: { mode: Mode; data: Save } | null = null

  function toggleSteer(confirmed = false): boolean {
    const { career } = game.data
    if (game.transactions.open) return true
    game.cockpit.clearInput()
    if (!career.steerReal && !confirmed) {
      asked = { mode: game.mode, data: game.data }
      game.steerWarning.show({ actions: ['cancel', 'confirm'] })
      return false
    }
    career.steerReal = !career.steerReal
    void game.saves.save()
    game.cockpit.toast(career.steerReal ? REAL : EASY, 'info')
    return true
  }

  /** Nothing has changed since the question, and the player is still where it can be asked. */
  function stillValid(): boolean {
    const { mode, data, paused, transactions, home } = game
    const inPlace = mode === 'drive' ? paused : home.sheetOpen()
    return asked?.mode === mode && asked.data === data && inPlace && !transactions.open && !data.career.steerReal
  }

  return {
    wheelDeg: () => (game.data.career.steerReal ? WHEEL_MAX_DEG : EASY_DEG),
    toggleSteer,
    steerWarningOpen: () => asked !== null,
    steerWarningAct(answer) {
      const agreed = answer === 'confirm' && stillValid()
      asked = null
      game.steerWarning.hide()
      if (!agreed) return
      game.sound.unlock()
      toggleSteer(true)
      if (game.mode === 'drive') game.pausePanel.show()
      else game.home.render()
    },
  }
}
