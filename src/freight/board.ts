// All that the dispatch board and the garage show of the career.
import { cities, cityName } from '../atlas/cities'
import type { Career, Save } from '../career/record'
import { minorOf, PRICE_K } from '../core/money'
import { levelOf, shouldEnable } from '../energy/records'
import { fullRange, key, profile } from '../energy/vehicles'
import { isShift, recordOf } from './career'
import { cargo, shippers } from './cargo'
import { standing } from './garage'
import { inspect } from './inspect/save'
import { citiesOf, legOf, phoneProgress } from './king/legs'
import { kingTexts } from './king/texts'
import { hasEntryToll, offerName, offers, routesForOffer } from './offers'
import { deadline, forecastOf } from './quotes'
import type { FreightOffer, KingRoute } from './record'
import { freightSwitches } from './road-choice'
import { rules } from './terms'
import { growthModel } from './titles'
import { type FreightVehicle, vehicleSpec, vehicles } from './trucks'

/** of a tank that should be left at the end */
const FUEL_MARGIN = 0.1

/**
 * A share as a whole percentage: 0.126 becomes 13.
 */
export const percent = (rate: number): number => Math.round(rate * 100)
const commissionOn = (quoteMinor: number): number => Math.round(quoteMinor * rules.commissionRate)

/**
 * Null where fuel plays no part in freight. Need and level are both shares of a full tank: 150 km
 * on a range of 500 needs 0.3, and with the margin the warning appears below 0.4. A level of 0.35
 * therefore warns although it would cover the distance.
 */
function fuelLine(career: Career, truck: FreightVehicle, km: number): { text: string; warn: string } | null {
  const vehicle = key('freight', truck.id)
  if (!shouldEnable(career, { service: 'freight' })) return null
  const [need, level] = [km / fullRange(profile(vehicle)!), levelOf(career, vehicle)]
  return {
    text: `预计油耗约 ${percent(need)}% · 当前油量 ${percent(level)}%`,
    warn: level < need + FUEL_MARGIN ? '油量可能不够，途中可在服务区或省道加油站加油' : '',
  }
}

/**
 * Spread last in `waybill`, so that the label and the chain of cities replace the plain ones.
 */
const kingLines = (route: KingRoute) => ({
  ...kingTexts(route),
  label: '王者订单',
  cityChain: citiesOf(route.legs).map(cityName),
})

export type Waybill = ReturnType<typeof waybill>
export type WaybillRoute = Waybill['routes'][number]

/**
 * Turns an offer into what the board shows, for the truck now selected; another truck changes
 * routes, energy and deadlines.
 */
function waybill(career: Career, offer: FreightOffer) {
  const { selected, boardRound } = recordOf(career)
  const truck = vehicles[selected]
  // A king offer may bring its own forecast; the others share that of the board round.
  const weather = offer.kingForecast ?? forecastOf(boardRound)
  // A route with its own quote uses it for price and commission alike, else both come from the
  // offer. Energy is rounded before the factor ten, so it ends in a zero: 123.4 gives 1230.
  const routes = routesForOffer(offer, selected).map(route => {
    const { quoteMinor, priceBreakdown } = offer.routeQuotes?.[route.id] ?? offer
    return {
      ...route,
      energyMinor: Math.round(route.km * truck.energy * PRICE_K) * 10,
      quoteMinor,
      commissionMinor: commissionOn(quoteMinor),
      priceBreakdown,
      deadline: deadline(offer, route, truck, weather, hasEntryToll(career, offer)),
    }
  })
  const onTime = offer.cargo === 'urgent' ? ` · 准时奖 ${percent(rules.onTimeRate)}%` : ''
  // The order of the spreads counts: later fields win. The empty king fields give ordinary offers
  // the same shape, and spreading a missing `kingRoute` adds nothing. At least one route is
  // needed, since the first is the chosen one. Fuel is reckoned for the longest, so its warning
  // covers the shorter ones too.
  return {
    ...offer,
    originName: cityName(offer.origin),
    destinationName: cityName(offer.destination),
    destinationDistrict: cities[offer.destination].district,
    routes,
    /** the road that is chosen */
    routeId: routes[0].id as string,
    energy: fuelLine(career, truck, Math.max(...routes.map(({ km }) => km))),
    cargoName: offerName(offer),
    shipperName: shippers[offer.cargo].name,
    commissionPercent: percent(rules.commissionRate),
    rewards: `守法奖 ${percent(rules.lawRate)}% · 货主小费最高 ${percent(rules.tipRate)}%${onTime}`,
    ...{
      label: cargo[offer.cargo].label,
      note: cargo[offer.cargo].note,
      cityChain: [] as string[],
      kingTitle: '',
      kingNote: '',
    },
    ...(offer.kingRoute && kingLines(offer.kingRoute)),
  }
}

