// The small rules that a drive applies to its run: fatigue, the shop, damage, and what titles are judged by.
import { clamp, r1 } from '../core/math'
import { type FreightRun, type FreightTitleStats, TITLE_COUNTERS } from './record'
import { fatigue } from './terms'

/** s between two damages of the cargo */
const DAMAGE_COOLDOWN = 1.5

export type Operation = 'load' | 'unload'

/** The truck is free to drive. */
export const isUnderWay = ({ phase }: FreightRun): boolean => phase === 'pickup' || phase === 'transit'
export const isOperating = ({ phase }: FreightRun): boolean => phase === 'loading' || phase === 'unloading'
/** Loading is over. */
export const isLoaded = ({ phase }: FreightRun): boolean => phase !== 'pickup' && phase !== 'loading'

/** Of the truck's capacity. */
export const loadShare = ({ offer, vehicle }: FreightRun): number => clamp(offer.weight / vehicle.capacity, 0, 1)

/** s that are left until the deadline; it stands once unloading is confirmed. */
export const timeLeft = (run: FreightRun): number =>
  run.offer.dueSeconds - (run.deliveryAcceptedAt ?? run.transitSeconds)

export const breaksLaw = (flags: object): boolean => Object.values(flags).includes(true)

/** On a candidate. */
export function beginOperation(run: FreightRun, operation: Operation): void {
  run.phase = operation === 'load' ? 'loading' : 'unloading'
  run.operationSeconds = 0
  if (operation === 'unload') run.deliveryAcceptedAt = run.transitSeconds
  // On the map the phase says where the truck stands.
  if (run.checkpoint && 'p' in run.checkpoint) run.checkpoint.p.v = 0
  else run.checkpoint = null
}

export const fatigueOf = (run: FreightRun): number => Math.min(fatigue.max, run.fatigue ?? 0)
export const isTired = (run: FreightRun): boolean => fatigueOf(run) >= fatigue.tired

/** True when these kilometres have made the driver tired. */
export function fatigueAdd(run: FreightRun, km: number): boolean {
  if (run.phase !== 'transit' || !(km > 0)) return false
  const wasTired = isTired(run)
  const fresh = Math.min(km, run.freshKm ?? 0)
  if (fresh > 0) run.freshKm! -= fresh
  const rate = run.rules.fatiguePerKm || fatigue.perKm
  run.fatigue = Math.min(fatigue.max, fatigueOf(run) + (km - fresh + fresh * fatigue.rest.freshRate) * rate)
  return !wasTired && isTired(run)
}

export function relieve(run: FreightRun, points: number): void {
  run.fatigue = Math.max(0, fatigueOf(run) - points)
}

/** What was bought, or null. */
export function storeBuy(run: FreightRun, id: string): (typeof fatigue.items)[number] | null {
  const item = fatigue.items.find(one => one.id === id)
  if (!item || !isUnderWay(run)) return null
  relieve(run, item.relief)
  run.storeMinor = (run.storeMinor ?? 0) + item.priceMinor
  run.storeBuys = (run.storeBuys ?? 0) + 1
  return item
}

/** True when the cargo has suffered. */
export function damage(run: FreightRun, points: number): boolean {
  if (run.phase !== 'transit' || run.damageCooldown > 0 || !(points > 0)) return false
  run.health = Math.max(0, r1(run.health - points))
  run.damageEvents++
  run.damageCooldown = DAMAGE_COOLDOWN
  return true
}

export const newTitleStats = (fullRun: boolean) =>
  ({
    ...{
      version: 1,
      fullRun,
      brakeHeld: false,
      lawBroken: false,
      realSeconds: 0,
      funSeconds: 0,
      loadedKm: 0,
      snowKm: 0,
    },
    ...Object.fromEntries(TITLE_COUNTERS.map(counter => [counter, 0])),
  }) as FreightTitleStats

export function titleStats(run: FreightRun): FreightTitleStats {
  run.titleStats ??= newTitleStats(false)
  return run.titleStats
}
