import type { CareerAccess, CareerDefinition, CareerId } from '../../../career/careers'
import type { CareerNavigation } from './garage-model'

interface NavigationFacts {
  current: CareerId
  active: CareerId | null
  /** the running shift is a road trip */
  trip: boolean
  definitions: Readonly<Record<CareerId, CareerDefinition>>
  /** a save transaction is open */
  pending: boolean
  busInstalled: boolean
  freightAccess?: CareerAccess
  deliveryAccess?: CareerAccess
  /** the picture of an icon's name */
  icon(name: string): string
}

const UNFINISHED: Record<CareerId | 'trip', string> = {
  taxi: '一个养家班次',
  trip: '一趟旅程',
  bus: '一个公交班次',
  freight: '一趟货运',
  delivery: '一个外卖班次',
}

/** The careers that the player can switch to, and what he left open in another one. */
export function projectCareerNavigation(facts: NavigationFacts): CareerNavigation {
  const { current, active, trip, definitions, pending, busInstalled, freightAccess, deliveryAccess, icon } = facts
  const missing: Record<CareerId, boolean> = {
    taxi: false,
    bus: !busInstalled,
    freight: freightAccess?.unlocked === false,
    delivery: deliveryAccess?.unlocked === false,
  }
  const open = active && active !== current ? UNFINISHED[active === 'taxi' && trip ? 'trip' : active] : ''
  return {
    current,
    active,
    pending,
    activeLabel: open && `还有${open}未完成`,
    alternatives: (Object.keys(definitions) as CareerId[])
      .filter(id => id !== current)
      .map(id => ({
        id,
        label: definitions[id].name,
        icon: icon(definitions[id].icon),
        action: `career:${id}`,
        uninstalled: missing[id],
        locked: false,
        hint: '',
        disabled: pending,
      })),
  }
}