function fleet(career: Career) {
  const { points, selected } = recordOf(career)
  return Object.values(vehicles).map(truck => {
    const { id, name, capacity, priceMinor, note = '', unlockPoints = 0 } = truck
    const { owned, locked, canBuy } = standing(career, truck)
    return {
      ...{ id, name, capacity, priceMinor, note, unlockPoints, owned, locked, canBuy },
      selected: id === selected,
      topKph: vehicleSpec(truck).topKph,
      unlockHint: locked ? `货运口碑 ${points} / ${unlockPoints}，攒够解锁购买` : '',
    }
  })
}

export type SoundBoard = ReturnType<typeof soundBoard>

/**
 * Expects a save that passed `inspect`. `run` is null both without a shift and during one of
 * another service; `activeOther` tells these apart.
 */
function soundBoard({ career, shift }: Save) {
  const record = recordOf(career)
  const run = isShift(shift) ? shift.freight : null
  // On a king run the city is where the current leg starts; otherwise it is the recorded one.
  const city = cities[run?.offer.king ? legOf(run).origin : record.city]
  const { intactHealth: intact, reducedTipHealth: reduced, tipRate, reducedTipRate } = rules
  return {
    ok: true as const,
    cityName: city.name,
    district: city.district,
    cashMinor: minorOf(career.cash),
    delivered: record.totals.delivered,
    points: record.points,
    growth: growthModel(record),
    tipGuide: `完整度 ≥${intact}% 小费 ${percent(tipRate)}%，${reduced}% 至不足 ${intact}% 小费 ${percent(reducedTipRate)}%，不足 ${reduced}% 无小费；货物受损不另扣运费。`,
    activeOther: !!shift && !run,
    activeRun: run && { cargo: offerName(run.offer), phase: run.phase, health: run.health, king: phoneProgress(run) },
    selected: record.selected,
    forecast: run?.forecast ?? forecastOf(record.boardRound),
    vehicles: fleet(career),
    offers: offers(career).map(offer => waybill(career, offer)),
    lastReceipt: !!record.lastReceipt,
    /** there is a choice only where there is the map */
    roads: freightSwitches.mapFreight ? { legacy: record.legacyRoads === true } : null,
  }
}

/**
 * Has the list and city fields of the full board, but empty or general, so they can be read before
 * `ok` is checked. The literal `false` lets TypeScript tell the two models apart.
 */
export const closedBoard = (error: string) => ({
  ok: false as const,
  error,
  offers: [],
  vehicles: [],
  cityName: '城际货运',
  district: '',
})

export type FreightBoardModel = SoundBoard | ReturnType<typeof closedBoard>

/**
 * The inspection comes first because `soundBoard` reads the records without checks of its own; a
 * save that fails gives a closed board with the reason, or an empty text if there is none.
 */
export function boardModel(save: Save): FreightBoardModel {
  const { ok, reason = '' } = inspect(save)
  return ok ? soundBoard(save) : closedBoard(reason)
}
