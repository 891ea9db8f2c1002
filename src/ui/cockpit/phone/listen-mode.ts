// Which orders the driver wants.
import type { Career } from '../../../career/record'
import type { Game } from '../../../shell/game'

/**
 * Changes which orders the driver gets, either straight to a given mode or one step on from the
 * stored one. Both routes end in the same setter, which saves, announces the rule and refreshes
 * the displays only after the sim accepts the mode.
 */
export type ListenMode = Career['listen']

export const LMODE: Record<ListenMode, string> = { all: '全部', big: '大单优先', near: '近途优先' }
const LOCKED = '银牌车主解锁大单优先'

export interface ListenModes {
  /** The next mode, from the phone. */
  cycleListen(): void
  setListen(mode: ListenMode): void
}

export function createListenModes(game: Game): ListenModes {
  function rule(mode: ListenMode): string {
    if (mode === 'near') return '只接 6 公里以内的单'
    if (mode === 'all') return '什么单都来'
    // Not null here: setListen, the sole caller, has already returned without a sim.
    const sim = game.sim!
    const left = sim.bigLeft()
    return left > 0 ? `两单里保一个大单，这班还有 ${left} 次` : `这班 ${sim.lv.tier.big} 次用完了，和全部一样`
  }

  function setListen(mode: ListenMode): void {
    const { sim, transactions, cockpit } = game
    if (transactions.open || !sim || sim.daily || sim.ending) return
    if (mode === 'big' && !sim.lv.tier.big) cockpit.toast(LOCKED, 'info')
    // A locked 'big' still reaches this call after its hint; a falsy answer ends the change before
    // the save.
    if (!sim.listenFor(mode)) return
    void game.saves.save()
    game.sound.play('tick')
    cockpit.toast(`${LMODE[mode]}：${rule(mode)}`, 'info')
    cockpit.updatePhone()
    game.orderSettings.refresh()
  }

  return {
    setListen,
    cycleListen() {
      const { sim, data, cockpit } = game
      if (!sim || sim.daily || sim.offer || sim.order) return
      const now = data.career.listen
      const next = now === 'all' ? 'big' : now === 'big' ? 'near' : 'all'
      // With a tier.big of 0, 'all' steps to 'near' and the next press returns to 'all'.
      if (next === 'big' && !sim.lv.tier.big) {
        cockpit.toast(LOCKED, 'info')
        setListen('near')
      } else setListen(next)
    },
  }
}
