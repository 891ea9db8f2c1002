// What king runs keep in the save.
import { isCityId } from '../../atlas/cities'
import { countUpTo, isBetween, isFlag, isList, isListOf, isPositive, oneOf } from '../../career/inspecting'
import { isCount, isNumber } from '../../core/checks'
import { citiesOf } from '../king/legs'
import type { FreightCareer, FreightRun, FreightRunReceipt, KingLeg, KingRoute } from '../record'
import { routesFor } from '../road-choice'
import { hasOnly, isSetOf, isShort } from './checks'

/**
 * A missing multiplier is sound, both on the offer and on the receipt.
 */
const MULTIPLIERS = [undefined, 1, 2]

/**
 * A save without king state passes. A claim can't lie ahead of the deliveries: with 4 delivered,
 * claimedEpoch may be null or up to 4, but not 5.
 */
export const isKingState = ({ kingDispatch: state, totals }: FreightCareer): boolean =>
  state === undefined ||
  (hasOnly(state, ['version', 'trialUsed', 'claimedEpoch']) &&
    state.version === 1 &&
    isFlag(state.trialUsed) &&
    (state.claimedEpoch === null || countUpTo(state.claimedEpoch, totals.delivered)))

/**
 * The epoch is the number of deliveries at the time of the claim, so the offer, the record's claim
 * and totals.delivered must all agree while the run is open: epoch 4 fits only a driver with 4
 * deliveries. trialUsed must be set for paid king runs as well as for the trial itself.
 */
const isClaimed = ({ offer: { king, cargo }, rules }: FreightRun, { kingDispatch, totals }: FreightCareer): boolean =>
  king?.version === 1 &&
  isFlag(king.trial) &&
  king.epoch === totals.delivered &&
  isBetween(king.completionRate, 0, 0.2) &&
  oneOf(king.growthMultiplier, MULTIPLIERS) &&
  cargo === 'boxes' &&
  rules.version !== 1 &&
  kingDispatch?.claimedEpoch === king.epoch &&
  kingDispatch.trialUsed

/**
 * The phase decides which leg may be current: the first before departure, whichever is stored
 * while in transit, the last afterwards. With three legs and legIndex 1 in transit, completed must
 * be [true, false, false]; once the run is completed, legIndex is 2 and all three are true. A run
 * without kingProgress throws here, so the call belongs inside a guard such as rule.
 */
function isProgress({ kingProgress, phase }: FreightRun, legs: number): boolean {
  const { version, legIndex, completed } = kingProgress!
  const expected = phase === 'transit' ? legIndex : phase === 'pickup' || phase === 'loading' ? 0 : legs - 1
  return (
    version === 1 &&
    countUpTo(legIndex, legs - 1) &&
    legIndex === expected &&
    isList(completed, legs) &&
    completed.every((done, i) => done === (i < legIndex || phase === 'completed'))
  )
}

/** From the offer's origin to its destination, through no city twice. */
const isChain = ({ offer }: FreightRun, { legs, km, tollMinor }: KingRoute): boolean =>
  isSetOf(citiesOf(legs), isCityId) &&
  legs.every((leg, i) => leg.origin === (i ? legs[i - 1].destination : offer.origin) && isCount(leg.tollMinor)) &&
  legs.at(-1)!.destination === offer.destination &&
  offer.km === km &&
  tollMinor === legs.reduce((sum, leg) => sum + leg.tollMinor, 0)

const kmOf = (legs: readonly KingLeg[]): number => legs.reduce((sum, leg) => sum + leg.km, 0)

/**
 * The routes between both cities are worked out anew and one must match by id and corridor, so a
 * change in what routesFor returns can invalidate stored king runs.
 */
const isGeneratedLeg = (leg: KingLeg): boolean =>
  routesFor(leg.origin, leg.destination, false).some(
    ({ id, corridorId }) => id === leg.id && corridorId === leg.corridorId,
  ) &&
  isBetween(leg.km, 12, 30) &&
  isNumber(leg.seed) &&
  isBetween(leg.dueSeconds, 1) &&
  typeof leg.highwayName === 'string' &&
  (leg.id !== 'highway' || leg.highwayName !== '')

/**
 * The sum must equal km exactly, without the tolerance that isOnMap grants. The total has its own
 * floor: three legs of 12 km each pass singly, but their 36 km fall short of 40.
 */
const isGenerated = ({ version, legs, km }: KingRoute): boolean =>
  version === 1 && isList(legs, 3) && legs.every(isGeneratedLeg) && kmOf(legs) === km && isBetween(km, 40, 70)

function isOnMap({ version, legs, km, hub, roads, via }: KingRoute): boolean {
  // Version 3 has three to six legs and no hub. Version 2 has a single leg with a hub and three
  // without.
  const hasLegs = version === 3 ? !hub && isBetween(legs.length, 3, 6) : version === 2 && legs.length === (hub ? 1 : 3)
  // The hub line compares hub with the outcome of via.length > 0, so hub must be a real boolean:
  // true with names in via, false with none. Leg lengths may differ from km by 0.05 in all.
  return (
    hasLegs &&
    [roads, via].every(names => isListOf(names, name => isShort(name))) &&
    roads!.length > 0 &&
    hub === via!.length > 0 &&
    legs.every(
      leg => oneOf(leg.id, ['highway', 'provincial']) && isPositive(leg.km) && leg.km <= 160 && isShort(leg.name, 80),
    ) &&
    Math.abs(kmOf(legs) - km) <= 0.05 &&
    isBetween(km, 40, version === 3 ? 260 : 160)
  )
}

export function isKingRun(run: FreightRun, record: FreightCareer): boolean {
  const { offer, route, map } = run
  if (run.routeId !== 'king' || route.id !== 'king' || offer.boardVersion !== (map ? 6 : 5)) return false
  const isSound = map ? isOnMap(route) : isGenerated(route)
  // The shape is tested first, because isProgress and isChain rely on a list of legs that isn't
  // empty.
  return isSound && isClaimed(run, record) && isProgress(run, route.legs.length) && isChain(run, route)
}

export function isKingReceipt({ king, origin, destination, complete, money }: FreightRunReceipt): boolean {
  if (king === undefined) return true
  const { cities, completed } = king
  // Finished legs must form an unbroken start of the list, and an unfinished one is allowed only
  // on an incomplete receipt: [true, true, false] can pass, [true, false, true] can't. The cities
  // are one more than the legs, as they include both ends.
  return (
    hasOnly(king, ['trial', 'cities', 'completed', 'growthMultiplier']) &&
    isFlag(king.trial) &&
    isListOf(completed, isFlag) &&
    oneOf(completed.length, [1, 3, 4, 5, 6]) &&
    completed.every((done, i) => (done ? !i || completed[i - 1] : !complete)) &&
    isSetOf(cities, isCityId) &&
    cities.length === completed.length + 1 &&
    cities[0] === origin &&
    cities.at(-1) === destination &&
    oneOf(king.growthMultiplier, MULTIPLIERS) &&
    isCount(money.kingMinor)
  )
}
