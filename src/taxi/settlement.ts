// The end of a taxi shift: what it earned and counted goes into the career, all at once. It works on a copy of the save;
// whoever calls it decides when that copy is the game.

import { cityName, HOME_CITY } from '../atlas/cities'
import { BOOKED, fixLedger } from '../career/ledger'
import type { Career, Challenge, Save, ShiftTask, TaxiShift, Today } from '../career/record'
import { BK, netOf } from '../career/today'
import { isNumber } from '../core/checks'
import { r1 } from '../core/math'
import { COMM } from '../core/money'
import { finishShift } from '../energy/records'
import { type EnergySummary, energySummary } from '../energy/summary'
import { type MortgagePayment, settleMortgage } from '../family/home/mortgage'
import { goalChange } from '../family/home/retired-goal'
import { type FamilySettlement, settle as settleFamily } from '../family/settle'
import { type BuffSettlement, settle as settleBuffs, taxiTotals } from '../social/ad-buffs'
import { TAXI_CITIES, TAXI_HOTEL, type TaxiCity } from './cities'
import { lvGifts } from './driver/tier-perks'
import { growOf, type Level, level } from './driver/tiers'
import { type ShiftFigures, type ShiftTitle, titleOf } from './driver/titles'
import { ROSTER } from './regulars/roster'

const COPIED = ['trips', 'km', 'gross', 'comm', 'tips', 'energy', 'fines', 'repair', 'cancels', 'bonus'] as const
const OPTIONAL = ['serviceFees', 'store', 'tow', 'toll', 'hotel', 'kings', 'raceWin', 'turf'] as const

type Figures = Record<(typeof COPIED)[number] | (typeof OPTIONAL)[number], number>

/** The receipt of a shift: written once, with the save that it belongs to, and never worked out again. */
export interface TaxiDaySummary extends Figures {
  day: number
  kind: TaxiShift['kind']
  /** yuan that the shift brought home */
  net: number
  /** yuan of the bonus that the top mode paid */
  kingPay: number
  /** stars, 0 without a rating */
  avg: number
  adBuff: BuffSettlement | null
  /** where the driver spends the night, or '' */
  hotelCity: string
  tasks: ShiftTask[]
  energyInfo: EnergySummary | null
  /** the friend's result that this shift could beat */
  challenge: Challenge | null
  beat: boolean
  fam: FamilySettlement
  /** the family has reached its goal of the week, in this shift or before */
  famFull: boolean
  daily: { key: number; name: string } | null
  lv: { from: Level; to: Level; add: number }
  /** the platform's share */
  commR: number
  /** rides of regular passengers: the episode reached, of how many */
  regs: { name: string; ep: number; n: number; revisit: boolean }[]
  /** only of today's challenge: a new best, the best, and how often it was driven */
  dailyNew?: boolean
  dailyBest?: number
  dailyN?: number
  /** streets that the driver rules, of all shifts */
  turfAll: number
  title: ShiftTitle
  newTitle: boolean
  /** no part of the net, and on no receipt */
  mortgage: MortgagePayment | null
  /** the home had a weekly goal once */
  homeGoalChange: null
  /** names the result on the leaderboard */
  rankKey?: string
}

/** An average rating from which a ride was a good one. */
const GOOD_RATING = 4.5

const plus = (sum: unknown, value = 0): number => r1((isNumber(sum) ? sum : 0) + value)

/** A taxi on the map of seven cities stays where its shift ends. */
function park({ taxiMap, daily }: TaxiShift, career: Career): TaxiCity | null {
  const city = TAXI_CITIES.find(id => id === taxiMap?.city)
  if (daily || !city) return null
  if (city === HOME_CITY) delete career.taxiCity
  else career.taxiCity = city
  return city
}

/** Set, not added: whatever happened before, it is one night. */
function payHotel(today: Today, city: TaxiCity | null): void {
  const price = city && TAXI_HOTEL[city]
  if (price) today.hotel = price
  else delete today.hotel
}

function book(career: Career, today: Today, net: number): void {
  const led = fixLedger(career)
  led.shifts++
  led.net = plus(led.net, net)
  for (const field of BOOKED) led[field] = plus(led[field], today[field])
  if (today.adBuff) led.adBuff = plus(led.adBuff, today.adBuff)
  for (const source of BK) led.bk[source] = plus(led.bk[source], today.bk?.[source])
}

/** The rides of passengers whom the driver knows, with what he knows of them. */
const regularRides = ({ regLog = [] }: Today) =>
  regLog.flatMap(({ id, ep, revisit = false }) => {
    const regular = ROSTER.find(known => known.id === id)
    return regular ? [{ id, name: regular.name, ep, n: regular.episodes, revisit }] : []
  })

/** The driver's level rises by what the shift's orders were worth. */
function rise(career: Career, add: number): TaxiDaySummary['lv'] {
  const before = growOf(career)
  career.grow = before + add
  const [from, to] = [level(before), level(career.grow)]
  if (to.t > from.t) career.lvNew = to.t
  lvGifts(career)
  return { from, to, add }
}

