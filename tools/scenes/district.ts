/*
 * Makes one scene of each named moment of the district, all reached through openDistrict; dusk
 * becomes rider-dusk.
 */
import { openDistrict } from '../../e2e/district'
import type { GamePage } from '../../e2e/page'

const MOMENTS = ['dusk', 'night-rain', 'chase', 'walk', 'shops', 'junction', 'crossing', 'lobby', 'corridor', 'bend']

export const districtScenes = Object.fromEntries(
  MOMENTS.map(moment => [`rider-${moment}`, (game: GamePage) => openDistrict(game, moment)]),
)
