// The end of a run. Everything is booked in one pass on a candidate, and the receipt is never worked out again.
import { cityName } from '../atlas/cities'
import { corridor } from '../atlas/links'
import { earn, payBuffs } from '../career/earnings'
import { fixLedger } from '../career/ledger'
import type { Career, FreightShift, Save } from '../career/record'
import { isRecord } from '../core/checks'
import { plusMinor } from '../core/money'
import { clone } from '../core/plain-data'
import { finishShift } from '../energy/records'
import { energySummary } from '../energy/summary'
import { settleMortgage } from '../family/home/mortgage'
import { settle as settleFamily } from '../family/settle'
import { isShift, newGrowth } from './career'
import { CARGO_KINDS, shippers } from './cargo'
import { checked } from './inspect/save'
import { citiesOf, legOf } from './king/legs'
import { adTotals, money } from './money'
import { offerName } from './offers'
import {
  type FreightCareer,
  type FreightLedger,
  type FreightMoney,
  type FreightRun,
  type FreightRunReceipt,
  LEDGER_SUMS,
  type ReceiptGrowth,
} from './record'
import { roadMask } from './road-choice'
import { fatigueOf, timeLeft } from './run'
import { awardTitle, type FreightGrowthModel, growthModel } from './titles'

/** per cent of the cargo from which a shipper is satisfied */
const SATISFIED = 90

/**
 * Pays the net sum into the career and spreads its parts over the ledger columns. The caller must
 * run it once for a run, as each call adds everything again.
 */
function book(career: Career, sums: FreightMoney, delivered: boolean): void {
  // These four may be missing from the sums, and undefined would spoil the additions below.
  const { lawMinor = 0, insuranceMinor = 0, kingMinor = 0, tollMinor, damageMinor, netMinor } = sums
  earn(career, netMinor)
  // Taken after earn(), so the columns are added to the ledger as it stands after the payment.
  const ledger = fixLedger(career)
  // Key is inferred from the amounts alone, so the compiler demands a column for every amount that
  // is passed. A missing amount counts as zero.
  const add = <Key extends string>(columns: Record<NoInfer<Key>, number>, amounts: Record<Key, number | undefined>) => {
    for (const key in amounts) columns[key] = plusMinor(columns[key], amounts[key] ?? 0)
  }
  add(ledger, {
    gross: sums.fareMinor,
    comm: sums.commissionMinor,
    tips: sums.tipMinor,
    bonus: sums.onTimeMinor + sums.intactMinor + lawMinor + insuranceMinor + kingMinor,
    energy: sums.energyMinor,
    fines: sums.finesMinor,
    repair: sums.repairMinor,
    serviceFees: tollMinor + damageMinor,
    store: sums.storeMinor,
    tow: sums.towMinor,
  })
  // The breakdown of three rewards that are already within the bonus column. They must not be
  // added to a total a second time.
  add(ledger.bk, { law: lawMinor, ins: insuranceMinor, king: kingMinor })
  ledger.shifts++

  // A sum that can't be read begins anew: it must not hold up a settlement.
  const own = (isRecord(ledger.freight) ? ledger.freight : {}) as FreightLedger
  // The keys must cover LEDGER_SUMS, which the loop below walks. An early end counts as a run but
  // adds 0 to delivered.
  const added = { runs: 1, delivered: Number(delivered), netMinor, tollMinor, damageMinor }
  // Missing, fractional or oversized values fail the test and restart from zero, each sum by
  // itself.
  for (const sum of LEDGER_SUMS) own[sum] = (Number.isSafeInteger(own[sum]) ? own[sum] : 0) + added[sum]
  ledger.freight = own
}

/**
 * What a delivered run adds to the driver's record. It isn't called for runs that were ended
 * early, and the relation and growth on the receipt are read after it.
 */
