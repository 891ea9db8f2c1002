/*
 * Installs delivery as `game.delivery` and hands `deliveryRideInput` out through `outside`.
 */
import type { MainPart } from '../../shell/packages/main-parts'
import { deliveryRideInput } from '../drive/ride-input'
import { createDelivery } from './part'

export default {
  install(game) {
    game.delivery = createDelivery(game)
  },
  outside: { deliveryRideInput },
} satisfies MainPart
