// What every start of the game needs of the bus company: saving must not wait for a download. Nothing that is reached
// from here may import the service, the plan, the settlement or the road.
import { ensure } from './career'
import { inspect } from './inspect/save'
import { appModel, install } from './install'
import { syncTitles } from './titles'

export const busRules = { inspect, syncTitles, app: { offer: appModel, install, ensure } }
