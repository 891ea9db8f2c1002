// Made-up results, for tests and for looking at every card.
import type { BusRunReceipt } from '../../bus/record'
import type { DeliveryLastRun } from '../../delivery/record'
import type { FreightRunReceipt } from '../../freight/record'
import type { TripReceipt } from '../../trip/record'
import type { BusFigures, DeliveryFigures, FreightFigures, RoutePresentation } from './career-stats'
import type { SharedDay } from './day'
import type { FamilyLife } from './family'
import type { Savings } from './savings'

/**
 * Takes the type in the first call and the changes in the second. The merge is shallow: `aBusRun({
 * money: {} })` loses `netMinor`, and nested objects that are not replaced are shared between
 * results, so a test must not change them in place. The cast lets `usual` leave out members of the
 * type, and `own` may hold values of a wrong type under a known key.
 */
const made =
  <Whole>(usual: object) =>
  (own: Partial<Record<keyof Whole, unknown>> = {}) =>
    ({ ...usual, ...own }) as Whole

/**
 * The amounts add up: 512 - 51.2 + 28 + 40 - 42.4 = 486.4. A test that changes one of them must
 * change `net` itself, as nothing is recalculated.
 */
export const aDay = made<SharedDay>({
  ...{ day: 12, kind: 'day', daily: null, net: 486.4, trips: 9, avg: 4.83, km: 62.35, turfAll: 0, beat: false },
  ...{ gross: 512, comm: 51.2, tips: 28, bonus: 40, energy: 42.4, fines: 0, repair: 0, hotelCity: '' },
  ...{ serviceFees: 0, store: 0, tow: 0, toll: 0, hotel: 0, mortgageRemainingTerms: 0, treat: '今晚给朵朵加个鸡翅。' },
  title: { name: '起步之王', desc: '红灯起步较量，一次次赢' },
  fam: { done: false },
})

export const LINE: RoutePresentation = {
  ...{ id: '101', name: '101 社区线', passes: true, passengers: '上班族和街坊', heading: '熟悉的街坊，熟悉的站台' },
  ...{ lead: '把街坊的一天一站站接起来。', note: '明天这个点，还在老地方等你。' },
}

export const aBusRun = made<BusRunReceipt>({
  ...{ complete: true, kindName: '高峰班', money: { netMinor: 6832 }, metrics: { deliveredOnTime: 47 } },
  ...{ Q: 93.25, starAfter: 2 },
})

export const aHaul = made<FreightRunReceipt>({
  ...{ complete: true, origin: 'linchuan', destination: 'haizhou', cargo: '精密仪器', routeName: '沿海高速' },
  ...{ km: 38.24, health: 99.2, seconds: 754.6, money: { netMinor: 12480, kingMinor: 8000 } },
})

/**
 * The first city is the start, so three cities give two completed legs, and a single city gives
 * none.
 */
export const kingOver = (...cities: string[]) => ({ trial: false, cities, completed: cities.slice(1).map(() => true) })

export const aTrip = made<TripReceipt>({
  ...{ origin: 'linchuan', end: 'yunling', cities: ['linchuan', 'jiangcheng', 'yunling'], newCities: ['yunling'] },
  ...{ spentMinor: 2864, km: 71.8, maxKmh: 126, seconds: 1510, options: { weather: 'clear', traffic: 'normal' } },
})

export const aRiderShift = made<DeliveryLastRun>({
  ...{ delivered: 7, onTime: 7, netMinor: 1683, playSeconds: 880, stars: 4.9, rank: '白银', weather: 'rain' },
})

export const BUS: BusFigures = {
  ...{ app: 'bus', busRuns: 23, busComplete: 21, busRoute: LINE, busKm: 148.2, busStars: 2, busMembers: 26 },
  busHighlight: '',
}
export const FREIGHT: FreightFigures = {
  ...{ app: 'freight', freightRuns: 18, freightDelivered: 17, freightKm: 642.5, freightPoints: 240 },
  ...{ freightCity: '海州', freightVehicles: 2 },
}
/**
 * Income less cost is 2278.5, the net figure on the family card.
 */
export const DELIVERY: DeliveryFigures = {
  ...{ app: 'delivery', deliveryRuns: 14, deliveryDelivered: 96, deliveryIncome: 2410.5, deliveryCost: 132 },
  ...{ deliveryShops: 20, deliveryCommunities: 11 },
}

/**
 * A taxi career by default. Passing BUS, FREIGHT or DELIVERY to the functions below replaces `app`
 * and brings that career's figures along.
 */
const DRIVER = { app: 'taxi', mortgageRemainingTerms: 0, cash: 2846.5, score: 4.87, trips: 104, days: 12 }
export const someSavings = (own: object = {}) =>
  made<Savings>({ ...DRIVER, good: 96, km: 712.4, titles: 6, hh: '小两口' })(own)
/**
 * `own` is a loose object because the keys of a union are just those its members share, which
 * would shut out the figures of a single career. As the picture is staged, the snow leaves heading
 * and title alone and still picks the closing moment.
 */
export const aFamilyLife = (own: object = {}) =>
  made<FamilyLife>({
    ...DRIVER,
    kind: 'snow',
    staged: true,
    lv: '银牌Ⅱ',
    lvName: '银牌车主 Ⅱ',
    home: '',
    milestone: null,
  })(own)
