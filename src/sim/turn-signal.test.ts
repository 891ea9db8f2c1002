/*
 * Works a car's signal lever on a straight road: how long a signal lasts, how often a missing one
 * is explained, and with which settings the car signals by itself.
 */
import { expect, it } from 'vitest'
import type { Career } from '../shell/save/record'
import { brake, drive, straightDrive } from './test-drive'

it('pushed a little the lever blinks three times, longer while it is held, and pushed on it latches', () => {
  const sim = straightDrive()
  sim.stalk(1, true)
  sim.stalk(0, true)
  drive(sim, 2, brake)
  expect(sim.blink).toBe(1)
  // While this is set blinkTick doesn't count blinkFlash down, so what is left of the short signal
  // outlasts these five seconds and ends within half a second of the release.
  sim.blinkHold = true
  drive(sim, 5, brake)
  expect(sim.blink).toBe(1)
  sim.blinkHold = false
  drive(sim, 0.5, brake)
  // The lamp is out, but signaled still grants the signal for a while.
  expect([sim.blink, sim.signaled(1), sim.signaled(-1)]).toEqual([0, true, false])
  drive(sim, 2, brake)
  expect(sim.signaled(1)).toBe(false)

  sim.stalk(-1, true)
  sim.stalkKey(-1)
  drive(sim, 9, brake)
  expect(sim.blink).toBe(-1)
  sim.stalkKey(-1)
  expect(sim.blink).toBe(0)
})

it('a missing signal is counted each time and explained once', () => {
  const told: unknown[] = []
  const sim = straightDrive({ emit: (...event: unknown[]) => void told.push(event[0]) })
  told.length = 0
  sim.sigTip()
  sim.sigTip()
  expect([sim.shift.today.noSig, told]).toEqual([2, ['toast']])
})

it.each([
  [{ autoBlink: true }, true],
  [{ autoBlink: true, steerReal: true }, false],
  [{}, false],
])('with %j the car signals by itself: %s', (career, automatic) => {
  expect(straightDrive({ career: career as Career }).autoBlinkEnabled()).toBe(automatic)
})
