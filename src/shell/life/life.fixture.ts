// Somebody who works in every career, on a device that is full now and then, and who closes the page when he likes. What he
// does follows from one seed; after all that is saved, his books are checked.

import { expect, vi } from 'vitest'
import { TestDriver } from '../../bus/company.fixture'
import { purchase as buyBus, energyFill, selectRoute } from '../../bus/depot'
import { routeIds } from '../../bus/routes'
import type { CareerId } from '../../career/careers'
import type { Save, TripShift } from '../../career/record'
import { r1 } from '../../core/math'
import { money } from '../../core/money'
import { pick, type Random } from '../../core/random'
import { close } from '../../delivery/money/close'
import { crash, violate } from '../../delivery/money/mishaps'
import { carry, handOver } from '../../delivery/rider.fixture'
import { runOf } from '../../delivery/shift'
import { buyGear } from '../../delivery/shop/gear'
import { HOME_ITEMS } from '../../family/home/catalogue'
import { buyHousingWish } from '../../family/home/commands'
import { inspect as inspectEstate } from '../../family/home/estate'
import { contextOf, buy as furnish } from '../../family/home/home.fixture'
import { pick as pickHousehold } from '../../family/new-home'
import { purchase as buyTruck } from '../../freight/garage'
import { type Hauling, unloaded } from '../../freight/haulier.fixture'
import { offers } from '../../freight/offers'
import { coast, TICK } from '../../sim/test-drive.fixture'
import { applyTaxiAsset, taxiAssetCommand } from '../../taxi/garage/assets'
import { CHARMS } from '../../taxi/garage/cabin-items'
import { CARS } from '../../taxi/garage/cars'
import { arrive, tollEnter } from '../../trip/journey'
import { type LedgerRow, projectLedger } from '../../ui/apps/models/ledger'
import { boost } from '../console/boost'
import { parseSave } from '../save/parse'
import { inspect, saveRules } from '../save/rules'
import type { TransactionScope } from '../saving/transactions'
import { SAVE_KEY } from '../storage/storage'
import { allCareers } from './all-careers.fixture'

export const WORKS = ['taxi', 'bus', 'freight', 'delivery', 'trip'] as const
export type Work = (typeof WORKS)[number]

const wait = () => vi.advanceTimersByTimeAsync(20_000)

const sumOf = (rows: LedgerRow[]): number =>
  r1(
    rows.filter(({ sub, total }) => !sub && !total).reduce((sum, { value }) => sum + Number(value.replace('¥', '')), 0),
  )

/** Every inspector is content, and every card of the ledger adds up to its last line; that of the last card is the savings. */
function checkBooks(save: Save): void {
  for (const career of ['bus', 'freight', 'trip', 'delivery'] as const) expect(inspect(career, save).reason).toBeFalsy()
  expect(inspectEstate(save.career).ok).toBe(true)
  for (const { id, rows } of projectLedger(save.career).sections) {
    if (rows.at(-1)!.total) expect(`${id} ${money(sumOf(rows))}`).toBe(`${id} ${rows.at(-1)!.value}`)
  }
}

export class Life {
  private device = allCareers()
  readonly count = { failedWrites: 0, reloads: 0, purchases: 0 }

  /** @param mishaps the share of changes whose write fails, and of shifts in which the page is closed */
  constructor(
    private readonly chance: Random,
    private readonly mishaps = 0.2,
  ) {}

  get game() {
    return this.device.game
  }

  get save(): Save {
    return this.game.data
  }

  get stored(): string {
    return this.device.ls.texts.get(`quarvex/${SAVE_KEY}`)!
  }

  /** He is lent the money for all Apps, and for the down payment on a home. */
  async begin(): Promise<void> {
    await this.reload()
    Object.assign(this.save.career, { orientSet: true, wheelSet: true, whSet: true, tut: true })
    pickHousehold(this.save.career.fam, 'kid')
    for (const career of ['bus', 'freight', 'delivery'] as const) {
      await this.borrow()
      await this.change('navigation', 'install', saveRules[career].app.install)
    }
    await this.borrow()
    await this.change('home', 'housing', save => buyHousingWish(save, 'home', contextOf(save)))
  }

