// The two sheets of a drive on the map. They are fetched when such a drive begins, so that no tap waits for them.
import type { MainPart } from '../../shell/packages/main-parts'
import { createModalMount } from '../kit/mount'
import { createMapSheet, isSheetAction } from './big-map/controller'
import { MapSheet } from './big-map/map-sheet'
import { createRoadbook } from './road-book/controller'
import { RoadbookView } from './road-book/road-book'

const host = (id: string) => document.getElementById(id) as HTMLElement

export default {
  install(game) {
    game.mapSheet = createMapSheet(game, act => createModalMount(host('map-sheet'), MapSheet, act, isSheetAction))
    game.roadbook = createRoadbook(game, act => createModalMount(host('roadbook'), RoadbookView, act))
  },
} satisfies MainPart
