// The sheet in which a taxi driver says which orders he wants, or that he has had enough.
import { activeCareer } from '../../../career/careers'
import { netOf } from '../../../career/today'
import { money } from '../../../core/money'
import type { Game, Sheet } from '../../../shell/game'
import type { OrderSettingsSnapshot } from '../../dialogs/order-settings'
import { isMeant } from '../../kit/gestures/second-press'
import type { Mount } from '../../kit/mount'
import { claim } from '../input/pointer'
import { type ListenMode, LMODE } from './listen-mode'

/**
 * Shows a pausable sheet over the drive and turns its buttons into changes to the shift. Each
 * drawing gives the view a whole snapshot projected anew from the game, so the only state kept
 * here is whether the sheet itself set the pause. Opening pauses a running drive, and closing
 * lifts that pause but leaves one that was there before. Presses on the sheet and calls from
 * outside go through the same handler.
 */
export interface OrderSheet extends Sheet {
  open(): void
  /** Draws it anew while it is open. */
  refresh(): void
  act(action: string): void
}

const MODES = Object.keys(LMODE) as ListenMode[]

/**
 * Needs a running shift, which both callers check first. The action list follows the state: a
 * halted shift without an order offers resume instead of halt, an order in hand offers neither,
 * and a daily shift offers no modes.
 */
function project(game: Game): OrderSettingsSnapshot {
  const { data, sim } = game
  const { halt, ending, daily, order, lv, shift } = sim!
  const { today } = shift
  const listen = data.career.listen
  const { big: bigMax, hw: highwayMax } = lv.tier
  const { challenge } = data
  // A challenge without dd counts in any shift; one with dd counts only while it equals the key of
  // the current daily.
  const meant = challenge && (!challenge.dd || challenge.dd === daily?.key)
  return {
    ending,
    halt,
    hasOrder: !!order,
    daily: !!daily,
    status: ending ? '已收车' : halt ? '已停止' : '听单中',
    statusNote: ending ? '今天辛苦了' : halt ? '这班还在走，不来新单' : LMODE[listen],
    listen,
    modes: MODES.map(id => ({ id, label: LMODE[id], locked: id === 'big' && !bigMax })),
    bigMax,
    bigLeft: bigMax && Math.max(0, sim!.bigLeft()),
    noHighway: listen === 'near',
    highwayDone: Math.min(today.hwN ?? 0, highwayMax),
    highwayMax,
    tasks: today.tasks.map(({ text, prog, goal, reward, done }) => ({ text, progress: prog, goal, reward, done })),
    challenge: meant ? { goal: challenge.n, current: money(netOf(today)) } : null,
    actions: [
      ...['x', 'garage', 'end'],
      ...(ending || order ? [] : [halt ? 'resume' : 'halt']),
      ...(ending || daily ? [] : MODES.map(id => `mode:${id}`)),
    ],
  }
}

/** @param openButton beside the phone */
export function createOrderSettings(
  game: Game,
  mount: (host: HTMLElement, onAction: (action: string) => void) => Mount<OrderSettingsSnapshot, unknown>,
  host: HTMLElement,
  openButton: HTMLElement,
): OrderSheet {
  /** The sheet paused the drive, and lets it go on. */
  let paused = false
  const view = mount(host, act)
  const sim = () => game.sim!

  const refresh = (): void => {
    if (view.isOpen() && game.sim) view.show(project(game))
  }

  function open(): void {
    const { cockpit, sound } = game
    // A bus career has no such sheet: the same button pauses the game instead.
    if (activeCareer(game.data) === 'bus') {
      game.pausing.pause()
      return
    }
    if (game.mode !== 'drive' || !game.sim) return
    cockpit.clearInput()
    if (!game.paused) {
      // Both flags are set only if nothing had paused the game yet, so that close() knows the
      // pause is its own to lift.
      game.paused = paused = true
      sound.kingMusic(false)
      cockpit.clearToasts()
    }
    game.screens.show('osheet', true)
    view.show(project(game))
    // Whoever came with the keyboard goes on with it.
    if (document.activeElement === openButton) host.querySelector<HTMLElement>('[data-act="x"]')?.focus()
  }

  function close(): void {
    // The focus goes back before the view is hidden, while the sheet can still be found to hold
    // it.
    if (host.contains(document.activeElement)) openButton.focus()
    view.hide()
    game.screens.show('osheet', false)
    if (!paused) return
    // Cleared before resuming, so that a second close() does not resume again.
    paused = false
    game.pausing.resume()
  }

  /** @returns whether the driver's wish was taken */
  function halt(on: boolean): boolean {
    const taken = on ? sim().stopListen() : sim().startListen()
    if (!taken) return false
    game.sound.play('tick')
    game.cockpit.updatePhone()
    return true
  }

  function act(action: string): void {
    // While a transaction is open every action is dropped, even the one that closes the sheet.
    if (game.transactions.open) return
    if (action === 'x') close()
    else if (action === 'halt' && halt(true)) {
      if (!sim().energyStationFlow()) game.cockpit.putPhoneAway()
      close()
      void game.saves.save()
    } else if (action === 'resume' && halt(false)) {
      game.cockpit.bringBackPhone()
      refresh()
      void game.saves.save()
    } else if (action.startsWith('mode:')) game.cockpit.setListen(action.slice('mode:'.length) as ListenMode)
    else if (action === 'garage') game.leaving.driveToGarage()
    else if (action === 'end') game.leaving.endShiftEarly()
  }

  // A press beside the sheet closes it, and does nothing to what lies there.
  const beside = (event: Event) => {
    if (event.target !== host) return
    claim(event)
    // Both events are claimed, but only the pointerdown closes, so one touch does not close twice.
    if (event.type === 'pointerdown' && isMeant(host)) close()
  }
  host.addEventListener('pointerdown', beside)
  // Without passive: false the browser would ignore a preventDefault on this touch.
  host.addEventListener('touchstart', beside, { passive: false })

  return { open, close, refresh, act, isOpen: view.isOpen }
}
