// The district, its street and its pictures as the console and page tests know them.
import { DeliveryChaseCamera } from '../../render/delivery/cameras/chase-camera'
import { DeliveryHeadCamera } from '../../render/delivery/cameras/head-camera'
import { DeliveryInteriorCamera } from '../../render/delivery/cameras/interior-camera'
import { DistrictMesh } from '../../render/delivery/district/district-mesh'
import { DeliveryInteriorView } from '../../render/delivery/district/interior-view'
import { deliveryBikeGlyph } from '../../render/delivery/guide/bike-glyph'
import { DeliveryGuideView } from '../../render/delivery/guide/guide-ribbon'
import { DeliveryMinimap } from '../../render/delivery/guide/minimap'
import { builders, mixin } from '../../render/delivery/rider/builders'
import { DeliveryTrafficView } from '../../render/delivery/street/traffic-view'
import { line } from '../district/geometry'
import { create, type Grid } from '../district/grid'
import { CAPS } from '../district/ground'
import { merchants } from '../district/merchants'
import { contactWith } from '../district/solids'
import * as specs from '../district/specs'
import { DeliveryInterior, deliveryInteriorReach } from '../drive/interior'
import { deliveryRideConfig, maxSteerAt, speedFor, turnRadius } from '../drive/ride-config'
import { keys, stick } from '../drive/ride-input'
import { navOf } from '../drive/routes/graph'
import { Guide } from '../drive/routes/guide'
import { turnOf } from '../drive/routes/polyline'
import { deliveryTrafficLight } from '../drive/street/signals'
import { DeliveryTraffic } from '../drive/street/traffic'
import { DeliveryWalkers } from '../drive/street/walkers'

/**
 * The keys are what callers depend on, so a rename inside a module must be absorbed here, as
 * `navOf` is by `deliveryNav.create`. In `deliveryMap` the spread comes first, so `create`,
 * `line`, `CAPS` and `contactWith` win over exports of the same name in `specs`; `mixin` likewise
 * wins over `builders`. The freeze is shallow: `merchants` can't be replaced on the object, but
 * its contents are not frozen by it. `build` wraps the constructor, so callers get a new
 * `DistrictMesh` for each call without `new`. `deliveryRideInput` is put together here from two
 * modules, with the steering and speed formulas beside `stick` and `keys`.
 */
export const districtOutside = {
  deliveryMap: { ...specs, create, line, CAPS, contactWith },
  deliveryLocations: Object.freeze({ merchants }),
  deliveryNav: { create: navOf, Guide, turnOf },
  deliveryRideConfig,
  deliveryRideInput: { stick, keys, turnRadius, maxSteerAt, speedFor },
  DeliveryInterior,
  deliveryInteriorReach,
  DeliveryTraffic,
  deliveryTrafficLight,
  DeliveryWalkers,

  deliveryMapRender: { build: (map: Grid) => new DistrictMesh(map) },
  deliveryRiderParts: { ...builders, mixin },
  DeliveryMinimap,
  deliveryBikeGlyph,
  DeliveryGuideView,
  DeliveryTrafficView,
  DeliveryInteriorView,
  DeliveryInteriorCamera,
  DeliveryChaseCamera,
  DeliveryHeadCamera,
}
