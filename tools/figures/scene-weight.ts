/*
 * Counts what a scene costs to draw. weigh opens it in a page, draws six pictures without moving
 * the simulation on and keeps the one with the fewest calls; sceneFigures turns that one run into
 * two figures.
 */
import { drawFewPixels, type GamePage } from '../../e2e/page'
import type { Figure } from '../figures'

type Scene = (game: GamePage) => Promise<unknown>

/** Draw calls and triangles of the road ahead; the mirrors take turns, so the lightest of some pictures counts. */
async function weigh(game: GamePage, show: Scene) {
  await game.page.addInitScript(drawFewPixels)
  await show(game)
  return game.read(({ dbg }) => {
    const renderer = dbg.renderer()
    const { info } = renderer.gl
    // With the automatic reset off, the counts of all passes within a picture add up until reset
    // starts the next at zero.
    info.autoReset = false
    const pictures = Array.from({ length: 6 }, () => {
      info.reset()
      renderer.render(dbg.sim())
      return { calls: info.render.calls as number, triangles: info.render.triangles as number }
    })
    // Both numbers come from the same picture: the fewest calls decide, even if another has fewer
    // triangles.
    return pictures.sort((a, b) => a.calls - b.calls)[0]
  })
}

export function sceneFigures(scene: string, show: Scene): Figure[] {
  let weight: ReturnType<typeof weigh> | undefined
  return (['calls', 'triangles'] as const).map(unit => ({
    name: `${unit}, ${scene}`,
    unit,
    exact: true,
    async measure(newGame) {
      weight ??= newGame().then(game => weigh(game, show))
      return (await weight)[unit]
    },
  }))
}
