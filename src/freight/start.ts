// Accepting a waybill: everything that the run will read is frozen into a new shift.
import type { FreightShift, Save } from '../career/record'
import { newToday } from '../career/today'
import { clone } from '../core/plain-data'
import { shouldEnable } from '../energy/records'
import { ensureChat } from '../family/chat/chat'
import { startShift } from '../social/ad-buffs'
import { SHIFT_FIRST } from './garage'
import { checked, inspect } from './inspect/save'
import { access } from './install'
import { hasEntryToll, offers, routesForOffer } from './offers'
import { deadline, forecastOf } from './quotes'
import type { Forecast, FreightRun } from './record'
import { newTitleStats } from './run'
import { mapRules, rules } from './terms'
import { vehicles } from './trucks'

/** game minutes: the day begins, rain or snow begins, the day ends */
const DAY = { start: 420, weather: 440, end: 1440 }
/**
 * Spread into the shift only when shouldEnable agrees. Otherwise the keys are absent, not zero,
 * because spreading false adds nothing.
 */
const WITH_ENERGY = { energyVersion: 1, freightSAVersion: 1, energyStationVersion: 1, freightStationLayoutVersion: 1 }

/**
 * Clear weather gives null. Snow gives { a: 440, b: 1440, kind: 'snow' }; any other kind gives the
 * same window without a kind, so a plan that names none is not snow.
 */
const weatherPlan = ({ kind }: Forecast): FreightShift['rain'] =>
  kind === 'clear' ? null : { a: DAY.weather, b: DAY.end, ...(kind === 'snow' && { kind }) }

/** On a candidate. Throws what the player should know. */
export function start(save: Save, offerId: string, routeId: string, givenSeed?: number): FreightRun {
  const { career } = save
  const { unlocked, hint } = access(career)
  if (!unlocked) throw new Error(hint)
  const record = checked(save)
  // This check keeps the assignment to save.shift below from replacing a shift that is still under
  // way.
  if (save.shift) throw new Error(`${SHIFT_FIRST}，一次只能运一单`)
  // The offer is looked up again by its id, so a choice that the current list no longer holds is
  // refused instead of being started from old data.
  const found = offers(career).find(({ id }) => id === offerId)
  if (!found) throw new Error('货单已更新，请重新选择')
  const vehicle = clone(vehicles[record.selected])
  // The road must be open to this offer and to the selected truck; an id that fits only another
  // truck finds nothing.
  const route = routesForOffer(found, vehicle.id).find(({ id }) => id === routeId)
  if (!route) throw new Error('请选择本线路支持的运输道路')

  // The quotes of all roads are split off here. In the run's offer only the chosen road's quote is
  // laid over the waybill, and km and dueSeconds come last, so they win over both.
  const { routeQuotes, ...waybill } = clone(found)
  const forecast = found.kingForecast ?? forecastOf(record.boardRound)
  // Used twice: in the deadline and, when false, as freightNoEntryToll on the shift. Both must
  // come from the same answer.
  const entryToll = hasEntryToll(career, found)
  const dueSeconds = deadline(found, route, vehicle, forecast, entryToll)
  // With nextSeq at 7 the run becomes freight-7 and the record is left at 8.
  const seq = record.nextSeq++
  // From one city a king run always meets the same road.
  const seed = (givenSeed ?? (found.king ? route.seed : Math.floor(Math.random() * 0x7fffffff))) | 0
  // XOR with a constant other than zero always changes the seed, so the two streams of a run never
  // start from the same state.
  const driveSeed = seed ^ 0x45138bd
  const run: FreightRun = {
    schemaVersion: 1,
    id: `freight-${seq}`,
    seq,
    offer: { ...waybill, ...routeQuotes?.[routeId], km: route.km, dueSeconds },
    vehicle,
    routeId: route.id,
    route,
    rules: { ...rules, ...(route.map && mapRules) },
    phase: 'pickup',
    ...{ elapsedSeconds: 0, transitSeconds: 0, operationSeconds: 0, health: 100, km: 0, tollMinor: 0 },
    ...{ damageEvents: 0, damageCooldown: 0, swaySeconds: 0 },
    titleStats: newTitleStats(true),
    arrivalAnnounced: false,
    lawFlags: {},
    repairPerk: career.charm === 'ping' ? 'ping' : 'none',
    forecast,
    checkpoint: null,
    seed,
    stream: { seed: driveSeed, state: driveSeed },
    routeStream: { seed, state: seed },
    ...(route.map && { map: { ...route.map } }),
    ...(route.legs && { kingProgress: { version: 1, legIndex: 0, completed: route.legs.map(() => false) } }),
  }
  save.shift = {
    service: 'freight',
    kind: 'freight',
    bridgeVersion: 1,
    tunnelVersion: 4,
    day: career.days,
    start: DAY.start,
    clock: DAY.start,
    end: DAY.end,
    today: { ...newToday([]), bk: {} },
    rain: weatherPlan(forecast),
    freight: run,
    ...(shouldEnable(career, { service: 'freight' }) && WITH_ENERGY),
    ...(!entryToll && { freightNoEntryToll: 1 }),
  }
  career.homeApp = 'freight'
  // Needs save.shift, so it has to come after the assignment above.
  startShift(career, save.shift, 'freight')
  if (found.king) record.kingDispatch = { version: 1, trialUsed: true, claimedEpoch: found.king.epoch }
  ensureChat(career.fam, 'freight')

  // No run begins that the next loading would refuse.
  const { ok, reason } = inspect(save)
  // By now the number is taken and the shift and career are changed. Throwing undoes none of that,
  // so the caller has to drop the candidate.
  if (!ok) throw new Error(reason || '货单暂时无法开始')
  return run
}
