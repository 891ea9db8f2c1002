// What every start of the game needs of the rider: saving must not wait for a download. Nothing that is reached from
// here may import the offers or the routes.
import type { Save } from '../career/record'
import { saveVersion } from '../core/save-version'
import { deliveryConfig } from './constants'
import { ensure, lifetime } from './profile'
import { inspect } from './save/check-save'
import { migrate } from './save/migrate'
import { buyGear, gearItem, useLook } from './shop/gear'
import { access, appModel, install } from './shop/install'
import { sponsorUnseen } from './standing'

/** The first format of the save whose games leave this rider's record alone. */
const SAVE_VERSION = 7

function raiseSaveVersion(data: Save): void {
  if (data.career.delivery?.schemaVersion === deliveryConfig.schema) saveVersion.raise(data, SAVE_VERSION)
}

export const deliveryRules = {
  inspect,
  migrate,
  raiseSaveVersion,
  access,
  lifetime,
  sponsorUnseen,
  app: { offer: appModel, install, ensure },
  shop: { gearItem, useLook, buyGear },
}
