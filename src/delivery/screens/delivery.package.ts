import type { MainPart } from '../../shell/main-parts'
import * as battery from '../battery'
import * as close from '../close'
import { deliveryConfig } from '../constants'
import { DeliveryRide } from '../drive/ride'
import { RiderShift } from '../drive/shift/shift'
import * as offers from '../offers'
import * as orders from '../orders'
import * as pay from '../pay'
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
