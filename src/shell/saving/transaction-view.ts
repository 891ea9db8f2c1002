import type { Game } from '../game'
import type { SaveTransaction } from './transactions'

/** How the screen is drawn that belongs to a change. */
function screenOf(game: Game, { scope, kind, error, view, receipt, homeStart }: SaveTransaction): (() => void)[] {
  const { bus, cockpit, delivery, family, freight, home, shop, trip } = game
  const drawn = (...steps: ((() => void) | undefined)[]) => steps.filter(step => step !== undefined)

  // The start waits for the end of a lost run; nothing is to be seen of it unless it fails.
  if (scope === 'freight' && kind === 'recover' && !error) return []
  if (view === 'shop') return drawn(shop?.render)
  if (view === 'garage' || homeStart) return [home.render]
  switch (scope) {
    case 'home':
      return drawn(family.render)
    case 'delivery':
      return drawn(delivery?.releaseInput, delivery?.paint)
    case 'freight':
      if (kind === 'operation' && game.mode === 'drive' && !error) return [cockpit.updatePhone]
      if (kind === 'settle' || kind === 'ack') return [() => freight?.renderReceipt(receipt)]
      return drawn(freight?.renderBoard)
    case 'bus':
      return receipt ? [() => bus?.renderReceipt(receipt)] : drawn(bus?.renderDepot)
    case 'trip':
      return drawn(trip?.renderTransaction)
    case 'taxi':
      return drawn(game.summary.showTransaction)
    default:
      return [home.render]
  }
}

/** Shows the player a write that is pending or failed, where he can try it again. */
export function showTransaction(game: Game, transaction: SaveTransaction): void {
  for (const draw of screenOf(game, transaction)) draw()
}
