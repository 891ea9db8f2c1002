/*
 * Shows the family's home on the first visit, just after moving in and late in life, waiting for
 * the pictures before the scene counts as ready.
 */
import { firstVisit, liveLong, moveIn, pressAtHome } from '../../e2e/family'
import type { GamePage } from '../../e2e/page'

/**
 * An image that failed to load is complete too, so it can't hold up the scene.
 */
const picturesThere = ({ until }: GamePage) => until(() => [...document.images].every(({ complete }) => complete))

const lateInLife = (tab: string) => async (game: GamePage) => {
  await moveIn(game, 'pup')
  await liveLong(game)
  await pressAtHome(game, `home-tab:${tab}`)
  await picturesThere(game)
}

export const familyScenes = {
  'family-setup': firstVisit,
  async 'family-new'(game: GamePage) {
    await moveIn(game, 'kid')
    await picturesThere(game)
  },
  'family-rooms': lateInLife('home'),
  'family-stories': lateInLife('family'),
  'family-wishes': lateInLife('wish'),
}
