// The only way out of a run. Everything is booked in one pass on a candidate, and the receipt is never worked out again.
import { payBuffs } from '../career/earnings'
import type { BusShift, Career, Save } from '../career/record'
import { isCount } from '../core/checks'
import { clone } from '../core/plain-data'
import { receiptCounts } from '../energy/receipts'
import { finishShift } from '../energy/records'
import { settleMortgage } from '../family/home/mortgage'
import { settle as settleFamily } from '../family/settle'
import { bestStar, nextStarGoodRuns, stateStar } from './career'
import { BUS_CONFIG, type BusConfig, goodRuns, isShift, star } from './config'
import { finalizeFun } from './fun/fun'
import type { BusFunState, BusFunSummary } from './fun/record'
import { checked } from './inspect/save'
import { addTo, addYuan, ledgerFor } from './money'
import { closeSlot, convert, renew } from './pass-sales'
import { briefReview, starBenefit } from './receipt'
import {
  type BusCareer,
  type BusRouteRecord,
  type BusRun,
  type BusRunReceipt,
  MONEY,
  PASSENGER_SUMS,
  RECORD_KEYS,
  type RunMoney,
} from './record'
import { BusRefusal, invalid } from './refusal'
import { routeConfig, routes } from './routes'
import { summary } from './service/experience'
import { endService, type RunMetrics, type RunQuality, serviceMetrics, serviceQuality } from './service/score'
import { adTotalsOf, energyOf, moneyOf, slotOf } from './takings'
import { syncTitles } from './titles'

/** A frozen run, what it came to, and where it is booked. `config` is today's: stars and caps belong to the career. */
interface Outcome {
  bus: BusCareer
  /**
   * The live record inside `bus` and not a copy: the steps below write the star, the cycle and the
   * souvenirs straight into it.
   */
  line: BusRouteRecord
  config: BusConfig
  run: BusRun
  quality: RunQuality
  metrics: RunMetrics
  money: RunMoney
}

/**
 * Works out and checks the result before `close` books anything, so a run with impossible figures
 * is refused with the wallet untouched.
 */
function outcomeOf(bus: BusCareer, shift: BusShift): Outcome {
  const run = shift.bus
  const quality = serviceQuality(run)
  const metrics = serviceMetrics(run)
  if (!isCount(quality.Q) || quality.Q > 100) throw invalid('服务评分或覆盖统计无效')
  if (metrics.onboardCount) throw invalid('收车时还有未处理乘客')
  // An early end hands over 0 in place of its score, and so gets no bonus however well it was
  // driven.
  const money = moneyOf(shift, slotOf(bus, run), metrics, run.complete ? quality.Q : 0)
  // The net alone may be a loss, so its sign is dropped before the test: -350 is judged as 350.
  if (!MONEY.every(sum => isCount(sum === 'netMinor' ? Math.abs(money[sum]) : money[sum]))) {
    throw invalid('公交结算金额无效')
  }
  return { bus, line: bus.routes[run.routeId], config: routeConfig(run.routeId)!, run, quality, metrics, money }
}

/**
 * Whether the large bus was locked is read before the star is written; read afterwards, the
 * unlocking could never be told.
 */
function moveStars({ bus, line, config, quality }: Outcome) {
  const { goodRunScore } = config
  const { id, unlockStar } = BUS_CONFIG.vehicles.bus_large
  const wasLocked = bestStar(bus) < unlockStar && !bus.ownedVehicles.includes(id)
  const starBefore = stateStar(line)
  // A high score is not enough, the run must also be eligible for stars.
  const goodRun = quality.starEligible && quality.Q >= goodRunScore
  line.goodRuns = goodRuns(line) + Number(goodRun)
  // A star is never taken back: a line that holds 3 keeps it even if its good runs amount to 2.
  line.star = Math.max(starBefore, star(line.goodRuns))
  return {
    starBefore,
    starAfter: line.star,
    goodRun,
    goodRunsAfter: line.goodRuns,
    nextStarGoodRuns: nextStarGoodRuns(line.star),
    goodRunScore,
    largeBusUnlocked: wasLocked && line.star >= unlockStar,
  }
}

