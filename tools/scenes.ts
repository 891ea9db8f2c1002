import type { GamePage } from '../e2e/page'

/** What `npm run shot -- NAME` can show: each brings a freshly opened browser page to the moment of the picture. */
export const scenes: Record<string, (game: GamePage) => Promise<unknown>> = {
  home: async game => {
    await game.open()
    await game.page.waitForSelector('#app:not(:empty)')
  },
}
