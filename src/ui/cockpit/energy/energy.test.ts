import { expect, test } from 'vitest'
import type { Career } from '../../../career/record'
import type { EnergyGaugeModel } from '../../../energy/screens/models/gauge'
import type { Game } from '../../../shell/game'
import { dayShift, straightDrive } from '../../../sim/test-drive.fixture'
import type { DrivingView } from '../overlay/overlay'
import { createEnergyPanels } from './energy'

/**
 * With energyVersion 1 the shift counts its energy, which is why the toast for switching off adds
 * that the rest of this shift is covered.
 */
const ENERGY = { energyVersion: 1, energyStationVersion: 1, taxiStationLayoutVersion: 2 }

/** A taxi at 30 % on the road, its screens, and what the driver is told. */
function driver() {
  const seen = {
    toasts: [] as string[],
    saves: 0,
    gauge: 0,
    phone: 0,
    layouts: 0,
  }
  const career = { cars: ['c1'], car: 'c1', energy: { vehicles: { 'taxi:c1': { level: 0.3 } } } } as unknown as Career
  const sim = straightDrive({ career, shift: dayShift(ENERGY) })
  // Holds just the members that these tests reach. The cast hides the others, so a panel that
  // starts to use one fails when the test runs, not when types are checked.
  const game = {
    data: { career, shift: sim.shift },
    sim,
    mode: 'drive',
    paused: false,
    transactions: { open: null },
    saves: { save: () => seen.saves++ },
    clock: { after: (_: number, work: () => void) => work() },
    cockpit: {
      toast: (text: string) => seen.toasts.push(text),
      // Shares the list with toast, so the tests see one order of messages.
      energyToast: (text: string) => seen.toasts.push(text),
      updatePhone: () => seen.phone++,
      layout: () => seen.layouts++,
      clearInput: () => {},
    },
  } as unknown as Game
  let gauge: EnergyGaugeModel | null = null
  const setEnergy = (model: EnergyGaugeModel | null) => {
    seen.gauge++
    // True when the gauge appears or disappears, not when its value changes; the panels lay out
    // the cockpit only then. Hence one layout for the first model.
    const changed = !model !== !gauge
    gauge = model
    return changed
  }
  const none = { update: () => {}, hide: () => {}, destroy: () => {} }
  const panels = createEnergyPanels(game, { setEnergy } as unknown as DrivingView, {
    mountSheet: () => none,
    mountRescue: () => none,
  })
  return { game, sim, seen, panels }
}

test('the screens follow the drive, and are drawn only when they change', () => {
  const { sim, seen, panels } = driver()
  panels.tick(1)
  expect([seen.gauge, seen.layouts, seen.phone]).toEqual([1, 1, 1])
  panels.tick(1)
  sim.energy!.level = 0.44
  panels.tick(0.1)
  // The level has changed, but after 0.1 s the slow look is not yet due; the next 0.2 s bring it.
  expect(seen.gauge).toBe(1)
  panels.tick(0.2)
  expect([seen.gauge, seen.phone]).toEqual([2, 2])
  // The phone shows steps of 5 %.
  sim.energy!.level = 0.41
  // 44% and 41% both fall into step 8 of the phone's key, so only the gauge is drawn again. The
  // 30% at the start was step 6.
  panels.tick(1)
  expect([seen.gauge, seen.phone]).toEqual([3, 2])
})

test('switched off on the road it holds at once, switched on from the next shift', () => {
  const { game, sim, seen, panels } = driver()
  panels.toggle()
  expect(sim.energyOn()).toBe(false)
  expect(game.data.career.energy!.enabled).toBe(false)
  panels.toggle()
  expect(seen.toasts).toEqual([
    '油耗与电量已关闭：不用加油充电，油电费按里程自动扣（本班剩余里程生效）',
    '油耗与电量已开启：下一班开始生效',
  ])
  // The second press changes the career record only; the running drive stays without energy until
  // the next shift.
  expect(sim.energyOn()).toBe(false)
})

test('nobody switches it off at a pump, and no record is written over that can not be read', () => {
  const { game, sim, seen, panels } = driver()
  const { energy } = sim
  energy!.seq = 1
  energy!.stranded = { seq: 1, clock: 600 }
  panels.act('rescue')
  expect(energy!.session!.phase).toBe('running')
  // Alters the session that the rescue began, which saves driving to a station.
  energy!.session!.venue = 'city'
  panels.toggle()
  expect(seen.toasts).toEqual(['先完成或停止补能'])
  expect(game.data.career.energy!.enabled).toBe(true)

  // Without a drive the switch goes through the stored records instead of the simulation.
  game.sim = null
  energy!.paidMinor = 7
  // A deep copy, since a comparison with the same object would pass even if it had been written
  // to.
  const before = structuredClone(energy)
  panels.toggle()
  expect(seen.toasts.at(-1)).toBe('补能进度无法识别，请保留存档')
  expect(energy).toEqual(before)
})

test('a shift that waits at home is switched off too', () => {
  const { game, panels } = driver()
  Object.assign(game, { sim: null, mode: 'garage' })
  // With the shift's own energy gone, the expected 0.3 has to come from the vehicle's record in
  // the career.
  delete (game.data.shift as { energy?: unknown }).energy
  panels.toggle()
  expect(game.data.shift).toMatchObject({ energy: { key: 'taxi:c1', level: 0.3, offAt: { clock: 600, km: 0 } } })
})

test('a driver is told how to refuel once, and later only when he has to', () => {
  const { sim, seen, panels } = driver()
  sim.world.taxiStationLayoutVersion = 2
  panels.greet()
  // The first greeting has set the intro mark and 30% is above the low limit, so this one says
  // nothing. At 0.15 the limit itself counts as low.
  panels.greet()
  sim.energy!.level = 0.15
  panels.greet()
  expect(seen.toasts).toEqual([
    '手机上点「去加油」找站，开进站内车位停稳后即可补能，接单会自动暂停',
    '油量 15%，出车后先找加油站',
  ])
})
