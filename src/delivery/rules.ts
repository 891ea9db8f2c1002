// What every start of the game needs of the rider: saving must not wait for a download. Nothing that is reached from
// here may import the offers or the routes.
import type { Save } from '../career/record'
import { saveVersion } from '../core/save-version'
import { inspect } from './check-save'
import { deliveryConfig } from './constants'
import { buyGear, gearItem, useLook } from './gear'
import { access, appModel, install } from './install'
import { migrate } from './migrate'
import { ensure, lifetime } from './profile'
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
