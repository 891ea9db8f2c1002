import { deliveryMirrorLevel } from '../../render/delivery/rider/mirrors'
import type { MainPart } from '../../shell/packages/main-parts'
import { deliveryConfig } from '../constants'
import { DeliveryRide } from '../drive/ride'
import { RiderShift } from '../drive/shift/shift'
import * as battery from '../money/battery'
import * as close from '../money/close'
import * as mishaps from '../money/mishaps'
import * as pay from '../money/pay'
import * as rating from '../money/rating'
import * as rush from '../money/rush'
import * as customers from '../orders/customers'
import * as estimates from '../orders/estimates'
import * as offerPool from '../orders/offer-pool'
import * as offers from '../orders/offers'
import * as orders from '../orders/orders'
import * as plan from '../orders/plan'
import * as periods from '../periods'
import { ensure } from '../profile'
import { deliveryRules } from '../rules'
import * as run from '../run'
import { lastReset } from '../save/migrate'
import * as shift from '../shift'
import * as gear from '../shop/gear'
import { appModel, install } from '../shop/install'
import * as titles from '../shop/titles'
import * as standing from '../standing'
import * as world from '../world'
import { districtOutside } from './district-outside'
import { createDelivery } from './part'

export default {
  install(game) {
    game.delivery = createDelivery(game)
  },
  outside: {
    delivery: {
      ...{
        ...deliveryRules,
        ensure,
        install,
        appModel,
        ...periods,
        ...run,
        ...shift,
        ...standing,
        ...world,
        ...gear,
        ...titles,
      },
      ...{ ...offers, ...offerPool, ...orders, ...customers, ...plan, ...estimates },
      ...{ ...pay, ...rating, ...rush, ...mishaps, ...battery, ...close },
      get lastReset() {
        return lastReset
      },
    },
    ...districtOutside,
    deliveryConfig,
    deliveryMirrorLevel,
    DeliveryRide,
    RiderShift,
    deliveryPreview: null,
  },
} satisfies MainPart