function moveCycle({ bus, line, config, run, quality, metrics }: Outcome) {
  const { cycle } = line
  // New reservations have to join the cycle before it is closed, or those of its last run would
  // miss the renewal. An early end brings none.
  const newReservations = run.complete ? convert(cycle, metrics, quality.Q, run.cfgSnapshot.conversionRate) : 0
  // The slot is used up by an early end too.
  closeSlot(cycle, slotOf(bus, run), metrics, quality.renewalQuality)
  const cycleClosed = cycle.stats.closedRuns === cycle.length
  const renewed = cycleClosed ? renew(cycle, line.star, config) : null
  if (renewed) line.cycle = renewed.next
  // Taken from the cycle this run belonged to, even if the line has just moved on to the next one.
  // The receipt thus shows the members who rode, and `renewal` what became of them.
  const { activeMembers, pendingNew, id: cycleId } = cycle
  const renewal = renewed?.renewal ?? null
  return { activeMembers, pendingNew, newReservations, cycleId, slotIndex: run.slotIndex, cycleClosed, renewal }
}

/**
 * A loss goes the same way with a negative sum, and lowers all three.
 */
function earn(career: Career, minor: number): void {
  addYuan(ledgerFor(career), 'net', minor)
  addYuan(career, 'cash', minor)
  addYuan(career, 'net', minor)
}

function book(career: Career, { bus, line, run, metrics, money }: Outcome): void {
  const ledger = ledgerFor(career)
  const { totals } = bus
  earn(career, money.netMinor)
  ledger.shifts++
  // The same sums go to the career's ledger and to the totals of the bus, so the two stay in step.
  for (const sums of [ledger.bus, totals]) {
    addTo(sums, 'runs', 1)
    addTo(sums, 'completeRuns', Number(run.complete))
    for (const sum of MONEY) addTo(sums, sum, money[sum])
  }
  // Entries for the ledger alone. The net has these costs taken off already, so cash is not
  // touched again.
  addYuan(ledger, 'store', money.storeMinor ?? 0)
  addYuan(ledger, 'tow', money.towMinor ?? 0)
  for (const sum of PASSENGER_SUMS) addTo(totals, sum, metrics[sum])
  totals.actualMeters += run.actualMeters
  if (bus.routeLedgerVersion) addTo(line, 'settledRuns', 1)
}

/**
 * A shift without an energy record gives an empty object, and spreading it leaves no `energy` key
 * on the receipt.
 */
function energyRecord(shift: BusShift): Pick<BusRunReceipt, 'energy'> {
  const energy = energyOf(shift)
  if (!energy) return {}
  const { paidMinor, rescueMinor, startLevel, level, offAt } = energy
  // Levels are shares of a tank and are told in whole percent: 0.9 becomes 90.
  const [from, to] = [Math.round(startLevel * 100), Math.round(level * 100)]
  return { energy: { kind: 'fuel', ...receiptCounts(energy), paidMinor, rescueMinor, from, to, off: !!offAt } }
}

function keepSouvenirs({ line, run }: Outcome): BusRunReceipt['experience'] {
  const experience = summary(run)
  if (experience && run.complete) {
    // The set drops cards the line already has and keeps the order in which they first came.
    line.souvenirs = [...new Set([...(line.souvenirs ?? []), ...experience.cards.map(({ id }) => id)])]
  }
  return experience
}

/**
 * Uses are counted after an early end as well, but the bests are left for complete runs.
 */
function keepRecords({ line, run }: Outcome, fun: BusFunState): BusFunSummary {
  const highlights = finalizeFun(fun, run, run.complete)
  line.funRecords ??= { version: 1, kingUses: 0, best: {} }
  addTo(line.funRecords, 'kingUses', highlights.kingUses)
  if (!run.complete) return highlights
  // Bests are kept apart by route version, scenario and vehicle, so a run in the large bus is not
  // measured against one in the short bus.
  const occasion = `${run.routeVersion}:${highlights.scenario}:${run.vehicleId}`
  line.funRecords.best[occasion] ??= { excellentStops: 0, bestCombo: 0, delivered: 0 }
  const best = line.funRecords.best[occasion]
  for (const key of RECORD_KEYS) {
    // The old best is read before it is replaced. After 4, a 6 is new; a second 6 is not, since it
    // has to be beaten.
    const [previous, current] = [best[key], highlights[key]]
    highlights.records.push({ key, previous, current, isNew: current > previous })
    best[key] = Math.max(previous, current)
  }
  return highlights
}

