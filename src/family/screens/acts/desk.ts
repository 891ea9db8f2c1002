// What everything that the player does at home works with: the page, what is open on it, and the way to a confirmed change.
import type { Save } from '../../../career/record'
import type { Game } from '../../../shell/game'
import type { FamilyRecord } from '../../record'
import { type Fold, type HomeSnapshot, type HomeState, newHomeState, projectHome } from '../home-snapshot'
import type { HomePage } from '../page'
import type { JustBought } from '../rooms/rooms'

export type HomeAct = (action: string, payload: unknown, snapshot: HomeSnapshot) => unknown
/** Answers to actions, by their first word. The argument is what follows it. */
export type Handlers = Record<string, (argument: string, payload: unknown, snapshot: HomeSnapshot) => unknown>

export interface HomeDesk {
  game: Game
  page: HomePage
  state: HomeState
  family(): FamilyRecord
  /** He looks in from a paused drive, and can change little. */
  driving(): boolean
  tell(text: string): void
  save(): void
  project(): HomeSnapshot
  render(): void
  hide(): void
  change(more: Partial<HomeState>): void
  unfold(fold: Fold, open?: boolean): void
  transact(kind: string, label: string, mutation: (candidate: Save) => unknown, after: () => void): unknown
  /** Something came true: the room, the lists and the dashboard show it. */
  celebrate(text: string): void
  /** The family's word about a new piece, from the next `render` on, for a moment. */
  remark(bought: JustBought): void
}

/** ms that the family's word about a new piece lies over the room */
const REMARK_SHOWN = 4500

export function createDesk(game: Game, page: HomePage): HomeDesk {
  let stopRemark: (() => void) | undefined

  const desk: HomeDesk = {
    game,
    page,
    state: newHomeState(),

    family: () => game.data.career.fam,
    driving: () => !!game.data.shift && game.mode !== 'garage',
    tell: text => game.cockpit.toast(text, 'info'),
    save: () => void game.saves.save(),

    project() {
      const { data, delivery, share, transactions } = game
      return projectHome({
        save: data,
        state: desk.state,
        driving: desk.driving(),
        change: transactions.open,
        canShare: share?.possible ?? false,
        sharing: share?.inFlight ?? false,
        riderNetMinor: data.shift?.kind === 'delivery' && delivery ? delivery.pendingFamilyNetMinor() : null,
      })
    },

    render: () => page.show(desk.project()),

    hide() {
      stopRemark?.()
      desk.state.bought = null
      page.hide()
    },

    change(more) {
      desk.state = { ...desk.state, ...more }
      desk.render()
    },

    unfold: (fold, open = true) => desk.change({ unfolded: { ...desk.state.unfolded, [fold]: open } }),

    transact: (...change) => game.transactions.begin('home', ...change),

    celebrate(text) {
      game.sound.play('coin')
      desk.render()
      game.cockpit.renderKeeps()
      game.cockpit.toast(text, 'good')
    },

    remark(bought) {
      stopRemark?.()
      desk.state.bought = bought
      stopRemark = game.clock.after(REMARK_SHOWN, () => {
        desk.state.bought = null
        if (page.isOpen()) desk.render()
      })
    },
  }
  return desk
}