function grow(record: FreightCareer, run: FreightRun): void {
  const { offer, health } = run
  // The limit for intact cargo comes from the rules the run was started with, not from the current
  // ones.
  const [isIntact, isSatisfied] = [health >= run.rules.intactHealth, health >= SATISFIED]
  record.totals.delivered++
  // With an intact limit of 95, health 96 earns 3 points, 92 earns 2 and 80 earns 1. A king order
  // with a growthMultiplier of 2 turns the 3 into 6.
  record.points += (isIntact ? 3 : isSatisfied ? 2 : 1) * (offer.king?.growthMultiplier ?? 1)
  const shipper = shippers[offer.cargo].id
  // One step per satisfying delivery, without the king multiplier. The relations are replaced by a
  // copy rather than changed in place.
  if (isSatisfied) record.relations = { ...record.relations, [shipper]: (record.relations?.[shipper] ?? 0) + 1 }

  record.growth ??= newGrowth()
  const { growth } = record
  growth.intact += Number(isIntact)
  growth.urgent += Number(offer.cargo === 'urgent' && timeLeft(run) >= 0)
  // Roads and cargo are sets of bits, so repeating a kind changes nothing: 1 joined by 2 becomes 3
  // and stays 3. Reordering CARGO_KINDS would change the meaning of stored bits.
  growth.routes |= roadMask(run)
  growth.cargo |= 1 << CARGO_KINDS.indexOf(offer.cargo)

  const { cities = [], corridors = [] } = record.exploration ?? {}
  // Measured from the start of the current leg, not of the whole order, so a long chain enters
  // only its last link here.
  const link = corridor(legOf(run).origin, offer.destination)
  // The sets keep each city and corridor once. Without a known link the corridors stay as they
  // were.
  record.exploration = {
    version: 1,
    cities: [...new Set([...cities, offer.destination])],
    corridors: link ? [...new Set([...corridors, link.id])] : corridors,
  }
}

/**
 * Counts the title in the record and returns the entry for the receipt. From 2 the count goes to
 * 3; a title not held before gets 1 and is marked as first.
 */
function award(record: FreightCareer, shift: FreightShift, sums: FreightMoney): FreightRunReceipt['title'] {
  const id = awardTitle(shift, sums)
  const count = (record.titles?.counts[id] ?? 0) + 1
  record.titles = { version: 1, counts: { ...record.titles?.counts, [id]: count } }
  return { id, count, first: count === 1 }
}

/**
 * Compares two growth models, so an unlock or badge is reported only on the run that brought it.
 * It depends on before being taken ahead of grow().
 */
const growthLine = (before: FreightGrowthModel, after: FreightGrowthModel): ReceiptGrowth => ({
  title: after.title,
  gained: after.points - before.points,
  next: after.next,
  remaining: after.remaining,
  promotion: after.title !== before.title,
  exclusiveUnlocked: after.exclusive && !before.exclusive,
  expertUnlocked: after.expert && !before.expert,
  badges: after.badges.filter(badge => !before.badges.includes(badge)),
})

/** What a receipt says of the run itself. */
function report(shift: FreightShift) {
  const run = shift.freight
  // The rules, route and truck are those stored with the run, so the receipt doesn't depend on
  // later changes to them.
  const { offer, route, rules, storeBuys, swings } = run
  const summary = energySummary(shift)
  // Optional parts are spread in only when they exist, which keeps empty fields off the receipt.
  // Fatigue is tested against undefined, because a fatigue of 0 must still be recorded.
  return {
    schemaVersion: 1 as const,
    runId: run.id,
    acknowledged: false,
    origin: offer.origin,
    destination: offer.destination,
    rulesVersion: rules.version,
    intactHealth: rules.intactHealth,
    cargoId: offer.cargo,
    routeName: route.name,
    shipper: shippers[offer.cargo].name,
    cargo: offerName(offer),
    weight: offer.weight,
    vehicle: run.vehicle.name,
    quoteMinor: offer.quoteMinor,
    health: run.health,
    batchName: offer.batchName ?? '',
    exclusive: !!offer.exclusive,
    km: run.km,
    seconds: run.elapsedSeconds,
    transitSeconds: run.transitSeconds,
    dueSeconds: offer.dueSeconds,
    roads: roadMask(run),
    ...(run.fatigue !== undefined && { fatigue: Math.round(fatigueOf(run)) }),
    ...(!!storeBuys && { storeBuys }),
    ...(!!swings && { swings }),
    ...(summary && { energy: { ...summary, usedMinor: undefined } }),
    ...(offer.king && {
      king: {
        trial: offer.king.trial,
        cities: citiesOf(route.legs!),
        completed: run.kingProgress!.completed,
        growthMultiplier: offer.king.growthMultiplier,
      },
    }),
  }
}