  /** He opens the game on a device that holds this save. */
  async open(stored: string): Promise<void> {
    this.device.ls.texts.set(`quarvex/${SAVE_KEY}`, stored)
    await this.reload()
  }

  private async borrow(): Promise<void> {
    Object.assign(this.game, { channel: { runtime: { capabilities: {} } } })
    await Promise.all([boost(this.game), wait()])
  }

  private async reload(): Promise<void> {
    this.count.reloads++
    this.device = allCareers(this.device.ls.texts, this.device.idb.texts)
    await Promise.all([this.game.loading.load(), wait()])
    expect(this.game.loading.failure).toBeNull()
  }

  /** Does what begins a transaction. If its write fails, no money has moved; he tries again, or closes the page first. */
  private async confirm(act: () => unknown, afterReload: () => unknown = () => {}): Promise<void> {
    await Promise.all([this.game.saves.save(), wait()])
    const { ls, idb, game } = this.device
    const { cash } = this.save.career
    if (this.chance() < this.mishaps) for (const store of [ls, idb]) store.faults = Array(99).fill('lose')
    await Promise.all([act(), wait()])
    for (const store of [ls, idb]) store.faults = []
    if (game.transactions.open) {
      this.count.failedWrites++
      expect([this.save.career.cash, parseSave(this.stored).career.cash]).toEqual([cash, cash])
      if (this.chance() < 0.5) await Promise.all([game.transactions.retry(), wait()])
      else {
        const { kind, candidate } = game.transactions.open
        await this.reload()
        // A run that was driven to its end is settled as soon as the game opens.
        const isDone = kind === 'settle' && !this.save.shift
        expect(this.save.career.cash).toBe(isDone ? candidate.career.cash : cash)
        if (isDone) return
        await afterReload()
        return this.confirm(act, afterReload)
      }
    }
    expect(game.transactions.open).toBeNull()
    expect(parseSave(this.stored).career.cash).toBe(this.save.career.cash)
    checkBooks(this.save)
  }

  private change(scope: TransactionScope, kind: string, mutation: (candidate: Save) => unknown): Promise<void> {
    return this.confirm(() => this.game.transactions.begin(scope, kind, '', mutation))
  }

  private async goHome(career: CareerId): Promise<void> {
    this.game.mode = 'garage'
    await this.change('navigation', 'switch', save => Object.assign(save.career, { homeApp: career }))
  }

  private drive(seconds: number): void {
    const input = { ...coast }
    for (let steps = seconds / TICK; steps > 0 && this.game.sim; steps--) {
      this.game.sim.autoInput(input)
      this.game.sim.step(TICK, input)
    }
  }

  /**
   * Leaves a shift of this kind under way, with something earned or spent.
   * @param passed part of a bus's or truck's run, maybe all of it, lies behind him
   */
  async start(work: Work, passed = true): Promise<void> {
    await this.goHome(work === 'trip' ? 'taxi' : work)
    await this[work]()
    if (passed && work === 'bus') this.serve()
    if (passed && work === 'freight') this.haul()
    expect(this.save.shift, this.device.seen.toasts.slice(-3).join()).not.toBeNull()
    expect((await Promise.all([this.game.saves.save(), wait()]))[0]).toBe(true)
    checkBooks(this.save)
  }

  async work(work: Work): Promise<void> {
    await this.start(work)
    if (this.chance() < this.mishaps) await this.reload()
    await this.finish(work)
  }

  /** Goes on with the shift that was saved, for a moment. */
  async resume(): Promise<void> {
    // The rider has no drive, and his screen needs a page.
    if (runOf(this.save)) return
    await Promise.all([this.game.driveEntry.enter(), wait()])
    this.drive(0.1)
  }

