import type { MainPart } from '../../shell/main-parts'
import { deliveryConfig } from '../constants'
import { DeliveryRide } from '../drive/ride'
import { RiderShift } from '../drive/shift/shift'
import * as battery from '../money/battery'
import * as close from '../money/close'
import * as pay from '../money/pay'
import * as offers from '../orders/offers'
import * as orders from '../orders/orders'
import * as periods from '../periods'
import * as shift from '../shift'
import * as world from '../world'
import { createDelivery } from './part'

export default {
  install(game) {
    game.delivery = createDelivery(game)
  },
  outside: {
    delivery: { ...battery, ...close, ...offers, ...orders, ...pay, ...periods, ...shift, ...world },
    deliveryConfig,
    DeliveryRide,
    RiderShift,
    deliveryPreview: null,
  },
} satisfies MainPart
