/*
 * Turns what a bus run reports into toasts, sounds and changes of the view. The returned handler
 * first drops reports that don't belong to the current run or were already told, then applies the
 * effects in their order. The last drive and number told are its only state.
 */
import { r1 } from '../../../core/math'
import type { Game } from '../../../shell/game'
import type { BusAward, BusEffect, SimEvents } from '../../../sim/events'
import type { DrivingView } from '../overlay/overlay'
import type { Notices } from './notices'

const AWARDS: Record<BusAward, string> = {
  'excellent-stop': '优秀停靠',
  'smooth-stop': '稳稳停下',
  'clean-leg': '平稳站间',
  'clean-turn': '漂亮过弯',
  challenge: '技术挑战完成',
}

/** An excellent stop says more than a smooth one. */
function praise({ awards, chargedPoints }: Extract<BusEffect, { kind: 'awards' }>): string {
  const kinds = awards.map(({ kind }) => kind)
  const told = kinds.filter(kind => kind !== 'smooth-stop' || !kinds.includes('excellent-stop'))
  const points = chargedPoints ? [`王者值 +${r1(chargedPoints)}`] : []
  return [...told.map(kind => AWARDS[kind]), ...points].join(' · ')
}

/** What a bus driver earned with his driving. A drive counts its reports, and none is shown twice. */
export function createBusFeedback(game: Game, view: DrivingView, notices: Notices) {
  let shown = { drive: null as unknown, seq: 0 }

  function apply(effect: BusEffect): void {
    if (effect.kind === 'activated') game.sound.busKingSound(!game.paused, true)
    else if (effect.kind === 'ready') notices.toast('王者就绪 · 按喇叭发动', 'good')
    else if (effect.kind === 'awards') notices.toast(praise(effect), 'good')
    else {
      // Every kind not named above lands here, so a new kind of effect needs its own branch before
      // this one.
      game.sound.busKingSound(false)
      view.king(false)
      view.hideKingBanner()
    }
  }

  return ({ runId, seq, effects }: SimEvents['bus-fun'][0]): void => {
    const { shift } = game.data
    if (game.mode !== 'drive' || shift?.service !== 'bus' || shift.bus.runId !== runId) return
    // Numbers count within one drive: after 2, another 2 or a 1 is dropped, while a new `sim` may
    // start low again.
    if (game.sim === shown.drive && seq <= shown.seq) return
    shown = { drive: game.sim, seq }
    effects.forEach(apply)
  }
}
