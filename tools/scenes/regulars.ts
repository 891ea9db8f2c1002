/*
 * Meets a regular passenger and leaves the page at the offer, at a question or at the bill.
 */
import type { GamePage } from '../../e2e/page'
import { bringToBill, hearQuestion, meet, regularCalls } from '../../e2e/regulars'

const asking = (id: string) => async (game: GamePage) => {
  await meet(game, id)
  await hearQuestion(game)
}

export const regularScenes = {
  'regular-offer': (game: GamePage) => meet(game, 'wang'),
  'regular-leo': asking('leo'),
  'regular-luca': asking('luca'),

  async 'regular-gift'(game: GamePage) {
    await meet(game, 'zhou')
    await game.read(({ dbg }) => {
      // The stored history is replaced between the meeting and the next call, so that this call
      // comes with three episodes behind it; the question is answered before the ride is brought
      // to its bill.
      dbg.sim().career.regs.zhou = { ep: 3, last: -1, f: { t2: 1 }, reunions: 0 }
    })
    await regularCalls(game, 'zhou')
    await hearQuestion(game)
    await game.read(vq => vq.dbg.sim().chatAnswer(0))
    await bringToBill(game)
  },
}