/** What a receipt says of the run itself. */
function report({ run, quality, metrics, money }: Outcome) {
  const { routeId, runId, runSeq, complete, kind, vehicleId, cfgSnapshot: rules } = run
  const { Q, stopScore, smoothScore, timeScore } = quality
  // `recovery` is left out of the events that the receipt lists, but stays in `metrics`.
  const { recovery: _, ...smoothEvents } = metrics.events
  return {
    routeId,
    passes: routes[routeId].passes,
    schemaVersion: 1,
    type: 'run',
    acknowledged: false,
    runId,
    runSeq,
    complete,
    kind,
    kindName: rules.kindConfig.name,
    vehicleId,
    vehicleName: rules.vehicle.name,
    routeName: run.routeSnapshot.name,
    Q,
    scoreParts: { stopScore, smoothScore, timeScore },
    coverage: metrics.coverage,
    completedLegs: metrics.coveredLegs,
    totalLegs: metrics.totalLegs,
    smoothEvents,
    money,
    stations: run.stations,
    metrics,
  } as const
}

/**
 * Books the run in a fixed order: stars, passes, family, wallet, then blessings and the
 * instalment. The entries of the receipt are evaluated from top to bottom, so moving one that
 * calls a function can change what is paid.
 */
function close(career: Career, shift: BusShift, outcome: Outcome): BusRunReceipt {
  const { run, metrics, money } = outcome
  const facts = report(outcome)
  // The stars come first: a cycle that is renewed now has the cap of the new one.
  const stars = moveStars(outcome)
  const passes = moveCycle(outcome)
  const { complete, kind, routeName, runSeq, Q } = facts
  const { newReservations } = passes
  const told = { delivered: metrics.deliveredOnTime, newReservations, passMinor: money.passMinor, quality: Q }
  // The family counts in yuan, so 2500 is handed over as 250. A day passes for them only after a
  // complete run.
  const family = settleFamily(career.fam, money.netMinor / 10, {
    advanceDay: complete,
    app: 'bus',
    bus: { complete, kind, routeName, runSeq, ...told },
  })
  // Has to come before the receipt is put together, because `settleMortgage` there draws on the
  // cash booked here.
  book(career, outcome)
  // The copy cuts the receipt off from the run's stations and the live records, so later changes
  // do not reach it.
  return clone({
    ...facts,
    ...stars,
    starBenefit:
      stars.starAfter > stars.starBefore ? starBenefit(run.routeId, stars.starAfter, passes.cycleClosed) : '',
    ...passes,
    family,
    review: briefReview(run, metrics, newReservations),
    ...payBuffs(career, shift, adTotalsOf(shift, money)),
    ...energyRecord(shift),
    experience: keepSouvenirs(outcome),
    ...(run.fun && { fun: keepRecords(outcome, run.fun) }),
    // Last of all money: the instalment may be paid from what this run brought.
    mortgage: settleMortgage(career),
    newTitles: [],
  })
}

/**
 * On a candidate. A save that is settled already answers with its receipt again, and nothing is paid.
 * @param complete the terminal was served; else the run is ended early
 */
export function settle(save: Save, complete: boolean): BusRunReceipt & { duplicate?: true } {
  checked(save)
  const { career, shift } = save
  const { bus } = career
  // `complete` is not looked at here: the first settlement stands.
  if (!shift && bus?.lastReceipt) return { ...clone(bus.lastReceipt), duplicate: true }
  if (!isShift(shift) || !bus) throw new BusRefusal('bus-no-run', '没有正在运营的公交班次')
  // What older progress has earned is no news of this receipt.
  syncTitles(save)
  // The run is ended before `outcomeOf` reads its figures. Anything but a real `true` counts as an
  // early end.
  endService(shift.bus, complete === true)
  checked(save)
  finishShift(career, shift)

  const receipt = close(career, shift, outcomeOf(bus, shift))
  bus.settledThroughSeq = receipt.runSeq
  bus.lastReceipt = receipt
  // Cleared after the receipt is stored. From here on a second call finds no shift and answers
  // from `lastReceipt`.
  save.shift = null
  checked(save)
  // Titles earned earlier were taken up by the first sync, so what comes back now is due to this
  // run. `receipt` is the object stored in `lastReceipt`, and the titles are kept there too.
  receipt.newTitles = syncTitles(save)
  return clone(receipt)
}
