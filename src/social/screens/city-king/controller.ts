/*
 * Keeps the state of the leaderboard sheet while it is open and redraws the sheet from the
 * client's boards. An action from the mounted view changes that state and ends in a render, which
 * projects a fresh snapshot for the view. Until open sets a state, and again after the close,
 * render and act return without doing anything.
 */
import type { Game } from '../../../shell/game'
import type { CityKing } from '../../../shell/sharing/city-king'
import { cockpitLayout } from '../../../ui/cockpit/layout-record'
import { splitAction } from '../../../ui/kit/actions'
import type { Mount } from '../../../ui/kit/mount'
import { type RankedCareer, weekTotal } from '../../city-king/totals'
import { type CityKingSnapshot, projectCityKing, type SheetState, shownBoard } from './snapshot'

type View = Pick<Mount<CityKingSnapshot>, 'show' | 'hide'>

export function createCityKingSheet(game: Game, mount: (act: (action: string) => void) => View): CityKing['sheet'] {
  const { board } = game.cityKing!.client
  // The mount may only keep act for later: a call before it returns would read state ahead of its
  // declaration and throw.
  const view = mount(act)
  /** null while it is closed */
  let state: SheetState | null = null

  function render(): void {
    if (!state) return
    const { career } = game.data
    const now = game.clock.now()
    view.show(
      projectCityKing(state, board, {
        land: cockpitLayout.land,
        now: new Date(now),
        week: weekTotal(career, state.career, now),
      }),
    )
  }

  /** Only actions of the snapshot come here. */
  function act(action: string): void {
    if (!state) return
    game.sound.unlock()
    const [verb, choice] = splitAction(action)
    if (verb === 'app-close') {
      state = null
      view.hide()
    } else if (verb === 'ck-tab') state.career = choice as RankedCareer
    else if (verb === 'ck-period') state.period = choice as SheetState['period']
    else if (verb === 'ck-retry') board(...shownBoard(state), true)
    else state.view = verb === 'ck-daily' ? 'daily' : 'main'
    // After app-close the state is null, so this returns at once and doesn't show the view again.
    render()
  }

  return {
    render,
    open(career, daily) {
      state = { career, period: 'week', view: daily ? 'daily' : 'main' }
      // The word that he should wait for it would lie over it.
      game.cockpit.clearToasts()
      render()
    },
  }
}
