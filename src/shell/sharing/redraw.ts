import type { Game, Mode } from '../game'

/** Draws anew whatever shows a share button, the line that asks to follow, or a place on the leaderboard. */
export function refreshShareState(game: Game): void {
  const { bus, cityKing, delivery, family, freight, home, saves, summary, trip } = game
  cityKing?.sheet?.render()
  saves.updateStatus()
  const screens: Partial<Record<Mode, () => void>> = {
    garage: home.render,
    summary: summary.refresh,
    'bus-receipt': () => bus?.renderReceipt(null),
    'freight-receipt': () => freight?.renderReceipt(null),
    'trip-receipt': trip?.renderReceipt,
  }
  if (delivery?.open) delivery.paint()
  else if (family.isOpen?.()) family.render?.()
  else screens[game.mode]?.()
}
