// The home's catalogue in one piece, with what every household sees and says of each item: for the console and page tests.
import { frozen } from '../../core/frozen'
import { HH_ORDER, type HouseholdId } from '../households'
import { CATALOGUE_VERSION, HOME_ITEMS, SPACES, visualOf } from './catalogue'
import { remarkOn } from './remarks'

function byHousehold<T extends object>(presentation: (household: HouseholdId) => T): Record<string, T> {
  const all = HH_ORDER.map(household => [household, presentation(household)] as const)
  if (!all.every(([, one]) => Object.values(one).every(Boolean))) throw new Error('Missing household home presentation')
  return Object.fromEntries(all)
}

export const homeGrowthConfig = frozen({
  version: CATALOGUE_VERSION,
  households: HH_ORDER,
  spaces: SPACES,
  items: HOME_ITEMS.map(item => ({
    ...item,
    visualKey: item.id,
    messageKey: item.id,
    visuals: byHousehold(household => visualOf(item, household)),
    messages: byHousehold(household => remarkOn(item.id, household)),
  })),
})