/** Only the challenge of the day on which it was driven counts. */
function enterDaily(career: Career, { daily, today }: TaxiShift, net: number): Partial<TaxiDaySummary> {
  if (!daily?.today) return {}
  if (career.daily?.key !== daily.key) career.daily = { key: daily.key, best: net, n: 0 }
  const record = career.daily
  const dailyNew = today.trips > 0 && (!record.n || net > record.best)
  record.n = (record.n || 0) + 1
  record.best = Math.max(record.best, net)
  return { dailyNew, dailyBest: record.best, dailyN: record.n }
}

function earnTitle(career: Career, today: Today, shift: ShiftFigures): Pick<TaxiDaySummary, 'title' | 'newTitle'> {
  const title = titleOf(today, shift, career.titles)
  const before = career.titles[title.id] || 0
  career.titles[title.id] = before + 1
  return { title, newTitle: !before }
}

const REMEMBERED = [
  'net',
  'trips',
  'avg',
  'km',
  'gross',
  'comm',
  'tips',
  'bonus',
  'energy',
  'fines',
  'serviceFees',
  'repair',
  'day',
  'kind',
  'title',
  'daily',
] as const satisfies (keyof TaxiDaySummary)[]

function keepBest(career: Career, summary: TaxiDaySummary): void {
  if (!summary.trips || (career.best && summary.net <= career.best.net)) return
  career.best = Object.fromEntries(REMEMBERED.map(field => [field, summary[field]])) as unknown as Career['best']
}

/** A friend's result counts for the shift that it was driven in, or for any. */
function challengeFor({ challenge }: Save, { daily }: TaxiShift): Challenge | null {
  if (!isNumber(challenge?.n)) return null
  return !challenge.dd || challenge.dd === daily?.key ? challenge : null
}

/** Books the last costs and earnings of the shift, so that its net can be taken. */
function closeBooks(career: Career, shift: TaxiShift) {
  const { today } = shift
  const city = park(shift, career)
  finishShift(career, shift)
  const buffs = settleBuffs(shift, taxiTotals(shift))
  const adBuff = buffs.lines.length ? buffs : null
  if (adBuff) today.adBuff = adBuff.total
  payHotel(today, city)
  return { net: r1(netOf(today)), adBuff, hotelCity: today.hotel ? city : null }
}

/** The family gets the money and has its say; the savings take the whole net, a loss too. */
function bringHome(career: Career, { kind, today }: TaxiShift, net: number, hotelCity: TaxiCity | null) {
  fixLedger(career)
  const finished = regularRides(today).filter(({ revisit, ep, n }) => !revisit && ep >= n)
  const stories = finished.map(({ id }) => id)
  const taxi = { kind, trips: today.trips, stories, cars: career.cars, hotelCity }
  const fam = settleFamily(career.fam, net, { taxi })
  career.cash = r1(career.cash + fam.toCash)
  career.net = r1(career.net + net)
  book(career, today, net)
  return fam
}

function countWork(career: Career, { km, stars }: Today): void {
  career.km = plus(career.km, km)
  career.stN = (career.stN ?? 0) + stars.length
  career.stGood = (career.stGood ?? 0) + stars.filter(rating => rating >= GOOD_RATING).length
}

/** Closes the save's taxi shift. To be called once, on a copy that is written or thrown away as a whole. */
export function settleTaxi(save: Save): TaxiDaySummary | undefined {
  const { career } = save
  const shift = save.shift as TaxiShift | null
  if (!shift) return undefined
  const { day, kind, daily, today } = shift
  const { stars, trips, tips } = today

  const { net, adBuff, hotelCity } = closeBooks(career, shift)
  const fam = bringHome(career, shift, net, hotelCity)
  countWork(career, today)
  const commR = today.commR ?? (daily ? COMM : level(growOf(career)).tier.comm)
  const lv = rise(career, today.grow ?? 0)
  career.trips += trips

  const challenge = challengeFor(save, shift)
  const beat = !!challenge && net > challenge.n
  if (beat) save.challenge = null

  const avg = stars.length ? stars.reduce((sum, rating) => sum + rating, 0) / stars.length : 0
  const figures = Object.fromEntries([...COPIED, ...OPTIONAL].map(field => [field, today[field] ?? 0])) as Figures
  const summary: TaxiDaySummary = {
    day,
    kind,
    net,
    ...figures,
    kingPay: today.bk?.king ?? 0,
    avg,
    adBuff,
    hotelCity: hotelCity ? cityName(hotelCity) : '',
    tasks: today.tasks,
    energyInfo: energySummary(shift),
    challenge,
    beat,
    fam,
    famFull: career.fam.full || fam.weekEnd?.ok === true,
    daily: daily ? { key: daily.key, name: daily.name } : null,
    lv,
    commR,
    regs: regularRides(today).map(({ id: _, ...ride }) => ride),
    ...enterDaily(career, shift, net),
    turfAll: Object.keys(career.roads).length,
    ...earnTitle(career, today, { trips, avg, tips, net }),
    homeGoalChange: goalChange(),
    mortgage: settleMortgage(career),
  }
  keepBest(career, summary)
  career.homeApp = 'taxi'
  save.shift = null
  return summary
}
