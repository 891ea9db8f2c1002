// What happens around the game: the player looks away, turns the phone, or closes the page.
import type { ListenerScope } from '../../ui/kit/listeners'
import { noteOrder } from '../drive/lost-order'
import type { Game } from '../game'

/** ms; a shorter loss of focus is a notice of the system */
const FOCUS_LOST = 500
const AUTOSAVE = 30_000
/** ms until a turned phone tells its new size */
const TURNED = 200

export function watchPage(game: Game, { listen }: ListenerScope): void {
  /** the drive that lost the focus, and when */
  let lost: { drive: Game['sim']; at: number; cancel(): void } | null = null

  function forgetFocus(): void {
    lost?.cancel()
    lost = null
  }

  function pauseLeaving(): void {
    forgetFocus()
    if (game.mode === 'drive' && game.sim && !game.paused && !game.loop.halted()) game.pausing.pause()
  }

  function leave(): void {
    if (game.loop.halted()) return
    noteOrder(game, true)
    game.preparation.cancel()
    game.cockpit.clearInput()
    pauseLeaving()
    // A newer copy may lie where the start could not read: an untouched one must not outdate it.
    if (!game.storage.readWarning || !game.loading.untouched()) void game.saves.save()
  }

  listen(document, 'visibilitychange', () => {
    if (document.hidden) {
      leave()
      game.sound.suspend()
    } else if (!game.storage.lookForOtherPage()) {
      noteOrder(game, false)
      game.sound.resume()
      game.loop.restartClock()
      game.firstScreen.prepareScene()
      game.home.refresh()
      game.loading.recheckNow()
    }
  })
  listen(window, 'pagehide', () => {
    leave()
    game.sound.cancelAnnouncement()
  })

  listen(window, 'blur', () => {
    game.cockpit.clearInput()
    const { mode, sim, paused } = game
    if (mode !== 'drive' || !sim || paused || lost) return
    const cancel = game.clock.after(FOCUS_LOST, () => (game.sim === sim ? pauseLeaving() : forgetFocus()))
    lost = { drive: sim, at: game.clock.now(), cancel }
  })
  listen(window, 'focus', () => {
    // Some hosts stop the timers of a page without focus.
    if (lost && lost.drive === game.sim && game.clock.now() - lost.at >= FOCUS_LOST) pauseLeaving()
    forgetFocus()
    game.sound.resume()
    game.loop.restartClock()
  })

  // Not every touch may start sound, but its end may; and before anything else that listens.
  for (const gesture of ['touchend', 'click'] as const) {
    listen(document, gesture, () => game.sound.touched(), { capture: true, passive: true })
  }

  let [width, height] = [window.innerWidth, window.innerHeight]
  function fit(): void {
    const field = document.activeElement
    const { innerWidth, innerHeight } = window
    // A keyboard takes height alone. What it leaves of a small phone is wider than tall, but the phone was not turned.
    if (innerWidth === width && innerHeight < height && field?.matches('input[type=text]')) {
      field.scrollIntoView({ block: 'center' })
      return
    }
    ;[width, height] = [innerWidth, innerHeight]
    game.cockpit.applyOrient()
  }
  listen(window, 'resize', fit)
  // The channel tells new distances to the edges of the screen.
  window.addEventListener('vq-safe-area-change', fit)
  listen(window, 'orientationchange', () => game.clock.after(TURNED, fit))

  const autosave = () => {
    game.clock.after(AUTOSAVE, autosave)
    const riding = game.delivery?.open && game.data.shift?.kind === 'delivery'
    if (!game.transactions.open && (game.mode === 'drive' || riding)) void game.saves.save()
  }
  game.clock.after(AUTOSAVE, autosave)
}
