/*
 * Exercises the switches, the steering, the roof and the energy note on a test game whose cockpit
 * is partly replaced by stubs. Each test builds its own game through driver, sets mode, pause,
 * speed or weather directly on it, and then reads the career, the toasts or the list of layout
 * calls. The steps within a test build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { testGame } from '../../shell/test-game.fixture'
import { testDrive } from '../../sim/test-drive.fixture'
import { carById } from '../../taxi/garage/cars'
import type { Cockpit } from './cockpit'
import { createEnergyNote } from './energy/energy-note'
import { createRoof } from './input/roof'
import { createSteeringFeel } from './input/steering-feel'
import { createSwitches } from './switches'

/**
 * The stubs note layout and orientation calls in laidOut, so a test can tell a switch that acted
 * from one that did nothing.
 */
function driver() {
  const { game, seen } = testGame()
  const laidOut: string[] = []
  const cockpit: Partial<Cockpit> = {
    layout: () => void laidOut.push('layout'),
    applyOrient: () => void laidOut.push('orient'),
    drawCabin: () => {},
    drivingInput: () => true,
  }
  Object.assign(game.cockpit, cockpit)
  return { game, seen, laidOut }
}

test('the wheel changes sides, and not while a purchase is being saved', () => {
  const { game, seen, laidOut } = driver()
  const { toggleWheel } = createSwitches(game, false)
  toggleWheel()
  expect(game.data.career).toMatchObject({ wheelL: false, wheelSet: true })
  // Any object here counts as an open purchase, since the switches only ask whether there is one.
  Object.defineProperty(game.transactions, 'open', { value: {} })
  toggleWheel()
  expect(game.data.career.wheelL).toBe(false)
  // Two presses, but one toast and one layout: the blocked press left no trace.
  expect([seen.toasts, laidOut]).toEqual([['方向盘换到右边了'], ['layout']])
})

test('where only portrait is allowed, the screen stays as it is', () => {
  const { game, seen } = driver()
  const before = { ...game.data.career }
  createSwitches(game, true).toggleOrient()
  expect(game.data.career).toEqual(before)
  expect(seen.toasts).toEqual([])
})

test('the realistic wheel comes only to a driver who was asked, and is still where he was', () => {
  const { game } = driver()
  const feel = createSteeringFeel(game)
  let asked = 0
  game.steerWarning = { show: () => void asked++, hide() {} }
  game.mode = 'drive'
  game.paused = true

  // The answer false says that the realistic wheel is not on yet; the question is only being
  // asked.
  expect(feel.toggleSteer()).toBe(false)
  expect(feel.steerWarningOpen()).toBe(true)
  // Driving on makes the question void, so the confirmation that follows changes nothing.
  game.paused = false
  feel.steerWarningAct('confirm')
  expect(game.data.career.steerReal).toBe(false)

  game.paused = true
  feel.toggleSteer()
  feel.steerWarningAct('confirm')
  expect([game.data.career.steerReal, feel.wheelDeg(), asked]).toEqual([true, 450, 2])
  // The way back to the easy wheel needs no confirmation.
  expect(feel.toggleSteer()).toBe(true)
  expect(game.data.career.steerReal).toBe(false)
})

test('a shift begins with a closed roof in the rain, and keeps it when it dries', () => {
  const { game } = driver()
  const sim = testDrive(1, { car: carById('c8') })
  Object.assign(game, { sim, mode: 'drive' })
  Object.assign(game.data, { shift: sim.shift })
  const roof = createRoof(game)
  expect(roof.roofIsOpen()).toBe(true)
  // Rain alone doesn't move the roof; it closes when ensureRoofState looks at the weather.
  Object.assign(sim.weatherState, { wet: 1 })
  roof.ensureRoofState()
  expect(roof.roofIsOpen()).toBe(false)
  Object.assign(sim.weatherState, { wet: 0 })
  roof.ensureRoofState()
  expect(roof.roofIsOpen()).toBe(false)

  // At 0.2 the car still counts as moving and the roof stays shut; at 0.05 it may open.
  sim.p.v = 0.2
  roof.toggleRoof()
  expect(roof.roofIsOpen()).toBe(false)
  sim.p.v = 0.05
  roof.toggleRoof()
  expect([roof.roofIsOpen(), game.data.career.roofOpen]).toEqual([true, true])
})

test('what the energy switch says in the pause is heard on the road, once, and only in that shift', () => {
  const { game, seen } = driver()
  const { energyToast, flushEnergyNote } = createEnergyNote(game)
  // Outside a drive the note is shown at once.
  energyToast('at home')
  Object.assign(game.data, { shift: { kind: 'day' } })
  Object.assign(game, { mode: 'drive', paused: true })
  energyToast('first')
  // A later note replaces the one that waits, so only this one is heard.
  energyToast('second')
  game.paused = false
  flushEnergyNote()
  // The second flush finds nothing, because the first used the note up.
  flushEnergyNote()
  game.paused = true
  energyToast('too late')
  // The note belongs to the shift in which it was made, and a different shift drops it.
  Object.assign(game.data, { shift: { kind: 'night' } })
  game.paused = false
  flushEnergyNote()
  expect(seen.toasts).toEqual(['at home', 'second'])
})
