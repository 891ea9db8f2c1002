import type { MainPart } from '../../shell/packages/main-parts'
import { createDelivery } from './part'

export default {
  install(game) {
    game.delivery = createDelivery(game)
  },
} satisfies MainPart
