// The two sheets of a drive on the map. They are fetched when such a drive begins, so that no tap waits for them.
import type { MainPart } from '../../shell/packages/main-parts'
import { element } from '../kit/element'
import { createModalMount } from '../kit/mount'
import { createMapSheet, isSheetAction } from './big-map/controller'
import { MapSheet } from './big-map/map-sheet'
import { createRoadbook } from './road-book/controller'
import { RoadbookView } from './road-book/road-book'

export default {
  install(game) {
    game.mapSheet = createMapSheet(game, act => createModalMount(element('map-sheet'), MapSheet, act, isSheetAction))
    game.roadbook = createRoadbook(game, act => createModalMount(element('roadbook'), RoadbookView, act))
  },
} satisfies MainPart