/**
 * On a candidate. Throws what the player should know.
 * @param delivered else the run is ended early
 */
export function settle(save: Save, delivered: boolean): FreightRunReceipt {
  // Checked before anything is changed. The tests below throw before the first booking too, so a
  // refused settlement leaves no money half booked.
  const record = checked(save)
  const { career, shift } = save
  if (!isShift(shift)) throw new Error('没有正在运输的货单')
  const run = shift.freight
  const { offer, health } = run
  // Run numbers rise, and settledThrough holds the last one settled. An equal or lower number is
  // refused, so a run can't be paid twice.
  if (run.seq <= record.settledThrough) throw new Error('这单已结算')
  // The request must fit the phase both ways: no payment before unloading is complete, and no
  // early end for cargo that has arrived.
  if (delivered !== (run.phase === 'completed')) {
    throw new Error(delivered ? '请先在目的地卸货完成，再结算' : '已送达的货单应正常结算')
  }

  // The energy account is closed before money() works out the sums from the shift.
  finishShift(career, shift)
  const sums = money(shift, delivered)
  // Must be taken before grow(), as the receipt shows the difference.
  const before = growthModel(record)
  book(career, sums, delivered)
  // Paid separately from the run's sums, so netMinor and the totals below stay free of ad money.
  const buffs = payBuffs(career, shift, adTotals(shift))
  // The family's day moves on only with a delivery. The net sum is divided by 10 for the family's
  // unit of money.
  const family = settleFamily(career.fam, sums.netMinor / 10, {
    advanceDay: delivered,
    app: 'freight',
    freight: { complete: delivered, cargo: offerName(offer), city: cityName(offer.destination), health },
  })

  // Runs, distance and net money count for early ends as well; deliveries are counted in grow().
  record.totals.runs++
  record.totals.km += run.km
  record.totals.netMinor += sums.netMinor
  // Every settlement opens a new round of the board, whether or not the cargo arrived.
  record.boardRound++
  record.settledThrough = run.seq
  // The truck stays in the last city that it has reached.
  record.city = delivered || run.arrivalAnnounced ? offer.destination : legOf(run).origin
  // Ensures that the relation on the receipt can be read even when grow() doesn't run.
  record.relations ??= {}
  if (delivered) grow(record, run)

  // The fields are worked out from top to bottom, and some change the record: relation and growth
  // already include this run, award() counts the title, and the mortgage is settled last. Cloning
  // cuts the stored receipt loose from the run and the record.
  record.lastReceipt = clone({
    ...report(shift),
    complete: delivered,
    city: record.city,
    relation: record.relations[shippers[offer.cargo].id] ?? 0,
    growth: growthLine(before, growthModel(record)),
    money: sums,
    points: record.points,
    family,
    ...(delivered && { title: award(record, shift, sums) }),
    ...buffs,
    // Last of all money: the instalment may be paid from what this run brought.
    mortgage: settleMortgage(career),
  })
  // Cleared only now, because the receipt above is still drawn from the shift.
  save.shift = null
  career.homeApp = 'freight'
  // A second copy, so changes by the caller don't reach the receipt in the save.
  return clone(record.lastReceipt)
}
