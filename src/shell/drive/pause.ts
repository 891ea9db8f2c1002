import { activeCareer } from '../../career/careers'
import { cockpitLayout } from '../../ui/cockpit/layout-record'
import { towPayment } from '../../ui/settings/tow-row'
import type { Drive, Game } from '../game'
import { forgetPlaces } from '../save/layouts'

export interface Pausing {
  /**
   * Stops the world and shows the pause panel.
   * @param keepsToasts one of them tells why
   * @param withoutPanel something else is shown in its place
   */
  pause(keepsToasts?: boolean, withoutPanel?: boolean): void
  resume(): void
  /** Calls a tow, after a question. */
  tow(): void
  /** why the last one failed, while the panel is drawn that tells it */
  towNote(): string
  /** Puts the controls back to where they stood at first, after a question: those of this orientation and wheel side. */
  resetLayout(): void
}

const RESET_LAYOUT =
  '将恢复当前横竖屏、左右手布局中踏板、方向盘、时速、接单手机和左右后视镜的默认位置与大小。\n' +
  '当前布局的自定义调整会被清除，无法撤销。其他布局和游戏进度不受影响。确定重置吗？'

export function createPausing(game: Game): Pausing {
  let towNote = ''

  /** @param called the drive for which it was called */
  function haul(called: Drive): void {
    // It comes in the dark, and until then the drive may have ended.
    if (game.sim !== called || game.mode !== 'drive') return
    const result = called.towRescue()
    if (result.ok) {
      game.sound.play('coin')
      pausing.resume()
      return
    }
    towNote = result.reason
    game.paused = false
    pausing.pause()
    towNote = ''
  }

  function resetLayout(): void {
    const { cockpit, data, pausePanel, saves } = game
    forgetPlaces(data.career, cockpitLayout.land, activeCareer(data) === 'bus')
    cockpit.layout()
    void saves.save()
    pausePanel.refresh()
    cockpit.toast('当前 UI 布局已重置', 'good')
  }

  const pausing: Pausing = {
    towNote: () => towNote,

    tow() {
      const { askConfirm, data, sim, veil } = game
      const view = sim?.towView()
      if (!sim || !view?.ok) return
      const question = `叫拖车把车挪到附近安全的位置？救援费 ¥${view.priceMinor / 10}，${towPayment(data).question}。`
      void askConfirm(question, () => veil.cover('tow', () => haul(sim)))
    },

    resetLayout() {
      const { askConfirm, mode, paused, sim, transactions } = game
      if (!transactions.open && mode === 'drive' && sim && paused) void askConfirm(RESET_LAYOUT, resetLayout)
    },

    pause(keepsToasts, withoutPanel) {
      if (game.mode !== 'drive') return
      const { cockpit, sound, pausePanel } = game
      cockpit.clearInput()
      if (game.paused) return
      game.paused = true
      if (game.data.shift?.service === 'bus') cockpit.updatePhone()
      sound.cancelAnnouncement()
      sound.kingMusic(false)
      if (!keepsToasts) cockpit.clearToasts()
      if (!withoutPanel) pausePanel.show()
      void game.saves.save()
    },

    resume() {
      if (game.transactions.open) return
      game.cockpit.clearInput()
      game.paused = false
      game.pausePanel.hide()
      game.loop.restartClock()
      const { shift } = game.data
      if (shift?.service === 'bus' && shift.bus.fun?.king.phase === 'active') game.sound.busKingSound(true)
      game.cockpit.flushEnergyNote()
    },
  }
  return pausing
}
