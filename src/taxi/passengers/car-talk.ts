// Which lines about the car fit this passenger at this moment. Choosing draws no chance and changes nothing.
import type { Sim } from '../../sim/sim'
import type { Line } from '../talk/line-picker'
import type { TaxiOrder } from '../types'

export type CarGroup =
  | `c${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8}`
  | ('spaceKid' | 'spaceBags' | 'quiet' | 'quietCall' | 'business' | 'sportSensitive' | 'mpvParty')
  | `gt${'' | 'Rain' | 'Snow'}${'Open' | 'Closed'}`
  | ('gtOpenTired' | 'gtOpenCall' | 'gtHighway' | 'gtFast')

type Phase = 'greet' | 'ride'
export type CarLines = Partial<Record<Phase, readonly Line[]>>

/** Empty until the passengers' texts have come. */
export const VEHICLE_CHAT: Partial<Record<CarGroup, CarLines>> = {}

/** They talk of their errand. */
const PREOCCUPIED = ['chase', 'exam', 'bride', 'labor', 'vip', 'star', 'cake', 'hurry']
/** km/h on the highway from which the convertible cruises, and above which it is too fast */
const CRUISING = 60
const TOO_FAST = 120

/** Where a car suits a kind of passenger, or doesn't. */
const SUITS: Readonly<Record<string, Readonly<Record<string, CarGroup>>>> = {
  c3: { boss: 'business' },
  c4: { sick: 'sportSensitive', kid: 'sportSensitive', elder: 'sportSensitive' },
  c5: { kid: 'spaceKid', bags: 'spaceBags' },
  c6: { kid: 'spaceKid', bags: 'spaceBags' },
  c7: { tired: 'quiet', call: 'quietCall', boss: 'business' },
}

function roofInWeather(sim: Sim): CarGroup | null {
  const isOpen = sim.shift.roofOpen === true
  if (!sim.car.convertible) return null
  if (sim.snowing()) return isOpen ? 'gtSnowOpen' : 'gtSnowClosed'
  return sim.raining() ? (isOpen ? 'gtRainOpen' : 'gtRainClosed') : null
}

function inConvertible({ shift, hz, p }: Sim, kind: string, phase: Phase): CarGroup {
  const isOpen = shift.roofOpen === true
  if (kind === 'tired') return isOpen ? 'gtOpenTired' : 'quiet'
  if (kind === 'call') return isOpen ? 'gtOpenCall' : 'quietCall'
  const kmh = phase === 'ride' && hz === 'hw' ? Math.abs(p.v) * 3.6 : 0
  if (kmh >= CRUISING) return kmh > TOO_FAST ? 'gtFast' : 'gtHighway'
  return isOpen ? 'gtOpen' : 'gtClosed'
}

function groupFor(sim: Sim, { pax, serviceMultiplier }: TaxiOrder, phase: Phase): CarGroup | null {
  const { car } = sim
  const kind = pax.tag.id
  if (car.convertible) return roofInWeather(sim) ?? inConvertible(sim, kind, phase)
  if (serviceMultiplier && car.groupService) return 'mpvParty'
  return SUITS[car.id]?.[kind] ?? (kind === 'tired' || kind === 'call' ? null : (car.id as CarGroup))
}

const linesOf = (group: CarGroup | null, phase: Phase) => (group && VEHICLE_CHAT[group]?.[phase]) ?? null

export const roofWeatherDialoguePool = (sim: Sim, phase: Phase): readonly Line[] | null =>
  linesOf(roofInWeather(sim), phase)

export function vehicleDialoguePool(sim: Sim, order: TaxiOrder, phase: Phase): readonly Line[] | null {
  const { ep, pax } = order
  if (ep || pax.reg || !(sim.car.id in VEHICLE_CHAT) || PREOCCUPIED.includes(pax.tag.id)) return null
  return linesOf(groupFor(sim, order, phase), phase)
}
