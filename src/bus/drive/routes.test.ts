/*
 * Drives one whole run on each of six lines with a `TestRide` and settles it at the end. Every
 * checkpoint on the way must leave a save that `inspect` accepts. The taxi's figures are copied
 * before the drive and compared after it, since a bus run may not touch them.
 */
import { expect, test } from 'vitest'
import { clone } from '../../core/plain-data'
import { inspect } from '../inspect/save'
import { settle } from '../settle'
import { saveWithRun, TestRide } from './bus-driver.fixture'

test.for([
  { line: '101', large: true, real: true },
  { line: '202', large: false, real: true },
  { line: '301', large: true, real: false },
  { line: '402', large: false, real: false },
  { line: '501', large: true, real: true },
  { line: 'T1', large: true, real: false },
])('pedals, wheel and door button make a good run of $line', options => {
  const ride = new TestRide(saveWithRun(options))
  const { save, sim } = ride
  const taxi = () => clone([sim.shift.today, save.career.cash, save.career.score, save.career.trips])
  const before = taxi()
  let fastest = 0
  ride.onCheckpoint = () => expect(inspect(save).reason).toBe('')
  ride.until(({ run, p }) => {
    fastest = Math.max(fastest, p.v * 3.6)
    return run.offRoute
  })

  // An empty list rather than a count, so a failure shows which stops were not legal.
  expect(sim.run.stations.filter(({ legal }) => !legal)).toEqual([])
  // Holds both ways: the tour has to exceed 70 km/h, and the other lines must stay at or below it.
  expect(fastest > 70).toBe(options.line === 'T1')
  expect(ride.events.slice(-3).map(([type]) => type)).toEqual(['bus-input-clear', 'bus-checkpoint', 'bus-over'])
  expect(taxi()).toEqual(before)
  expect(settle(save, true).goodRun).toBe(true)
})