  async finish(work: Work): Promise<void> {
    const time = (runOf(this.save)?.time ?? 0) + 10
    if (work === 'delivery') await this.change('delivery', 'close', save => close(save, time, null, true))
    else await this.confirm(() => this.game.shifts.endShift())
    expect(this.save.shift, this.device.seen.toasts.slice(-3).join()).toBeNull()
    expect(JSON.stringify([this.device.sheet.shown, this.device.seen.receipt])).not.toMatch(/NaN|Infinity|undefined/)
    if (work === 'bus' || work === 'freight') await this.confirm(() => this.device.press('back'))
  }

  private async taxi(): Promise<void> {
    this.game.shifts.start(pick(this.chance, ['day', 'day', 'night', 'daily'] as const))
    await wait()
    const sim = this.game.sim!
    for (let rides = 0; rides < 3; rides++) {
      for (let waited = 0; !sim.offer && waited < 8; waited++) {
        Object.assign(sim.rideState, { offerIn: 0 })
        this.drive(0.2)
      }
      sim.accept()
      if (!sim.order) continue
      sim.order.stage = 'ready'
      sim.startTrip()
      this.drive(2)
      sim.order.stage = 'alight'
      sim.finish()
      sim.collect()
      sim.order = null
    }
  }

  private async bus(): Promise<void> {
    await this.confirm(() => this.game.bus!.start(pick(this.chance, ['peak', 'offpeak'])))
  }

  /** The driver without a simulation takes over. */
  private serve(): void {
    this.game.sim = null
    const driver = new TestDriver(this.save)
    driver.dt = 0.5
    driver.serveUpTo(pick(this.chance, [1, 3, 99, 99]))
  }

  private async freight(): Promise<void> {
    const openBoard = () => this.game.freight!.openBoard()
    openBoard()
    await this.confirm(() => this.device.press(`start:${pick(this.chance, offers(this.save.career)).id}`), openBoard)
    this.drive(1)
  }

  private haul(): void {
    if (this.chance() < 0.2) return
    this.game.sim!.snapshot!()
    this.game.sim = null
    unloaded(this.save as Hauling)
  }

  private async delivery(): Promise<void> {
    for (let orders = pick(this.chance, [1, 3, 5]); orders > 0; orders--) {
      const order = carry(this.save)
      if (this.chance() < 0.2) violate(this.save)
      if (this.chance() < 0.2) crash(this.save, 6, true)
      const seconds = pick(this.chance, [40, 80, 140])
      if (orders > 1 || this.chance() < 0.8)
        await this.change('delivery', 'deliver', save => handOver(save, order, seconds))
    }
  }

  private async trip(): Promise<void> {
    const openStart = () => this.game.trip!.openStart()
    openStart()
    await this.confirm(() => this.device.press('start'), openStart)
    this.drive(2)
    const shift = this.save.shift as TripShift
    tollEnter(shift, 'linhai:hw')
    if (this.chance() < 0.5) arrive(shift, 'haizhou', ['linhai:hw'])
  }

  /** He tries to buy something, also what he can't have; he always keeps enough for a ticket. */
  async shop(): Promise<void> {
    const any = <Item extends { id: string }>(items: readonly Item[]) => pick(this.chance, items).id
    const asset = (action: string) => (save: Save) => applyTaxiAsset(save, taxiAssetCommand(action)!, false)
    const [piece, line] = [any(HOME_ITEMS), pick(this.chance, routeIds)]
    const wishes: [TransactionScope, (save: Save) => unknown][] = [
      ['taxi', asset(`buy:${any(CARS)}`)],
      ['taxi', asset(`charm-buy:${any(CHARMS)}`)],
      ['home', save => furnish(save, piece)],
      ['bus', save => energyFill(save, save.career.bus!.selectedVehicleId)],
      ['bus', save => buyBus(save, 'bus_large')],
      ['bus', save => selectRoute(save, line)],
      ['freight', save => buyTruck(save, 'freight_pickup')],
      ['delivery', save => buyGear(save, 'earbuds')],
    ]
    const [scope, buy] = pick(this.chance, wishes)
    const { cash } = this.save.career
    await this.change(scope, 'purchase', save => {
      const answer = buy(save)
      if (save.career.cash < 1000) throw new Error('存款不足')
      return answer
    })
    if (this.save.career.cash < cash) this.count.purchases++
  }
}
