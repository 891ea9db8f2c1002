/*
 * Adds a host element to the app's page and gives the game's cityKing, which must exist by then, a
 * sheet mounted there.
 */
import type { MainPart } from '../../../shell/packages/main-parts'
import { createCityKingSheet } from './controller'
import { mountCityKing } from './sheet'

export default {
  install(game) {
    const host = Object.assign(document.createElement('div'), { id: 'city-king' })
    document.getElementById('app')!.append(host)
    game.cityKing!.sheet = createCityKingSheet(game, act => mountCityKing(host, act))
  },
} satisfies MainPart
